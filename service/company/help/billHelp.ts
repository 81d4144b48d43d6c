import type { HelpTexts } from './helpTexts';

export const billHelp: HelpTexts = {
  'sale.cash_by_default': [
    'New sales and purchases start as Cash, not as Credit.',
    'नई बिक्री और नई खरीद में पहले से “नकद” चुना रहता है, “उधार” नहीं।',
  ],
  'sale.billing_name': [
    "On credit bills too, you can first type the customer's name. To save the bill, you must then choose a party.",
    'उधार के बिल में भी पहले ग्राहक का नाम लिख सकते हैं। बिल सेव करने के लिए फिर पार्टी चुननी होगी।',
  ],
  'sale.po_details': [
    "Adds fields for the customer's order number and date to sales and sale orders.",
    'बिक्री के बिल और सेल ऑर्डर में ग्राहक के ऑर्डर का नंबर और तारीख भी लिख सकते हैं।',
  ],
  'sale.eway_bill': ['Adds a field for the e-way bill number to your bills.', 'बिल में ई-वे बिल का नंबर भी लिख सकते हैं।'],
  'sale.time_on_txn': ['Bills show the time as well as the date.', 'बिल पर तारीख के साथ समय भी रहता है।'],
  'sale.due_dates': [
    'Adds a due date to your bills. Enter the date, or choose payment terms.',
    'बिल में ड्यू डेट जुड़ती है। तारीख खुद लिखें, या “30 दिन” जैसी पेमेंट की शर्त चुनें।',
  ],
  'sale.link_payments': [
    "Adjust a bill against the party's other bills, like a sale against a return or purchase.",
    'बिल को पार्टी के दूसरे बिलों से एडजस्ट करें, जैसे बिक्री का बिल वापसी या खरीद के बिल से।',
  ],
  'cheque.post_dated': [
    'When you take or give a post-dated cheque, you can enter the date written on it.',
    'आगे की तारीख वाला चेक लेते या देते समय चेक पर लिखी तारीख भी लिख सकते हैं।',
  ],
  'sale.terms': ['Choose or write terms and conditions on each bill.', 'हर बिल पर नियम और शर्तें चुन सकते हैं या लिख सकते हैं।'],
  'sale.transport': [
    'This setting does not work yet. To enter a vehicle number or transporter, add a field under “Bill fields”.',
    'यह सेटिंग अभी काम नहीं करती। गाड़ी नंबर या ट्रांसपोर्टर लिखना हो, तो “बिल के फ़ील्ड” में नया फ़ील्ड जोड़ें।',
  ],
  'sale.additional_charges': [
    'Add packing, delivery and other charges to a bill.\n\nMake your list of charges under Additional charges.',
    'बिल में पैकिंग, डिलीवरी और दूसरे चार्ज जोड़ें।\n\nअपने चार्ज की सूची “एक्स्ट्रा चार्ज” में बनाएँ।',
  ],
  'sale.txn_discount': [
    'Give one discount on the whole bill, as a percentage or in rupees.',
    'पूरे बिल पर छूट दें, प्रतिशत या रुपये में।',
  ],
  'sale.free_qty': [
    'Enter a free quantity for each item. It changes your stock, but not the bill amount.',
    'हर आइटम के साथ फ़्री मात्रा लिख सकते हैं। इससे स्टॉक घटता या बढ़ता है, पर बिल की रकम नहीं बदलती।',
  ],
  'sale.count_column': ['This setting does not work yet.', 'यह सुविधा अभी शुरू नहीं हुई है।'],
  'sale.show_profit': [
    'While you make a sale, each line shows its profit or loss without tax. Items without a purchase price show none.\n\nOnly users who may see purchase prices see this. A customer who looks at your screen can read it, too.',
    'बिक्री करते समय हर लाइन पर मुनाफ़ा या घाटा दिखता है। इसमें टैक्स नहीं गिना जाता। जिस आइटम का खरीद दाम नहीं लिखा है, उस पर यह नहीं दिखता।\n\nयह सिर्फ़ उन लोगों को दिखता है जो खरीद दाम देख सकते हैं। आपकी स्क्रीन देखने वाला ग्राहक भी इसे पढ़ सकता है।',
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
    'कुल रकम कैसे राउंड ऑफ़ हो: सबसे पास की रकम पर, हमेशा नीचे, या हमेशा ऊपर।',
  ],
  'sale.round_off_to': [
    'For example, with ₹10 the totals of your bills end in 0, like ₹90 or ₹100. Purchases are rounded to the nearest ₹1.',
    '₹10 चुनने पर आपके बिल की कुल रकम 0 पर खत्म होती है, जैसे ₹90 या ₹100। खरीद सबसे पास के ₹1 पर राउंड ऑफ़ होती है।',
  ],
  'sale.columns': [
    'To add an MRP field to each line of a bill, type MRP here.',
    'बिल की हर लाइन में MRP का फ़ील्ड चाहिए, तो यहाँ अंग्रेज़ी में MRP लिखें।',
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
    'While you make a bill, each line shows the discount on the MRP, like MRP −15%.',
    'बिल बनाते समय हर लाइन में दिखता है कि MRP पर कितनी छूट है, जैसे MRP −15%।',
  ],
  'sale.merge_same_item': [
    'If you add the same item to a sale again, its quantity goes up. When off, the item gets a new line.',
    'बिक्री में वही आइटम फिर जोड़ने पर उसकी मात्रा बढ़ जाती है। यह सेटिंग बंद हो, तो नई लाइन बनती है।',
  ],
  'purchase.merge_same_item': [
    'If you add the same item to a purchase again, its quantity goes up. When off, the item gets a new line.',
    'खरीद में वही आइटम फिर जोड़ने पर उसकी मात्रा बढ़ जाती है। यह सेटिंग बंद हो, तो नई लाइन बनती है।',
  ],
};
