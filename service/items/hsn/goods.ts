/** HSN codes of goods that shops sell. Each line has the code, a space and a short description. */
export const goods = `
0102 Live cattle and buffaloes
0105 Live poultry
0201 Meat of cattle, fresh or chilled
0204 Meat of sheep and goats
0207 Meat and offal of poultry, chicken
0301 Live fish
0302 Fish, fresh or chilled
0303 Fish, frozen
0304 Fish fillets
0305 Fish, dried, salted or smoked
0306 Crustaceans: prawns, shrimps, crabs
0307 Molluscs: squid, mussels
0401 Milk and cream, not concentrated
0402 Milk powder, condensed milk, sweetened milk
0403 Curd, lassi, buttermilk, yoghurt
0404 Whey and other milk products
0405 Butter, ghee, dairy spreads
0406 Cheese and paneer (chena)
0407 Eggs in shell
0408 Eggs without shell, egg yolks
0409 Natural honey
0504 Guts and casings of animals
0602 Live plants, seedlings and saplings
0603 Cut flowers, bouquets and garlands
0604 Foliage, branches and grasses for decoration
0701 Potatoes, fresh
0702 Tomatoes, fresh
0703 Onions, garlic, shallots and leeks
0704 Cabbage, cauliflower and broccoli
0705 Lettuce and chicory
0706 Carrots, radish, beetroot and turnips
0707 Cucumbers and gherkins
0708 Peas, beans and other pods, fresh
0709 Other fresh vegetables: spinach, brinjal, lady's finger, chillies
0710 Vegetables, frozen
0711 Vegetables, provisionally preserved
0712 Dried vegetables, dried onion and garlic
0713 Dried pulses and dal: tur, moong, urad, chana, masoor, rajma
0714 Tapioca, sweet potato, yam and other roots
0801 Coconuts, cashew nuts and Brazil nuts
0802 Almonds, walnuts, pistachios, areca nut (supari)
0803 Bananas and plantains
0804 Dates, figs, pineapples, mangoes, guavas
0805 Citrus fruit: oranges, lemons, mosambi
0806 Grapes and raisins (kishmish)
0807 Melons, watermelons and papayas
0808 Apples, pears and quinces
0809 Apricots, cherries, peaches and plums
0810 Other fresh fruit: pomegranate, sapota, litchi, strawberries
0811 Fruit and nuts, frozen
0813 Dried fruit and mixtures of nuts, tamarind
0901 Coffee beans and powder, roasted or not
0902 Tea leaves and tea powder
0903 Mate
0904 Pepper and chilli, whole or powdered
0905 Vanilla
0906 Cinnamon
0907 Cloves
0908 Nutmeg, mace and cardamom (elaichi)
0909 Seeds of cumin (jeera), coriander, fennel (saunf), anise
0910 Ginger, turmeric (haldi), saffron, masala and curry powder
1001 Wheat
1003 Barley
1004 Oats
1005 Maize (corn)
1006 Rice: basmati, parboiled, broken
1007 Jowar (sorghum)
1008 Bajra, ragi, buckwheat and other cereals
1101 Wheat flour (atta) and maida
1102 Flour of other cereals: rice, maize, ragi
1103 Rava (sooji), dalia, groats and meal
1104 Flattened rice (poha), flaked and rolled cereals, oats
1105 Flour, flakes and powder of potatoes
1106 Besan and flour of other pulses, sago
1107 Malt
1108 Starches, corn flour
1201 Soya beans
1202 Groundnuts, not roasted
1203 Copra
1204 Linseed
1205 Rape and mustard seeds
1206 Sunflower seeds
1207 Other oil seeds: sesame (til), poppy (khus khus), castor
1208 Flour of oil seeds
1209 Seeds for sowing
1210 Hops
1211 Plants for medicine and perfume: tulsi, neem, ashwagandha, betel leaves
1212 Sugar cane, locust beans, seaweed
1213 Straw and husks
1214 Fodder
1301 Gums, resins and lac
1302 Plant extracts, agar agar, pectin
1404 Betel leaves, beedi leaves and other vegetable products
1501 Lard and poultry fat
1507 Soya bean oil
1508 Groundnut oil
1509 Olive oil
1511 Palm oil and palmolein
1512 Sunflower, safflower and cotton seed oil
1513 Coconut and palm kernel oil
1514 Mustard and rape seed oil
1515 Other vegetable oils: sesame (gingelly), castor, rice bran
1516 Vanaspati and hydrogenated oils
1517 Margarine and edible mixtures of fats
1521 Beeswax and vegetable wax
1601 Sausages
1602 Prepared or preserved meat
1604 Prepared or preserved fish, caviar
1605 Prepared prawns and other seafood
1701 Cane and beet sugar, jaggery (gur), khandsari
1702 Glucose, fructose, sugar syrups
1703 Molasses
1704 Sweets without cocoa: candy, toffee, chewing gum
1801 Cocoa beans
1805 Cocoa powder without sugar
1806 Chocolate and other food with cocoa
1901 Baby food, malt drinks, cake mixes, preparations of flour
1902 Pasta, noodles, macaroni, vermicelli (seviyan)
1903 Tapioca and sago (sabudana)
1904 Corn flakes, puffed rice (murmura), cereal preparations
1905 Bread, biscuits, cakes, rusks, pastries, papad
2001 Pickles and vegetables in vinegar
2002 Tomatoes, preserved, tomato paste
2003 Mushrooms, preserved
2004 Other vegetables, prepared and frozen, french fries
2005 Other vegetables, prepared, not frozen, potato chips
2006 Murabba, fruit and peel preserved by sugar
2007 Jams, jellies, marmalades
2008 Roasted nuts, groundnuts and other preserved fruit
2009 Fruit and vegetable juices
2101 Instant coffee and tea, extracts
2102 Yeast and baking powder
2103 Sauces, ketchup, mayonnaise, mustard, mixed condiments
2104 Soups and broths
2105 Ice cream and kulfi
2106 Namkeen, mithai, pan masala, sharbat, supplements and other food preparations
2201 Drinking water, packaged, not sweetened, ice
2202 Soft drinks, aerated and flavoured water, fruit drinks
2203 Beer
2204 Wine of grapes
2207 Ethyl alcohol, undenatured, 80% or more
2208 Spirits and liquors
2209 Vinegar
2301 Meal of meat or fish, unfit for humans
2302 Bran and husk of cereals, cattle feed
2304 Oil cake of soya beans
2305 Oil cake of groundnuts
2306 Other oil cakes
2309 Animal feed, pet food
2401 Tobacco, unmanufactured
2402 Cigars and cigarettes
2403 Beedis, gutkha, hookah and chewing tobacco
2501 Salt
2503 Sulphur
2505 Natural sand
2508 Clays
2515 Marble, travertine and other building stone, rough
2516 Granite and sandstone, rough
2517 Pebbles, gravel and crushed stone
2520 Gypsum and plaster
2522 Lime
2523 Cement: portland, white
2529 Feldspar and fluorspar
2530 Other minerals
2701 Coal and briquettes
2710 Petroleum oils, lubricating oil, kerosene, diesel
2711 LPG, natural gas
2712 Petroleum jelly, paraffin wax
2713 Petroleum coke and bitumen
2715 Bituminous mixtures
2801 Iodine, chlorine, bromine
2804 Oxygen, nitrogen, hydrogen and rare gases
2807 Sulphuric acid
2811 Carbon dioxide and other inorganic acids
2814 Ammonia
2815 Caustic soda and potash
2828 Bleaching powder, hypochlorites
2833 Sulphates, alum
2836 Washing soda, baking soda, carbonates
2847 Hydrogen peroxide
2905 Glycerol, menthol and other alcohols
2915 Acetic acid, saturated acids
2918 Citric and other acids
2936 Vitamins
2941 Antibiotics in bulk
3001 Glands and organs for medical use
3002 Vaccines, blood products, sera
3003 Medicines, mixed, not in doses
3004 Medicines in doses or packed for sale: tablets, syrups, ayurvedic
3005 Bandages, gauze, cotton wool, plasters
3006 Surgical sutures, first-aid boxes, contraceptive preparations
3101 Organic manure
3102 Nitrogen fertilisers, urea
3103 Phosphate fertilisers
3104 Potash fertilisers
3105 Mixed fertilisers, DAP, NPK
3203 Colours of vegetable or animal origin
3204 Synthetic dyes
3206 Pigments and colouring matter
3208 Paints and varnishes in solvent, enamel
3209 Paints and varnishes in water, emulsion, distemper
3210 Other paints, water pigments
3212 Pigments for paint, dyes packed for sale
3213 Artists' colours, poster and water colours
3214 Putty, mastics, fillers, wall putty
3215 Ink for printing, writing and pens
3301 Essential oils
3302 Mixtures of odoriferous substances
3303 Perfumes and toilet water, attar
3304 Cosmetics: cream, lotion, powder, kajal, sindoor, sunscreen
3305 Hair oil, shampoo, hair dye
3306 Toothpaste, tooth powder, mouthwash
3307 Shaving cream, deodorants, agarbatti, room fresheners
3401 Soap: bathing, washing, handwash
3402 Detergents, washing powder, dish wash, floor cleaner
3403 Lubricating preparations
3404 Artificial waxes
3405 Polishes for shoes, furniture, floors, scouring powder
3406 Candles
3407 Modelling paste, dental wax
3501 Casein and its glues
3503 Gelatin
3505 Dextrins and modified starches
3506 Adhesives and glues packed for sale
3507 Enzymes
3602 Explosives
3604 Fireworks and crackers
3605 Matches
3606 Lighter fuel, ferro-cerium
3701 Photographic plates and film, flat
3707 Chemicals for photography
3801 Artificial graphite
3808 Insecticides, mosquito repellents, disinfectants, rat poison
3809 Finishing agents for textiles and paper
3814 Thinners and paint removers
3822 Diagnostic kits and reagents
3824 Other chemical products, binders
3901 Polyethylene in primary forms
3902 Polypropylene in primary forms
3904 PVC resin
3907 Polyesters, epoxy resins, PET chips
3909 Amino and phenolic resins, polyurethanes
3915 Plastic waste and scrap
3916 Plastic rods and profiles
3917 Plastic tubes, pipes, hoses and fittings
3918 Plastic floor and wall coverings
3919 Adhesive tapes, plastic sheets that stick
3920 Plastic sheets and film, not cellular
3921 Other plastic sheets, laminated
3922 Plastic baths, wash basins, cisterns
3923 Plastic bags, boxes, bottles, caps for packing
3924 Plastic tableware, kitchenware, buckets, mugs
3925 Plastic doors, windows, water tanks
3926 Other articles of plastic
4001 Natural rubber
4005 Compounded rubber
4008 Rubber plates, sheets and strips
4009 Rubber tubes and hoses
4010 Conveyor and transmission belts of rubber
4011 New rubber tyres
4012 Used and retreaded tyres, flaps
4013 Inner tubes
4014 Condoms, teats, hot water bottles
4015 Rubber gloves and clothing
4016 Other articles of rubber, mats, erasers, gaskets
4201 Saddlery and harness
4202 Bags, suitcases, handbags, wallets, school bags
4203 Leather clothing, belts and gloves
4205 Other articles of leather
4401 Fuel wood, wood chips, sawdust
4403 Wood in the rough, logs
4407 Sawn wood
4408 Veneer sheets
4410 Particle board
4411 Fibre board, MDF
4412 Plywood and block board
4414 Wooden frames for pictures and mirrors
4415 Wooden cases, crates and pallets
4418 Wooden doors, windows, flooring
4419 Wooden tableware and kitchenware
4420 Wooden ornaments, jewellery boxes
4421 Other articles of wood, hangers
4503 Articles of cork
4601 Mats and plaits of cane and bamboo
4602 Baskets and wicker work
4801 Newsprint
4802 Paper for writing and printing, copier paper
4803 Tissue paper stock
4804 Kraft paper
4805 Other uncoated paper and board
4808 Corrugated paper
4810 Coated paper and art card
4811 Wallpaper base, laminated and coated paper
4814 Wallpaper
4817 Envelopes, letter cards, writing sets
4818 Toilet paper, tissues, napkins, handkerchiefs of paper
4819 Cartons, boxes and bags of paper
4820 Notebooks, registers, diaries, files, account books
4821 Paper labels
4823 Other paper articles, cups, plates
4901 Printed books
4902 Newspapers and magazines
4903 Children's picture and colouring books
4905 Maps and globes
4907 Stamps, cheque books, bank notes
4909 Greeting and post cards
4910 Calendars
4911 Other printed matter, posters, brochures
5004 Silk yarn
5007 Woven fabrics of silk, silk sarees
5105 Wool, carded or combed
5112 Woven fabrics of combed wool
5201 Cotton, not carded
5204 Cotton sewing thread
5205 Cotton yarn
5208 Cotton fabrics up to 200 g/m², cotton sarees, dhotis
5209 Cotton fabrics over 200 g/m², denim
5210 Mixed cotton fabrics
5303 Jute fibre
5310 Jute fabrics
5401 Sewing thread of man-made filaments
5402 Synthetic filament yarn
5407 Woven fabrics of synthetic filament, polyester sarees
5512 Woven fabrics of synthetic staple fibres
5515 Other woven synthetic fabrics
5601 Wadding, sanitary items of wadding
5603 Non-wovens
5605 Metallised yarn, zari
5607 Twine, cordage, ropes
5608 Nets of twine
5701 Carpets, knotted
5702 Carpets, woven, durries
5703 Carpets, tufted
5705 Other carpets and floor coverings
5801 Velvet and terry fabrics
5804 Tulle, net and lace
5806 Narrow woven fabrics, ribbons, tape
5807 Labels and badges of textile
5808 Braids and trimmings
5810 Embroidery
5903 Fabrics coated with plastic, rexine
5911 Textile articles for technical use
6001 Pile fabrics, knitted
6006 Other knitted fabrics
6101 Men's overcoats and jackets, knitted
6103 Men's suits and trousers, knitted
6104 Women's suits, dresses and skirts, knitted
6105 Men's shirts, knitted
6106 Women's blouses and tops, knitted
6107 Men's underwear and nightwear, knitted
6108 Women's underwear and nightwear, knitted
6109 T-shirts and vests, knitted
6110 Sweaters, pullovers and cardigans
6111 Babies' garments, knitted
6112 Track suits and swimwear
6115 Socks, stockings and tights
6116 Gloves, knitted
6117 Shawls, scarves and accessories, knitted
6203 Men's suits, jackets, trousers and shorts
6204 Women's suits, dresses, skirts, salwar
6205 Men's shirts
6206 Women's blouses and shirts, kurtis
6207 Men's underwear and pyjamas
6208 Women's underwear and nightwear
6209 Babies' garments
6210 Garments of felt and non-wovens, raincoats
6211 Other garments, uniforms, kurta, lehenga
6212 Brassieres and corsets
6213 Handkerchiefs
6214 Shawls, scarves, dupattas
6215 Ties
6217 Other clothing accessories
6301 Blankets
6302 Bed, table, toilet and kitchen linen, towels
6303 Curtains and blinds
6304 Bedspreads, cushion covers, furnishing
6305 Sacks and bags for packing, gunny bags
6306 Tarpaulins, tents and sails
6307 Other made-up textiles, dusters, face masks
6309 Worn clothing
6310 Rags
6401 Waterproof footwear
6402 Footwear of rubber or plastic, slippers
6403 Footwear with leather uppers
6404 Footwear with textile uppers, sports shoes
6405 Other footwear
6406 Parts of footwear, soles
6504 Hats, plaited
6505 Caps and hats
6506 Helmets
6601 Umbrellas
6702 Artificial flowers
6704 Wigs, false hair
6801 Paving stones and kerbs
6802 Worked marble and granite, slabs, idols of stone
6804 Grinding wheels and millstones
6805 Sandpaper and abrasives
6807 Articles of asphalt, roofing felt
6809 Articles of plaster, gypsum boards
6810 Articles of cement and concrete, tiles, blocks
6811 Articles of fibre cement, sheets
6815 Other articles of stone, fly ash bricks
6901 Bricks and blocks of fossil meals
6902 Refractory bricks
6904 Building bricks of clay
6905 Roofing tiles
6907 Ceramic tiles for floor and wall
6910 Sinks, wash basins, closets of ceramic
6911 Tableware of porcelain or china
6912 Other ceramic tableware, clay pots
6913 Ceramic statuettes, ornaments
7003 Cast and rolled glass
7005 Float glass
7007 Safety glass, toughened
7009 Glass mirrors
7010 Bottles, jars and vials of glass
7013 Glassware for table and kitchen
7015 Glass for clocks and spectacles
7018 Glass beads, bangles
7019 Glass fibres
7101 Pearls
7102 Diamonds
7103 Precious and semi-precious stones
7106 Silver
7108 Gold
7110 Platinum
7113 Jewellery of precious metal
7114 Articles of gold- and silversmiths
7115 Other articles of precious metal
7116 Articles of pearls and stones
7117 Imitation jewellery, bangles
7118 Coins
7204 Iron and steel scrap
7207 Semi-finished iron and steel, billets
7208 Hot rolled steel sheets and coils
7209 Cold rolled steel sheets
7210 Coated steel sheets, galvanised, colour coated
7213 Steel wire rods
7214 Steel bars and rods, TMT
7216 Angles, channels, beams of steel
7217 Wire of iron or steel
7219 Stainless steel sheets
7222 Stainless steel bars
7301 Sheet piling
7304 Seamless steel tubes
7306 Welded steel tubes and pipes
7307 Pipe fittings of iron or steel
7308 Structures of steel, doors, shutters, gates
7309 Tanks and vats over 300 litres
7310 Drums, cans and boxes of steel
7311 Gas cylinders
7312 Stranded wire and cables of steel
7313 Barbed wire
7314 Wire mesh, grills, netting
7315 Chains
7317 Nails, tacks, staples
7318 Screws, bolts, nuts, washers
7319 Sewing and knitting needles, safety pins
7320 Springs
7321 Gas stoves, cookers, chulhas
7323 Steel utensils and kitchen articles, scrubbers
7324 Sanitary ware of steel, sinks
7325 Cast articles of iron, manhole covers
7326 Other articles of iron or steel
7404 Copper scrap
7407 Copper bars and rods
7408 Copper wire
7411 Copper tubes and pipes
7412 Copper pipe fittings
7418 Copper and brass utensils
7419 Other articles of copper, brass idols
7601 Aluminium, unwrought
7604 Aluminium bars and profiles
7606 Aluminium sheets
7607 Aluminium foil
7608 Aluminium tubes
7610 Aluminium doors, windows, structures
7612 Aluminium cans and boxes
7615 Aluminium utensils, pressure cookers
7616 Other articles of aluminium, ladders
7801 Lead, unwrought
7901 Zinc, unwrought
8001 Tin, unwrought
8201 Hand tools: spades, sickles, axes
8202 Hand saws and blades
8203 Pliers, files, cutters
8204 Spanners and wrenches
8205 Other hand tools, hammers, screwdrivers
8206 Tool sets
8207 Drill bits, dies
8208 Knives and blades for machines
8210 Hand-operated kitchen machines
8211 Knives
8212 Razors and blades
8213 Scissors
8214 Manicure sets, sharpeners, clippers
8215 Spoons, forks, ladles
8301 Locks and keys
8302 Hinges, handles, fittings for doors and furniture
8303 Safes and cash boxes
8304 Filing cabinets, trays for desks
8305 Staples, clips and fittings for files
8306 Bells, statuettes, photo frames of metal
8308 Clasps, buckles, hooks, eyelets
8309 Stoppers, caps and lids of metal
8310 Sign plates, name plates
8311 Welding rods and electrodes
8402 Steam boilers
8407 Petrol engines
8408 Diesel engines
8409 Parts of engines
8413 Pumps for liquids
8414 Fans, air pumps, compressors, chimneys
8415 Air conditioners
8418 Refrigerators, freezers, water coolers
8419 Water heaters (not electric), geysers by gas or sun
8421 Water filters and purifiers, centrifuges
8422 Dish washers, packing machines
8423 Weighing machines
8424 Sprayers, fire extinguishers
8425 Pulleys, hoists, jacks
8427 Fork-lift trucks
8428 Lifts, escalators, conveyors
8431 Parts of lifts and earth movers
8432 Ploughs, harrows, sowing machines
8433 Harvesters, threshers, lawn mowers
8434 Milking and dairy machines
8436 Poultry and other farm machines
8437 Flour mills, seed cleaners
8438 Machines for making food and drink
8443 Printers, copiers, cartridges
8450 Washing machines
8451 Dryers, ironing machines
8452 Sewing machines and needles
8465 Machines for working wood
8467 Drills and other power tools held in the hand
8470 Calculators, cash registers, billing machines
8471 Computers, laptops, keyboards, mice, hard disks
8472 Other office machines, staplers, note counters
8473 Parts and accessories of computers
8479 Other machines, air coolers
8481 Taps, cocks, valves
8482 Ball and roller bearings
8483 Shafts, gears, pulleys
8484 Gaskets
8501 Electric motors and generators
8502 Generating sets
8504 Transformers, chargers, UPS, inverters
8505 Magnets
8506 Batteries, dry cells
8507 Accumulators: car, inverter and lithium batteries
8508 Vacuum cleaners
8509 Mixers, grinders, juicers
8510 Shavers, hair clippers
8511 Spark plugs, starters, ignition parts
8512 Lights, horns and wipers of vehicles
8513 Torches
8515 Soldering and welding machines
8516 Irons, electric heaters, geysers, ovens, kettles, toasters
8517 Mobile phones, telephones, routers
8518 Speakers, microphones, headphones
8519 Sound recorders and players
8521 Video recorders and players
8523 Pen drives, memory cards, discs
8525 Cameras: digital, CCTV, webcams
8527 Radios
8528 Televisions, monitors, projectors, set-top boxes
8529 Parts of televisions and radios, antennas
8531 Bells, alarms, sign panels
8532 Capacitors
8533 Resistors
8534 Printed circuits
8535 Switchgear over 1,000 volts
8536 Switches, plugs, sockets, fuses, MCB
8537 Distribution boards and panels
8538 Parts of switchgear
8539 Bulbs, tubes, LED lamps
8541 Diodes, transistors, solar cells and panels
8542 Integrated circuits
8543 Other electrical machines
8544 Wires and cables, insulated
8546 Insulators
8547 Insulating fittings, conduit pipes
8607 Parts of railway vehicles
8701 Tractors
8702 Buses
8703 Cars
8704 Goods vehicles
8706 Chassis with engines
8707 Bodies of vehicles
8708 Parts and accessories of motor vehicles
8711 Motorcycles and scooters, electric scooters
8712 Bicycles
8713 Wheelchairs
8714 Parts of cycles and motorcycles
8715 Baby carriages
8716 Trailers, hand carts
8903 Boats
9001 Lenses, contact lenses, optical fibres
9003 Frames for spectacles
9004 Spectacles, sunglasses, goggles
9005 Binoculars, telescopes
9006 Cameras for film, flash lights
9011 Microscopes
9015 Surveying instruments
9017 Drawing and measuring instruments, scales, tapes
9018 Medical and dental instruments, syringes
9019 Massage and breathing apparatus
9020 Breathing appliances and gas masks
9021 Hearing aids, splints, crutches
9022 X-ray apparatus
9025 Thermometers, hydrometers
9026 Meters for flow and pressure
9027 Instruments for analysis, glucometers
9028 Gas, water and electricity meters
9029 Counters, speedometers
9030 Multimeters, testers
9031 Other measuring instruments
9032 Stabilisers, thermostats, regulators
9101 Wrist watches of precious metal
9102 Wrist watches, smart dials
9103 Clocks with watch movements
9105 Other clocks, wall clocks
9111 Watch cases
9113 Watch straps
9201 Pianos
9202 String instruments, guitars, sitars
9205 Wind instruments, flutes, harmoniums
9206 Drums, tabla
9207 Electronic keyboards
9209 Parts of musical instruments, strings
9401 Seats and chairs
9402 Medical and barber's furniture
9403 Other furniture: tables, beds, cupboards
9404 Mattresses, pillows, quilts, cushions
9405 Lamps and light fittings, sign boards
9406 Prefabricated buildings
9503 Toys, tricycles, puzzles, dolls
9504 Video games, playing cards, carrom, billiards
9505 Festive and party articles, decorations
9506 Sports goods, gym equipment, bats, balls
9507 Fishing rods and tackle
9508 Rides and swings for fairs
9601 Worked ivory, bone and shell
9603 Brooms, brushes, mops, toothbrushes
9604 Sieves
9605 Travel sets for toilet and sewing
9606 Buttons, press studs
9607 Zips
9608 Pens, markers, refills
9609 Pencils, crayons, chalk
9610 Slates and boards
9611 Stamps for date and number, seals
9612 Ribbons and ink pads
9613 Lighters
9615 Combs, hair pins, hair slides
9616 Scent sprays, powder puffs
9617 Vacuum flasks
9618 Mannequins
9619 Sanitary napkins, diapers
9701 Paintings and drawings by hand
9703 Sculptures, originals
9705 Collections and collectors' pieces
`;
