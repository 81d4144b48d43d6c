import type { HelpTexts } from './helpTexts';

export const pageHelp: HelpTexts = {
  'print.paper': [
    'The paper in your printer. PDFs are made in this size too.',
    'आपके प्रिंटर में लगा कागज़। PDF भी इसी साइज़ की बनती है।',
  ],
  'print.orientation': ['Landscape has more room for columns.', 'आड़े पेज पर ज़्यादा कॉलम आते हैं।'],
  'print.company_name_size': [
    'How large your business name prints at the top.',
    'सबसे ऊपर आपके बिज़नेस का नाम कितना बड़ा छपे।',
  ],
  'print.text_size': ['Smaller text fits more lines on a page.', 'छोटे अक्षरों में एक पेज पर ज़्यादा लाइनें आती हैं।'],
  'print.repeat_header': [
    'On long bills, the column headings of the item table print on every page.',
    'लंबे बिल में आइटम टेबल के कॉलम के नाम हर पेज पर छपते हैं।',
  ],
  'print.copies': [
    'How many copies of each bill to print. If there is more than one, each copy says who it is for.',
    'हर बिल की कितनी कॉपी छपें। एक से ज़्यादा हों, तो हर कॉपी पर लिखा होता है कि वह किसके लिए है।',
  ],
  'print.top_space_mm': [
    'Empty space at the top of the page in millimetres, if you print on a letterhead.',
    'लेटरहेड पर छापते हों, तो लिखें कि पेज के ऊपर कितने मिलीमीटर जगह खाली रखनी है।',
  ],
  'print.bill_of_supply_auto': [
    'Sale bills without tax print with the title Bill of Supply.',
    'बिना टैक्स वाले बिक्री के बिल पर “बिल ऑफ़ सप्लाई” छपता है।',
  ],
  'print.show_logo': [
    'Prints your logo at the top. Add it under Logo & signature.',
    'आपका लोगो सबसे ऊपर छपता है। लोगो “लोगो और साइन” में जोड़ें।',
  ],
  'print.show_address': ['Prints your address under your business name.', 'आपके बिज़नेस के नाम के नीचे पता छपता है।'],
  'print.show_email': ['Prints your email under your business name.', 'आपके बिज़नेस के नाम के नीचे ईमेल छपता है।'],
  'print.show_phone': ['Prints your phone number under your business name.', 'आपके बिज़नेस के नाम के नीचे फ़ोन नंबर छपता है।'],
  'print.website': [
    'Printed under your business name. Leave it empty if you have no website.',
    'आपके बिज़नेस के नाम के नीचे छपती है। वेबसाइट न हो, तो खाली छोड़ें।',
  ],
  'print.show_gstin': [
    'Prints your GSTIN and state at the top. A tax invoice must have them.',
    'आपका GSTIN और राज्य सबसे ऊपर छपते हैं। टैक्स इनवॉइस पर ये ज़रूरी हैं।',
  ],
  'print.min_rows': [
    'Short bills get empty rows, so that the item table always has at least this many.',
    'छोटे बिल में खाली लाइनें जुड़ती हैं, ताकि आइटम टेबल में कम से कम इतनी लाइनें रहें।',
  ],
  'print.expand_table': ['This setting does not work yet.', 'यह सुविधा अभी शुरू नहीं हुई है।'],
  'print.total_qty': ['Prints the total quantity under the item table.', 'आइटम टेबल के नीचे कुल मात्रा छपती है।'],
  'print.amount_decimals': [
    'Prints 250.00 instead of 250. Amounts with paise always print in full.',
    '250 की जगह 250.00 छपता है। 250.50 जैसी रकम हमेशा पूरी छपती है।',
  ],
  'print.received': ['Prints the amount received on the bill under its total.', 'बिल पर मिली रकम कुल रकम के नीचे छपती है।'],
  'print.balance': ['Prints the balance due on the bill under its total.', 'बिल की बाकी रकम कुल रकम के नीचे छपती है।'],
  'print.party_balance': ["Prints the party's total balance on the bill.", 'बिल पर पार्टी का पूरा बैलेंस छपता है।'],
  'print.tax_details': [
    'Prints a table of the taxes at each rate under the items.',
    'सारे आइटम के बाद एक टेबल में हर रेट का टैक्स छपता है।',
  ],
  'print.you_saved': [
    'Shows customers how much they saved on this bill.',
    'ग्राहक को दिखता है कि इस बिल पर कितनी बचत हुई।',
  ],
  'print.amount_grouping': ['Prints 1,25,000 instead of 125000.', 'रकम 125000 की जगह 1,25,000 छपती है।'],
  'print.amount_words': [
    'Prints the total in words, in lakhs and crores or in millions.',
    'कुल रकम शब्दों में छपती है, लाख-करोड़ में या मिलियन में।',
  ],
  'print.batch_no': ["Prints each item's batch number.", 'हर आइटम के साथ उसका बैच नंबर छपता है।'],
  'print.expiry': ["Prints each item's expiry date.", 'हर आइटम के साथ उसकी एक्सपायरी छपती है।'],
  'print.mfg_date': ["Prints each item's manufacturing date.", 'हर आइटम के साथ माल बनने की तारीख (Mfg) छपती है।'],
  'print.size': ["Prints each item's size, like XL or 42.", 'हर आइटम के साथ उसका साइज़ छपता है, जैसे XL या 42।'],
  'print.model_no': ["Prints each item's model number.", 'हर आइटम के साथ उसका मॉडल नंबर छपता है।'],
  'print.serial_no': ['Prints the serial numbers of the items on the bill.', 'हर आइटम के साथ उसके सीरियल नंबर छपते हैं।'],
  'print.description': ['Prints the notes of the bill at the bottom.', 'बिल में लिखा नोट सबसे नीचे छपता है।'],
  'print.terms': ['Prints the terms and conditions of the bill at the bottom.', 'बिल के नियम और शर्तें सबसे नीचे छपती हैं।'],
  'print.received_by': [
    'Leaves space for the person who takes the goods to sign.',
    'बिल पर माल लेने वाले के साइन के लिए जगह रहती है।',
  ],
  'print.delivered_by': [
    'Leaves space for the person who delivers the goods to sign.',
    'बिल पर माल पहुँचाने वाले के साइन के लिए जगह रहती है।',
  ],
  'print.signature': [
    'Prints your signature at the bottom. If you have not added one, there is space to sign.',
    'आपका साइन सबसे नीचे छपता है। साइन न जोड़ा हो, तो उसके लिए जगह रहती है।',
  ],
  'print.signature_text': ['Printed under the signature.', 'साइन के नीचे छपता है।'],
  'print.payment_mode': [
    'Prints how the bill was paid, like cash, UPI or credit.',
    'बिल पर छपता है कि पेमेंट कैसे हुआ, जैसे नकद, UPI या उधार।',
  ],
  'print.acknowledgement': [
    'Adds a slip at the bottom for the customer to sign and return.',
    'सबसे नीचे एक पर्ची जुड़ती है, जिसे ग्राहक साइन करके लौटाता है।',
  ],
};
