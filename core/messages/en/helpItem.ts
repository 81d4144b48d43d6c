export default {
  helpItem_category:
    'Group similar items, like Dairy or Snacks, to filter lists and reports. Categories are not printed on bills.',
  helpItem_code: 'A short code to find the item quickly. You can use the barcode on the pack.',
  helpItem_conversionRate: 'How many smaller units make one larger unit. Example: 1 BOX = 12 PCS.',
  helpItem_description: 'More details about the item. You can print them on bills, under the item name.',
  helpItem_hsn:
    'The HSN code of this product, or the SAC code of this service. It appears on GST bills and in GST returns.',
  helpItem_kind: 'A product is something you sell, like soap. A service is work you charge for, and has no stock.',
  helpItem_location: 'Where the item is kept, like Rack 3.',
  helpItem_minStock: 'When stock falls to this quantity, the app shows the item as low stock.',
  helpItem_mrp: 'The maximum retail price printed on the pack.',
  helpItem_mrpSaleDiscPct: 'The sale price is the MRP less this discount.',
  helpItem_mrpWholesaleDiscPct: 'The wholesale price is the MRP less this discount.',
  helpItem_name: 'The item name shown on bills and in search.',
  helpItem_openingAsOf: 'The date of your opening stock.',
  helpItem_openingPrice:
    'Your cost for one unit of the opening stock. If you leave this empty, the purchase price is used.',
  helpItem_openingQty: 'The stock you already have when you start tracking this item in the app.',
  helpItem_purchasePrice: 'The price you pay for one unit. It is filled in on new purchase bills.',
  helpItem_saleDiscount:
    'The discount you usually give on this item. It is filled in on new sale bills, and you can change it there.',
  helpItem_salePrice: 'The price you charge for one unit. It is filled in on new sale bills.',
  helpItem_secondaryUnit: 'Another unit in which you buy or sell this item. Example: BOX, if you count stock in PCS.',
  helpItem_taxGroup: 'The GST rate charged on this item.',
  helpItem_taxOnMrp:
    'Only a note for you that GST on this item is charged on its MRP. Bills still calculate GST on the selling price.',
  helpItem_trackStock: "Sales reduce the stock and purchases increase it. Turn this off for items you don't count.",
  helpItem_unit: 'The unit in which you count or weigh this item, like PCS or KG.',
  helpItem_wholesaleMinQty: 'When a customer buys this quantity or more, the wholesale price is used.',
  helpItem_wholesalePrice: 'The price of one unit for customers who buy in bulk.',
} as const;
