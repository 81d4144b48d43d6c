import type { HelpTexts } from './helpTexts';

export const pageHelp: HelpTexts = {
  'print.paper': [
    'The paper in your printer. PDFs get this size too.',
    'आपके प्रिंटर में लगा कागज़। PDF भी इसी साइज़ की बनती है।',
  ],
  'print.orientation': ['Landscape leaves more room for many columns.', 'आड़े पेज पर ज़्यादा कॉलम आते हैं।'],
  'print.company_name_size': ['How large your name prints at the top.', 'सबसे ऊपर आपका नाम कितना बड़ा छपे।'],
  'print.text_size': ['Smaller text fits more lines on a page.', 'छोटे अक्षरों में एक पेज पर ज़्यादा लाइनें आती हैं।'],
  'print.repeat_header': [
    'On a long bill, the headings of the item table print on every page.',
    'लंबे बिल में आइटम टेबल की हेडिंग हर पेज पर छपती है।',
  ],
  'print.copies': [
    'Each bill prints once, twice or three times, with the name of the copy on it.',
    'हर बिल एक, दो या तीन बार छपता है, और हर कॉपी पर उसका नाम लिखा होता है।',
  ],
  'print.top_space_mm': [
    'Millimetres left empty at the top, for a letterhead.',
    'लेटरहेड के लिए ऊपर कितने मिलीमीटर खाली छूटें।',
  ],
  'print.bill_of_supply_auto': [
    'A sale without any tax is titled Bill of Supply.',
    'बिना टैक्स की बिक्री पर “बिल ऑफ़ सप्लाई” लिखा आता है।',
  ],
  'print.show_logo': [
    'Your logo prints at the top. Choose it under Logo & signature.',
    'आपका लोगो सबसे ऊपर छपता है। इसे लोगो और साइन की सेटिंग में चुनें।',
  ],
  'print.show_address': ['Your address prints under your name.', 'आपके नाम के नीचे आपका पता छपता है।'],
  'print.show_email': ['Your e-mail address prints under your name.', 'आपके नाम के नीचे आपका ईमेल छपता है।'],
  'print.show_phone': ['Your phone number prints under your name.', 'आपके नाम के नीचे आपका फ़ोन नंबर छपता है।'],
  'print.website': ['Prints under your name. Leave it empty for none.', 'आपके नाम के नीचे छपती है। न चाहिए तो खाली छोड़ें।'],
  'print.show_gstin': [
    'Your GSTIN and state print at the top. A tax invoice must show them.',
    'आपका GSTIN और राज्य सबसे ऊपर छपते हैं। टैक्स इनवॉइस पर ये ज़रूरी हैं।',
  ],
  'print.min_rows': [
    'Empty rows fill the table up to this many, so that short bills look alike.',
    'टेबल में इतनी लाइनों तक खाली लाइनें जुड़ती हैं, ताकि छोटे बिल एक जैसे दिखें।',
  ],
  'print.expand_table': [
    'Stretches the item table over the page. This changes nothing yet.',
    'आइटम टेबल को पूरे पेज पर फैलाने के लिए। इससे अभी कुछ नहीं बदलता।',
  ],
  'print.total_qty': [
    'The quantities of all lines are added up under the table.',
    'टेबल के नीचे सब लाइनों की कुल मात्रा छपती है।',
  ],
  'print.amount_decimals': [
    'Whole amounts print as 250.00. When off they print as 250, and other amounts keep their paise.',
    'पूरी रकम 250.00 की तरह छपती है। बंद होने पर 250 छपता है, पर जिस रकम में पैसे हों, वे छपते हैं।',
  ],
  'print.received': ['What was paid on the bill prints under its total.', 'बिल पर मिली रकम कुल रकम के नीचे छपती है।'],
  'print.balance': ['What is still to pay on the bill prints under its total.', 'बिल की बाकी रकम कुल रकम के नीचे छपती है।'],
  'print.party_balance': ['What the party owes you in all prints on the bill.', 'पार्टी का पूरा बैलेंस बिल पर छपता है।'],
  'print.tax_details': [
    'A table of the taxes, rate by rate, prints under the items.',
    'आइटम के नीचे हर रेट के टैक्स की टेबल छपती है।',
  ],
  'print.you_saved': [
    'Shows customers how much they saved on this bill.',
    'ग्राहक को दिखता है कि इस बिल पर कितनी बचत हुई।',
  ],
  'print.amount_grouping': ['Amounts print as 1,25,000 instead of 125000.', 'रकम 125000 की जगह 1,25,000 छपती है।'],
  'print.amount_words': [
    'The total in words, counted in lakhs and crores or in millions.',
    'कुल रकम शब्दों में, लाख-करोड़ में या मिलियन में।',
  ],
  'print.batch_no': [
    'The batch number prints with each item that has one.',
    'जिस आइटम का बैच हो, उसके साथ बैच नंबर छपता है।',
  ],
  'print.expiry': ['The expiry date of the batch prints with its item.', 'आइटम के साथ उसके बैच की एक्सपायरी छपती है।'],
  'print.mfg_date': [
    'The manufacturing date of the batch prints with its item.',
    'आइटम के साथ उसके बैच के बनने की तारीख छपती है।',
  ],
  'print.size': ['The size of the batch prints with its item.', 'आइटम के साथ उसके बैच का साइज़ छपता है।'],
  'print.model_no': ['The model number of the batch prints with its item.', 'आइटम के साथ उसके बैच का मॉडल नंबर छपता है।'],
  'print.serial_no': [
    'The serial numbers that were sold print with their item.',
    'आइटम के साथ बिके हुए सीरियल नंबर छपते हैं।',
  ],
  'print.description': ['The note that you write on a bill prints at its foot.', 'बिल पर लिखा आपका नोट नीचे छपता है।'],
  'print.terms': ['The terms and conditions of a bill print at its foot.', 'बिल के नियम और शर्तें नीचे छपते हैं।'],
  'print.received_by': ['Leaves room for whoever takes the goods to sign.', 'माल लेने वाले के साइन के लिए जगह छूटती है।'],
  'print.delivered_by': ['Leaves room for whoever brings the goods to sign.', 'माल पहुँचाने वाले के साइन के लिए जगह छूटती है।'],
  'print.signature': [
    'Your signature prints at the foot, or room is left for it.',
    'नीचे आपका साइन छपता है, या उसके लिए जगह छूटती है।',
  ],
  'print.signature_text': ['Prints under the signature.', 'साइन के नीचे छपता है।'],
  'print.payment_mode': [
    'The bill says how it was paid, such as cash, UPI or credit.',
    'बिल पर छपता है कि पेमेंट कैसे हुआ, जैसे नकद, UPI या उधार।',
  ],
  'print.acknowledgement': [
    'Adds a slip at the foot for the customer to sign and hand back.',
    'नीचे एक पर्ची जुड़ती है, जिसे ग्राहक साइन करके लौटाता है।',
  ],
};
