import type { HelpTexts } from './helpTexts';

export const itemHelp: HelpTexts = {
  'item.enabled': [
    'Keep a list of what you sell, and pick from it on bills. When off, you type each line yourself.',
    'जो बेचते हैं उसकी सूची रखें और बिल पर उसी से चुनें। बंद होने पर हर लाइन खुद लिखनी होती है।',
  ],
  'item.sell_kind': [
    'Whether new items are products, services or either. Services have no stock.',
    'नए आइटम प्रोडक्ट होंगे, सर्विस या दोनों। सर्विस का स्टॉक नहीं होता।',
  ],
  'item.barcode_scan': ['Add items to a bill by scanning their barcodes.', 'बारकोड स्कैन करके बिल में आइटम जोड़ें।'],
  'item.direct_barcode_scan': [
    'A code from your scanner goes straight onto the bill, without a list to pick from.',
    'स्कैनर से आया कोड सीधे बिल में जुड़ता है, सूची से चुनना नहीं पड़ता।',
  ],
  'item.stock_maintenance': [
    'Products have an opening stock and a minimum, and bills show how much is left.',
    'प्रोडक्ट का शुरुआती और कम से कम स्टॉक लिख सकते हैं, और बिल पर दिखता है कि कितना बचा है।',
  ],
  'item.low_stock_dialog': [
    'You are asked before a sale is saved that would leave an item short.',
    'जिस बिक्री से किसी आइटम का स्टॉक कम पड़ जाए, उसे सेव करने से पहले पूछा जाता है।',
  ],
  'item.units': [
    'Count items in pieces, kilos or boxes, and sell them in a second unit too.',
    'आइटम को पीस, किलो या डिब्बे में गिनें, और दूसरी यूनिट में भी बेचें।',
  ],
  'item.default_unit': ['The unit that a new item starts with.', 'नया आइटम इसी यूनिट से शुरू होता है।'],
  'item.category': [
    'Put items into categories, to filter lists and reports.',
    'आइटम को कैटेगरी में रखें, ताकि सूची और रिपोर्ट फ़िल्टर कर सकें।',
  ],
  'item.description': [
    'Write a few words about an item, on its form and on the lines of a bill.',
    'आइटम के फ़ॉर्म और बिल की लाइन में उसके बारे में कुछ शब्द लिखें।',
  ],
  'item.description_label': [
    "What the description is called on an item's form.",
    'आइटम के फ़ॉर्म पर विवरण किस नाम से दिखे।',
  ],
  'item.image': ['Add photos to your items.', 'अपने आइटम की फ़ोटो जोड़ें।'],
  'item.item_wise_tax': [
    'Choose the tax of each item, and of each line of a bill.',
    'हर आइटम और बिल की हर लाइन का टैक्स अलग चुनें।',
  ],
  'item.item_wise_discount': ['Give a discount on single lines of a bill.', 'बिल की किसी भी लाइन पर अलग छूट दें।'],
  'item.wholesale_price': [
    'Items get a second price for large quantities, which you can switch off in a bill.',
    'ज़्यादा मात्रा के लिए आइटम का थोक दाम रखें। किसी बिल में उसे बंद भी कर सकते हैं।',
  ],
  'item.party_wise_rate': [
    "A price that you type on a party's bill is offered again on its next one.",
    'पार्टी के बिल में जो दाम आप लिखते हैं, वही उसके अगले बिल में फिर आता है।',
  ],
  'item.update_sale_price_from_txn': [
    "A price that you change on a sale becomes the item's sale price.\n\nWhile party wise rates are on, a bill with a party changes only that party's rate.",
    'बिक्री में बदला हुआ दाम आइटम का बिक्री दाम बन जाता है।\n\n“हर पार्टी के लिए अलग दाम” चालू हो, तो पार्टी वाले बिल से सिर्फ़ उसी पार्टी का रेट बदलता है।',
  ],
  'item.qty_decimals': [
    'How many digits a quantity can have after the point: 3 allows 1.250 kg.',
    'मात्रा में दशमलव के बाद कितने अंक हों: 3 रखने पर 1.250 किलो लिख सकते हैं।',
  ],
  'item_fields.mrp': ['Keep the maximum retail price of each item.', 'हर आइटम का MRP लिखें।'],
  'item_fields.mrp_label': ['What the MRP is called on items and batches.', 'आइटम और बैच में MRP किस नाम से दिखे।'],
  'item_fields.tax_on_mrp': [
    'An item can be marked as taxed on its MRP. Bills still work out GST on the price: this changes nothing yet.',
    'किसी आइटम के लिए लिख सकते हैं कि उसका टैक्स MRP पर लगता है। बिल में जीएसटी अब भी दाम पर निकलता है: इससे अभी कुछ नहीं बदलता।',
  ],
  'item_fields.sale_price_from_mrp': [
    'Enter a discount on the MRP, and the sale price is worked out from it.',
    'MRP पर छूट लिखें, बिक्री दाम उसी से निकल आता है।',
  ],
  'item_fields.batch_mrp': [
    'Each batch has an MRP of its own. It needs batch tracking.',
    'हर बैच का अपना MRP होता है। इसके लिए “बैच का हिसाब” चालू होना चाहिए।',
  ],
  'item_fields.serial': [
    'Follow each piece by its own number, from purchase to sale.\n\nThen choose serial tracking on the form of each item that needs it.',
    'हर पीस का हिसाब उसके नंबर से रखें, खरीद से बिक्री तक।\n\nफिर जिस आइटम में चाहिए, उसके फ़ॉर्म पर “सीरियल नंबर” चुनें।',
  ],
  'item_fields.serial_label': [
    'What the serial number is called on screen and on bills, like IMEI.',
    'स्क्रीन और बिल पर सीरियल नंबर किस नाम से दिखे, जैसे IMEI।',
  ],
  'item_fields.batch': [
    'Keep stock batch by batch, and choose the batch on each bill.\n\nThen choose batch tracking on the form of each item that needs it.',
    'स्टॉक बैच के हिसाब से रखें, और हर बिल पर बैच चुनें।\n\nफिर जिस आइटम में चाहिए, उसके फ़ॉर्म पर “बैच” चुनें।',
  ],
  'item_fields.batch_label': [
    'What the batch number is called on screen and on bills.',
    'स्क्रीन और बिल पर बैच नंबर किस नाम से दिखे।',
  ],
  'item_fields.expiry_date': [
    'Batches have an expiry date. You are asked before an expired one is sold.',
    'बैच की एक्सपायरी लिखें। एक्सपायर हो चुका बैच बेचने से पहले पूछा जाता है।',
  ],
  'item_fields.expiry_format': [
    'Whether the expiry is a month or an exact day.',
    'एक्सपायरी में सिर्फ़ महीना लिखें या पूरी तारीख।',
  ],
  'item_fields.expiry_label': [
    'What the expiry date is called on screen and on bills.',
    'स्क्रीन और बिल पर एक्सपायरी किस नाम से दिखे।',
  ],
  'item_fields.mfg_date': ['Batches have the date on which they were made.', 'बैच के बनने की तारीख लिखें।'],
  'item_fields.mfg_format': [
    'Whether the manufacturing date is a month or an exact day.',
    'बनने की तारीख में सिर्फ़ महीना लिखें या पूरी तारीख।',
  ],
  'item_fields.mfg_label': [
    'What the manufacturing date is called on screen and on bills.',
    'स्क्रीन और बिल पर बनने की तारीख किस नाम से दिखे।',
  ],
  'item_fields.model_no': ['Batches have a model number.', 'बैच का मॉडल नंबर लिखें।'],
  'item_fields.model_no_label': [
    'What the model number is called on screen and on bills.',
    'स्क्रीन और बिल पर मॉडल नंबर किस नाम से दिखे।',
  ],
  'item_fields.size': ['Batches have a size, like XL or 42.', 'बैच का साइज़ लिखें, जैसे XL या 42।'],
  'item_fields.size_label': ['What the size is called on screen and on bills.', 'स्क्रीन और बिल पर साइज़ किस नाम से दिखे।'],
  'item_fields.location': [
    'Note on an item where it is kept, like a rack or a shelf.',
    'आइटम में लिखें कि वह कहाँ रखा है, जैसे रैक या शेल्फ़।',
  ],
};
