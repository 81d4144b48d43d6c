import type { HelpTexts } from './helpTexts';

export const billHelp: HelpTexts = {
  'sale.cash_by_default': [
    'New sales and purchases start as Cash, not as Credit.',
    'नई बिक्री और नई खरीद उधार की जगह नकद से शुरू होती हैं।',
  ],
  'sale.billing_name': [
    'Until you choose a party, every bill has a field for the name to print. When off, only cash bills have it.',
    'जब तक पार्टी न चुनें, हर बिल में छपने वाला नाम लिख सकते हैं। बंद होने पर यह सिर्फ़ नकद बिल में आता है।',
  ],
  'sale.po_details': [
    "Note the number and date of the customer's order on sales and sale orders.",
    'बिक्री और सेल ऑर्डर पर ग्राहक के ऑर्डर का नंबर और तारीख लिखें।',
  ],
  'sale.eway_bill': ['Note the number of an e-way bill on the bill.', 'बिल पर ई-वे बिल का नंबर लिखें।'],
  'sale.time_on_txn': ['Bills have a time beside their date.', 'बिल पर तारीख के साथ समय भी रहता है।'],
  'sale.due_dates': [
    'Bills have a day by which they should be paid, typed or taken from your payment terms.',
    'बिल में ड्यू डेट रहती है, जो आप लिखते हैं या पेमेंट की शर्तों से आती है।',
  ],
  'sale.link_payments': [
    "Settle a bill with the party's unused payments and returns while you make it.",
    'बिल बनाते समय ही उसे पार्टी के बचे हुए पेमेंट और वापसी से चुकाएँ।',
  ],
  'cheque.post_dated': [
    'A cheque can have a date of its own, later than the day you take or give it.',
    'चेक पर उसकी अपनी तारीख लिख सकते हैं, जो लेने या देने के दिन से आगे की हो।',
  ],
  'sale.terms': ['Choose or write terms and conditions on each bill.', 'हर बिल पर नियम और शर्तें चुनें या लिखें।'],
  'sale.transport': [
    'Shows your transport fields on bills. They cannot be added here yet, so without them this changes nothing.\n\nFor a vehicle number or a transporter, add a field under Bill fields.',
    'बिल पर आपके ट्रांसपोर्ट फ़ील्ड दिखाता है। ये अभी यहाँ नहीं जुड़ते, इसलिए उनके बिना इससे कुछ नहीं बदलता।\n\nगाड़ी नंबर या ट्रांसपोर्टर के लिए बिल के फ़ील्ड में नया फ़ील्ड जोड़ें।',
  ],
  'sale.additional_charges': [
    'Add packing, delivery and the like to a bill.\n\nMake your list of them under Additional charges.',
    'बिल में पैकिंग, डिलीवरी जैसे चार्ज जोड़ें।\n\nइनकी सूची अतिरिक्त चार्ज में बनाएँ।',
  ],
  'sale.txn_discount': [
    'Give one discount on the whole bill, in percent or in rupees.',
    'पूरे बिल पर एक छूट दें, प्रतिशत में या रुपये में।',
  ],
  'sale.free_qty': [
    'Give some of an item free on its line. It leaves the stock but is not charged.',
    'लाइन पर आइटम की कुछ मात्रा मुफ़्त दें। वह स्टॉक से घटती है, पर उसका दाम नहीं लगता।',
  ],
  'sale.count_column': [
    'A column for the number of bags or packs. This changes nothing yet.',
    'बोरी या पैकेट की गिनती का कॉलम। इससे अभी कुछ नहीं बदलता।',
  ],
  'sale.show_profit': [
    "While you make a sale, each line shows its profit or loss without tax, by the item's purchase price. Only those who may see purchase prices see it.\n\nA customer who looks at your screen can read it too.",
    'बिक्री करते समय हर लाइन पर बिना टैक्स का मुनाफ़ा या घाटा दिखता है, आइटम के खरीद दाम के हिसाब से। यह सिर्फ़ उन्हें दिखता है जो खरीद दाम देख सकते हैं।\n\nआपकी स्क्रीन देखने वाला ग्राहक भी इसे पढ़ सकता है।',
  ],
  'sale.block_negative_stock': [
    'A bill for more than you have in stock cannot be saved.',
    'जितना स्टॉक है, उससे ज़्यादा का बिल सेव नहीं होता।',
  ],
  'sale.round_off': [
    'New bills start with their total rounded. You can still change that on each bill.',
    'नए बिल की कुल रकम राउंड ऑफ़ होती है। हर बिल पर इसे बदल भी सकते हैं।',
  ],
  'sale.round_off_mode': [
    'Whether ₹99.60 goes to the nearest amount, always down or always up.',
    '₹99.60 सबसे पास की रकम पर जाए, हमेशा नीचे या हमेशा ऊपर।',
  ],
  'sale.round_off_to': ['Totals are rounded to steps of this amount.', 'कुल रकम इतने-इतने रुपये पर राउंड ऑफ़ होती है।'],
  'sale.columns': ['Type mrp to enter an MRP on each line of a bill.', 'बिल की हर लाइन पर MRP लिखने के लिए यहाँ mrp लिखें।'],
  'sale.col_category': [
    'While you make a bill, each line shows the category of its item.',
    'बिल बनाते समय हर लाइन पर आइटम की कैटेगरी दिखती है।',
  ],
  'sale.col_item_code': [
    'While you make a bill, each line shows the code of its item.',
    'बिल बनाते समय हर लाइन पर आइटम का कोड दिखता है।',
  ],
  'sale.col_disc_on_mrp': [
    'While you make a bill, each line shows how far its price with tax is below the MRP, such as MRP −15%.',
    'बिल बनाते समय हर लाइन पर दिखता है कि टैक्स के साथ दाम MRP से कितना कम है, जैसे MRP −15%।',
  ],
  'sale.merge_same_item': [
    'An item that is added to a sale again raises the quantity of its line. When off, it gets a new line.',
    'बिक्री में वही आइटम फिर जोड़ने पर उसकी लाइन की मात्रा बढ़ती है। बंद होने पर नई लाइन बनती है।',
  ],
  'purchase.merge_same_item': [
    'An item that is added to a purchase again raises the quantity of its line. When off, it gets a new line.',
    'खरीद में वही आइटम फिर जोड़ने पर उसकी लाइन की मात्रा बढ़ती है। बंद होने पर नई लाइन बनती है।',
  ],
};
