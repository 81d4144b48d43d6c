import type { HelpTexts } from './helpTexts';

export const itemHelp: HelpTexts = {
  'item.enabled': [
    'Keep a list of your items and choose from it on bills. When off, you type each line yourself.',
    'अपने आइटम की सूची रखें और बिल बनाते समय उसी से चुनें। बंद होने पर बिल की हर लाइन खुद लिखनी होती है।',
  ],
  'item.sell_kind': [
    'Choose whether you add products, services or both. Services have no stock.',
    'चुनें कि आप प्रोडक्ट जोड़ेंगे, सर्विस या दोनों। सर्विस का स्टॉक नहीं होता।',
  ],
  'item.barcode_scan': ['Add items to a bill by scanning their barcodes.', 'बारकोड स्कैन करके बिल में आइटम जोड़ें।'],
  'item.direct_barcode_scan': [
    'A scanned item is added to the bill at once, without choosing it from a list.',
    'स्कैन करते ही आइटम बिल में जुड़ जाता है, सूची से चुनना नहीं पड़ता।',
  ],
  'item.stock_maintenance': [
    'Enter opening and minimum stock for products, and see the stock left while billing.',
    'लिखें कि प्रोडक्ट का शुरुआती स्टॉक कितना है और कितना बचने पर “कम स्टॉक” दिखे। बिल बनाते समय बचा हुआ स्टॉक भी दिखता है।',
  ],
  'item.low_stock_dialog': [
    'The app warns you before a bill takes an item below its minimum stock.',
    'बिल से किसी आइटम का स्टॉक आपकी लिखी कम से कम मात्रा से नीचे जा रहा हो, तो सेव करने से पहले ऐप बताता है।',
  ],
  'item.units': [
    'Choose a unit for each item, like pieces, kilos or boxes. An item can also have a second unit.',
    'हर आइटम की यूनिट चुनें, जैसे पीस, किलो या डिब्बा। आइटम की दूसरी यूनिट भी रख सकते हैं।',
  ],
  'item.default_unit': ['New items start with this unit.', 'नए आइटम में यह यूनिट अपने आप आती है।'],
  'item.category': [
    'Group items into categories, to filter lists and reports.',
    'आइटम को कैटेगरी में रखें, ताकि सूची और रिपोर्ट फ़िल्टर कर सकें।',
  ],
  'item.description': [
    'Add a description to items and bill lines.',
    'आइटम के बारे में और जानकारी लिखें। बिल में भी हर आइटम के साथ लिख सकते हैं।',
  ],
  'item.description_label': ['What the description field is called on items.', 'आइटम में “विवरण” की जगह यह नाम दिखता है।'],
  'item.image': ['Add photos to your items.', 'अपने आइटम की फ़ोटो जोड़ें।'],
  'item.item_wise_tax': [
    'Give each item its own tax rate. If you turn this off, new items have no GST.\n\nYou can change the rate on a bill.',
    'हर आइटम का अपना टैक्स रेट रखें। यह सेटिंग बंद करने पर नए आइटम पर जीएसटी नहीं लगता।\n\nबिल बनाते समय भी रेट बदल सकते हैं।',
  ],
  'item.item_wise_discount': ['Give a separate discount on each item in a bill.', 'बिल में हर आइटम पर अलग छूट दें।'],
  'item.wholesale_price': [
    'Set a second price for large quantities. You can turn off wholesale prices on any sale bill.',
    'ज़्यादा मात्रा के लिए आइटम का थोक दाम रखें। बिक्री के किसी भी बिल में थोक दाम बंद कर सकते हैं।',
  ],
  'item.party_wise_rate': [
    "The price you enter on a party's bill is used again on that party's next bill.",
    'किसी पार्टी के बिल में आप जो दाम लिखते हैं, वही दाम उस पार्टी के अगले बिल में अपने आप आता है।',
  ],
  'item.update_sale_price_from_txn': [
    "When you change a price on a sale bill, the item's sale price changes too.\n\nIf “Party wise item rate” is on, a bill with a party changes only that party's price.",
    'बिक्री के बिल में दाम बदलने पर आइटम का बिक्री दाम भी बदल जाता है।\n\n“हर पार्टी के लिए अलग दाम” चालू हो, तो पार्टी वाले बिल से सिर्फ़ उसी पार्टी का दाम बदलता है।',
  ],
  'item.qty_decimals': [
    'How many digits a quantity can have after the decimal point. 3 allows 1.250 kg.',
    'मात्रा में दशमलव के बाद कितने अंक लिख सकते हैं। 3 रखने पर 1.250 किलो लिख सकते हैं।',
  ],
  'item_fields.mrp': ['Enter the maximum retail price (MRP) of each item.', 'हर आइटम का MRP लिखें।'],
  'item_fields.mrp_label': ['What the MRP is called on items and batches.', 'आइटम और बैच में MRP इस नाम से दिखता है।'],
  'item_fields.tax_on_mrp': [
    'You can mark items whose GST is charged on the MRP. This is only a note: bills still calculate GST on the price.',
    'जिन आइटम का जीएसटी MRP पर लगता है, उन पर निशान लगा सकते हैं। यह सिर्फ़ याद रखने के लिए है: बिल में जीएसटी दाम पर ही लगेगा।',
  ],
  'item_fields.sale_price_from_mrp': [
    'Enter the MRP and a discount, and the app calculates the sale price.',
    'MRP और उस पर छूट लिखें, ऐप बिक्री दाम खुद निकाल लेता है।',
  ],
  'item_fields.batch_mrp': [
    'Each batch can have its own MRP. Batch tracking must be on.',
    'हर बैच का अपना MRP रख सकते हैं। इसके लिए “बैच का हिसाब” चालू होना चाहिए।',
  ],
  'item_fields.serial': [
    'Track each piece by its serial number or IMEI, from purchase to sale.\n\nAfter you turn this on, open each item that has serial numbers and choose “Serial no.”',
    'हर पीस का हिसाब उसके सीरियल नंबर या IMEI से रखें, खरीद से बिक्री तक।\n\nयह सेटिंग चालू करने के बाद, जिस आइटम में चाहिए, उसे खोलकर “सीरियल नंबर” चुनें।',
  ],
  'item_fields.serial_label': [
    'What the serial number is called on screen and on bills, like IMEI.',
    'स्क्रीन और बिल पर सीरियल नंबर इस नाम से दिखता है, जैसे IMEI।',
  ],
  'item_fields.batch': [
    'Track stock by batch, and choose the batch on each bill.\n\nAfter you turn this on, open each item that has batches and choose “Batch”.',
    'स्टॉक का हिसाब बैच से रखें, और हर बिल में बैच चुनें।\n\nयह सेटिंग चालू करने के बाद, जिस आइटम में चाहिए, उसे खोलकर “बैच” चुनें।',
  ],
  'item_fields.batch_label': [
    'What the batch number is called on screen and on bills.',
    'स्क्रीन और बिल पर बैच नंबर इस नाम से दिखता है।',
  ],
  'item_fields.expiry_date': [
    'Add an expiry date to batches. The app warns you before you sell an expired batch.',
    'बैच की एक्सपायरी की तारीख लिखें। एक्सपायर हो चुका बैच बेचने से पहले ऐप बताता है।',
  ],
  'item_fields.expiry_format': [
    'Enter only the month and year, or the full date.',
    'सिर्फ़ महीना और साल लिखें, या पूरी तारीख।',
  ],
  'item_fields.expiry_label': [
    'What the expiry date is called on screen and on bills.',
    'स्क्रीन और बिल पर एक्सपायरी की तारीख इस नाम से दिखती है।',
  ],
  'item_fields.mfg_date': ['Add a manufacturing date to batches.', 'बैच में माल बनने की तारीख (Mfg) लिखें।'],
  'item_fields.mfg_format': [
    'Enter only the month and year, or the full date.',
    'सिर्फ़ महीना और साल लिखें, या पूरी तारीख।',
  ],
  'item_fields.mfg_label': [
    'What the manufacturing date is called on screen and on bills.',
    'स्क्रीन और बिल पर “बनने की तारीख” की जगह यह नाम दिखता है।',
  ],
  'item_fields.model_no': ['Add a model number to batches.', 'बैच का मॉडल नंबर लिखें।'],
  'item_fields.model_no_label': [
    'What the model number is called on screen and on bills.',
    'स्क्रीन और बिल पर मॉडल नंबर इस नाम से दिखता है।',
  ],
  'item_fields.size': ['Add a size to batches, like XL or 42.', 'बैच के माल का साइज़ लिखें, जैसे XL या 42।'],
  'item_fields.size_label': [
    'What the size field is called on screen and on bills.',
    'स्क्रीन और बिल पर “साइज़” की जगह यह नाम दिखता है।',
  ],
  'item_fields.location': [
    'Note where each item is kept, like a rack or shelf.',
    'लिखें कि आइटम कहाँ रखा है, जैसे रैक या शेल्फ़।',
  ],
};
