/** An item of the demo's grocery. `mrp` is in paise and includes tax. */
export interface Good {
  readonly name: string;
  readonly category: string;
  readonly unit: string;
  readonly hsn: string;
  /** The GST rate in percent. Null if the item is exempt. */
  readonly gst: string | null;
  readonly mrp: number;
}

/**
 * The goods of each category, one on a line: name, unit, HSN code, GST rate, and each pack size with its price in
 * rupees. The rate "-" means exempt.
 */
const shelves: Readonly<Record<string, string>> = {
  'Rice and flour': `
    Basmati rice,PAC,1006,5,1 kg:145,5 kg:690
    Sona masoori rice,PAC,1006,5,5 kg:340,10 kg:665
    Wheat flour,PAC,1101,5,1 kg:52,5 kg:245,10 kg:478
    Maida,PAC,1101,5,500 g:28,1 kg:54
    Sooji,PAC,1103,5,500 g:30,1 kg:58
    Besan,PAC,1106,5,500 g:62,1 kg:120
    Poha,PAC,1904,5,500 g:38
    Rice loose,KGS,1006,-,:48`,
  Pulses: `
    Toor dal,PAC,0713,5,500 g:88,1 kg:172
    Moong dal,PAC,0713,5,500 g:68,1 kg:132
    Urad dal,PAC,0713,5,500 g:74,1 kg:145
    Chana dal,PAC,0713,5,500 g:48,1 kg:92
    Masoor dal,PAC,0713,5,500 g:52,1 kg:99
    Kabuli chana,PAC,0713,5,500 g:78,1 kg:150
    Rajma,PAC,0713,5,500 g:82,1 kg:158
    Green peas dried,PAC,0713,5,500 g:46`,
  'Oil and ghee': `
    Sunflower oil,BTL,1512,5,1 l:152,5 l:745
    Groundnut oil,BTL,1508,5,1 l:198,5 l:965
    Mustard oil,BTL,1514,5,1 l:172
    Coconut oil,BTL,1513,5,500 ml:165
    Sesame oil,BTL,1515,5,500 ml:178
    Cow ghee,BTL,0405,5,200 ml:142,500 ml:330,1 l:645`,
  'Spices and masala': `
    Turmeric powder,PAC,0910,5,100 g:34,200 g:64
    Chilli powder,PAC,0904,5,100 g:48,200 g:92
    Coriander powder,PAC,0909,5,100 g:30,200 g:56
    Garam masala,PAC,0910,5,50 g:44,100 g:82
    Sambar masala,PAC,0910,5,100 g:62
    Cumin seeds,PAC,0909,5,100 g:52,200 g:99
    Mustard seeds,PAC,1207,5,100 g:18
    Black pepper,PAC,0904,5,50 g:68
    Cardamom,PAC,0908,5,20 g:96
    Cloves,PAC,0907,5,20 g:42
    Salt,PAC,2501,-,1 kg:28
    Asafoetida,BTL,1301,5,50 g:74`,
  'Sugar and sweets': `
    Sugar,PAC,1701,5,1 kg:50,5 kg:242
    Jaggery,PAC,1701,5,500 g:45
    Honey,BTL,0409,5,250 g:125,500 g:235
    Milk chocolate,PCS,1806,5,40 g:40,100 g:100
    Toffee jar,PCS,1704,5,100 pieces:95
    Sugar loose,KGS,1701,5,:46`,
  'Tea and coffee': `
    Tea leaves,PAC,0902,5,250 g:138,500 g:270,1 kg:525
    Green tea,BOX,0902,5,25 bags:165
    Instant coffee,BTL,2101,5,50 g:165,100 g:315
    Filter coffee,PAC,0901,5,200 g:128,500 g:312
    Malt drink,BTL,1901,5,500 g:245`,
  'Biscuits and snacks': `
    Glucose biscuits,PAC,1905,5,60 g:5,250 g:25,800 g:80
    Cream biscuits,PAC,1905,5,100 g:20
    Salted crackers,PAC,1905,5,75 g:10,300 g:40
    Rusk,PAC,1905,5,300 g:45
    Potato chips,PAC,2005,5,30 g:10,90 g:30
    Mixture,PAC,2106,5,200 g:55,400 g:105
    Bhujia,PAC,2106,5,200 g:58,400 g:112
    Papad,PAC,1905,-,200 g:62
    Roasted groundnuts,PAC,2008,5,150 g:40`,
  'Noodles and sauces': `
    Instant noodles,PAC,1902,5,70 g:14,280 g:56
    Vermicelli,PAC,1902,5,400 g:48
    Macaroni,PAC,1902,5,500 g:65
    Tomato ketchup,BTL,2103,5,500 g:110,1 kg:175
    Soy sauce,BTL,2103,5,200 g:55
    Mango pickle,BTL,2001,5,300 g:95,1 kg:260
    Mixed fruit jam,BTL,2007,5,200 g:80,500 g:170`,
  'Dairy and bread': `
    Milk,PAC,0401,-,500 ml:28,1 l:55
    Curd,PAC,0403,5,400 g:38
    Paneer,PAC,0406,-,200 g:92
    Butter,PAC,0405,5,100 g:62,500 g:295
    Cheese slices,PAC,0406,5,200 g:155
    Bread,PAC,1905,-,400 g:45
    Eggs,DOZ,0407,-,:84`,
  Drinks: `
    Drinking water,BTL,2201,5,1 l:20
    Cola,BTL,2202,40,750 ml:40,2 l:95
    Lemon soda,BTL,2202,40,750 ml:40
    Mango drink,BTL,2202,5,250 ml:20,1.2 l:72
    Orange juice,BTL,2009,5,1 l:125`,
  'Soap and care': `
    Bathing soap,PCS,3401,5,75 g:32,125 g:52
    Hand wash,BTL,3401,5,200 ml:85,750 ml:145
    Shampoo,BTL,3305,5,180 ml:165,650 ml:480
    Shampoo sachet,PCS,3305,5,6 ml:2
    Hair oil,BTL,3305,5,100 ml:55,300 ml:155
    Toothpaste,PCS,3306,5,100 g:62,200 g:115
    Toothbrush,PCS,9603,5,:35
    Talcum powder,BTL,3304,5,100 g:85
    Face cream,PCS,3304,18,50 g:145
    Shaving cream,PCS,3307,5,70 g:75
    Sanitary napkins,PAC,9619,-,8 pieces:48
    Diapers,PAC,9619,5,20 pieces:299`,
  'Home and cleaning': `
    Washing powder,PAC,3402,18,500 g:58,1 kg:112,4 kg:425
    Washing bar,PCS,3401,18,250 g:25
    Dish wash bar,PCS,3402,18,200 g:20,500 g:48
    Dish wash liquid,BTL,3402,18,250 ml:55,750 ml:155
    Floor cleaner,BTL,3402,18,500 ml:105,1 l:199
    Toilet cleaner,BTL,3402,18,500 ml:99
    Steel scrubber,PCS,7323,5,:15
    Broom,PCS,9603,-,:95
    Mosquito coil,BOX,3808,18,10 pieces:42
    Mosquito refill,PCS,3808,18,45 ml:85
    Incense sticks,PAC,3307,5,100 g:50
    Candles,PAC,3406,5,10 pieces:60
    Matches,PAC,3605,5,10 boxes:20
    Batteries AA,PAC,8506,18,4 pieces:80
    LED bulb,PCS,8539,18,9 W:99
    Garbage bags,PAC,3923,18,30 pieces:75
    Paper napkins,PAC,4818,18,100 pieces:60
    Notebook,PCS,4820,-,172 pages:60
    Ball pen,PCS,9608,18,:10`,
};

const baseGoods: readonly Good[] = Object.entries(shelves).flatMap(([category, list]) =>
  list
    .trim()
    .split('\n')
    .flatMap((line) => {
      const [name = '', unit = '', hsn = '', gst = '', ...sizes] = line.trim().split(',');
      return sizes.map((size) => {
        const [pack = '', price = ''] = size.split(':');
        const rate = gst === '-' ? null : gst;
        return { name: `${name} ${pack}`.trim(), category, unit, hsn, gst: rate, mrp: Number(price) * 100 };
      });
    }),
);

const makers = ['Annapurna', 'Surya', 'Ganga', 'Himalaya View', 'Kaveri', 'Lotus', 'Mayur', 'Nandi', 'Pushpa', 'Tulsi'];

/**
 * The goods for a shop of any size. When the list is used up, it is repeated with the name of a maker before each item.
 */
export function goodsFor(count: number): Good[] {
  return Array.from({ length: count }, (_, index) => {
    const round = Math.floor(index / baseGoods.length);
    const good = baseGoods[index % baseGoods.length] as Good;
    if (round === 0) return good;
    const maker = makers[(round - 1) % makers.length];
    const line = Math.floor((round - 1) / makers.length);
    const name = [maker, line > 0 && line + 1, good.name].filter(Boolean).join(' ');
    return { ...good, name, mrp: good.mrp + round * 100 };
  });
}
