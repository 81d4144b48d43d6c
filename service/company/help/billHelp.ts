import type { HelpTexts } from './helpTexts';

export const billHelp: HelpTexts = {
  'sale.cash_by_default': [
    'New sales and purchases start as Cash, not as Credit.',
    'नई बिक्री और नई खरीद उधार की जगह नकद से शुरू होती हैं।',
  ],
  'sale.billing_name': [
    "If no party is chosen, you can enter the customer's name on any bill. When off, only on cash bills.",
    'पार्टी न चुनी हो, तो किसी भी बिल में ग्राहक का नाम लिख सकते हैं। बंद होने पर नाम सिर्फ़ नकद बिल में लिख सकते हैं।',
  ],
  'sale.po_details': [
    "Adds fields for the customer's order number and date to sales and sale orders.",
    'बिक्री और सेल ऑर्डर में ग्राहक के ऑर्डर का नंबर और तारीख लिखने की जगह देता है।',
  ],
  'sale.eway_bill': [
    'Adds a field for the e-way bill number to your bills.',
    'बिल में ई-वे बिल का नंबर लिखने की जगह देता है।',
  ],
  'sale.time_on_txn': ['Bills show the time as well as the date.', 'बिल पर तारीख के साथ समय भी रहता है।'],
  'sale.due_dates': [
    'Adds a due date to your bills. Enter the date, or choose payment terms.',
    'बिल में ड्यू डेट जुड़ती है। तारीख खुद लिखें, या पेमेंट की शर्तें चुनें।',
  ],
  'sale.link_payments': [
    "While you make a bill, you can adjust it against the party's returns and other bills.",
    'बिल बनाते समय ही उसे पार्टी की वापसी और दूसरे बिलों से एडजस्ट कर सकते हैं।',
  ],
  'cheque.post_dated': [
    'You can enter a date on a cheque that is later than the day you take or give it.',
    'चेक पर उसे लेने या देने के दिन से आगे की तारीख लिख सकते हैं।',
  ],
  'sale.terms': ['Choose or write terms and conditions on each bill.', 'हर बिल पर नियम और शर्तें चुन सकते हैं या लिख सकते हैं।'],
  'sale.transport': [
    'Shows transport fields on bills. The app cannot add such fields yet.\n\nTo enter a vehicle number or transporter, add a field under Bill fields.',
    'बिल पर ट्रांसपोर्ट के फ़ील्ड दिखाता है। ऐसे फ़ील्ड अभी ऐप में नहीं जोड़ सकते।\n\nगाड़ी नंबर या ट्रांसपोर्टर लिखने के लिए “बिल के फ़ील्ड” में नया फ़ील्ड जोड़ें।',
  ],
  'sale.additional_charges': [
    'Add packing, delivery and other charges to a bill.\n\nMake your list of charges under Additional charges.',
    'बिल में पैकिंग, डिलीवरी और दूसरे चार्ज जोड़ें।\n\nअपने चार्ज की सूची “एक्स्ट्रा चार्ज” में बनाएँ।',
  ],
  'sale.txn_discount': [
    'Give one discount on the whole bill, as a percentage or in rupees.',
    'पूरे बिल पर एक छूट दें, प्रतिशत में या रुपये में।',
  ],
  'sale.free_qty': [
    'Enter a free quantity for each item. It is taken from your stock but not charged.',
    'हर आइटम के साथ मुफ़्त मात्रा लिख सकते हैं। वह स्टॉक से घटती है, पर उसका दाम नहीं लगता।',
  ],
  'sale.count_column': [
    'A column for the number of bags or packs. This setting has no effect yet.',
    'बोरी या पैकेट की गिनती का कॉलम। यह सेटिंग अभी काम नहीं करती।',
  ],
  'sale.show_profit': [
    'While you make a sale, each line shows its profit or loss without tax. Items without a purchase price show none.\n\nOnly users who may see purchase prices see this. A customer who looks at your screen can read it, too.',
    'बिक्री करते समय हर लाइन पर बिना टैक्स का मुनाफ़ा या घाटा दिखता है। जिस आइटम का खरीद दाम नहीं लिखा है, उस पर यह नहीं दिखता।\n\nयह सिर्फ़ उन लोगों को दिखता है जो खरीद दाम देख सकते हैं। आपकी स्क्रीन देखने वाला ग्राहक भी इसे पढ़ सकता है।',
  ],
  'sale.block_negative_stock': [
    'You cannot save a bill for more than you have in stock.',
    'जितना स्टॉक है, उससे ज़्यादा का बिल सेव नहीं होता।',
  ],
  'sale.round_off': [
    'The total of new bills is rounded off. You can change this on each bill.',
    'नए बिल की कुल रकम राउंड ऑफ़ होती है। हर बिल में इसे बदल सकते हैं।',
  ],
  'sale.round_off_mode': [
    'Round totals to the nearest amount, always down or always up.',
    'कुल रकम सबसे पास की रकम पर राउंड ऑफ़ हो, हमेशा नीचे या हमेशा ऊपर।',
  ],
  'sale.round_off_to': [
    'For example, with ₹10 all totals end in 0, like ₹90 or ₹100.',
    'जैसे, ₹10 चुनने पर हर बिल की कुल रकम ₹90 या ₹100 जैसी बनती है।',
  ],
  'sale.columns': [
    'To enter an MRP on each line of a bill, type mrp here.',
    'बिल की हर लाइन में MRP लिखने के लिए यहाँ mrp लिखें।',
  ],
  'sale.col_category': [
    "While you make a bill, each line shows the item's category.",
    'बिल बनाते समय हर लाइन पर आइटम की कैटेगरी दिखती है।',
  ],
  'sale.col_item_code': [
    "While you make a bill, each line shows the item's code.",
    'बिल बनाते समय हर लाइन पर आइटम का कोड दिखता है।',
  ],
  'sale.col_disc_on_mrp': [
    'While you make a bill, each line shows how much lower its price with tax is than the MRP, like MRP −15%.',
    'बिल बनाते समय हर लाइन पर दिखता है कि टैक्स मिलाकर दाम MRP से कितना कम है, जैसे MRP −15%।',
  ],
  'sale.merge_same_item': [
    'If you add the same item to a sale again, its quantity goes up. When off, the item gets a new line.',
    'बिक्री में वही आइटम फिर जोड़ने पर उसकी मात्रा बढ़ जाती है। बंद होने पर नई लाइन बनती है।',
  ],
  'purchase.merge_same_item': [
    'If you add the same item to a purchase again, its quantity goes up. When off, the item gets a new line.',
    'खरीद में वही आइटम फिर जोड़ने पर उसकी मात्रा बढ़ जाती है। बंद होने पर नई लाइन बनती है।',
  ],
};
