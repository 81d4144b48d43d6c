import type { HelpTexts } from './helpTexts';

/** A receipt is made from the printed page, and cannot show what that leaves out. */
const withPage = (english: string, hindi: string) =>
  [
    `${english}\n\nIt must be on for the regular printer too.`,
    `${hindi}\n\nयह सामान्य प्रिंटर की सेटिंग में भी चालू होना चाहिए।`,
  ] as const;

export const receiptHelp: HelpTexts = {
  'thermal.theme': [
    'How the receipt is laid out when it prints as a page. Text Printing has one layout only.',
    'पेज की तरह छपने वाली रसीद का डिज़ाइन। टेक्स्ट प्रिंटिंग में एक ही डिज़ाइन होता है।',
  ],
  'thermal.printing_type': [
    'Text Printing is the fastest, but has only English letters. The other two print the receipt as a page, with Hindi and your logo.\n\nIn a browser every receipt prints as a page.',
    'टेक्स्ट प्रिंटिंग सबसे तेज़ है, पर उसमें सिर्फ़ अंग्रेज़ी अक्षर छपते हैं। बाकी दोनों में रसीद पेज की तरह, हिंदी और लोगो के साथ छपती है।\n\nब्राउज़र में हर रसीद पेज की तरह छपती है।',
  ],
  'thermal.text_size': [
    'The size of the letters when the receipt prints as a page.',
    'पेज की तरह छपने वाली रसीद के अक्षरों का साइज़।',
  ],
  'thermal.text_styling': [
    'In Text Printing, your name and the total print bold. Turn it off if strange signs print.',
    'टेक्स्ट प्रिंटिंग में आपका नाम और कुल रकम मोटे अक्षरों में छपते हैं। अजीब निशान छपें तो इसे बंद करें।',
  ],
  'thermal.extra_lines': [
    'Empty lines after the receipt, so that its end is not torn off.',
    'रसीद के बाद खाली लाइनें, ताकि फाड़ते समय आखिरी लाइन न कटे।',
  ],
  'thermal.copies': ['How many receipts the printer makes each time.', 'प्रिंटर हर बार कितनी रसीदें छापे।'],
  'thermal.show_logo': withPage(
    'Your logo prints on top when the receipt prints as a page.',
    'पेज की तरह छपने वाली रसीद पर सबसे ऊपर आपका लोगो छपता है।',
  ),
  'thermal.show_address': withPage('Your address prints under your name.', 'आपके नाम के नीचे आपका पता छपता है।'),
  'thermal.show_email': withPage('Your e-mail address prints under your name.', 'आपके नाम के नीचे आपका ईमेल छपता है।'),
  'thermal.show_phone': withPage('Your phone number prints under your name.', 'आपके नाम के नीचे आपका फ़ोन नंबर छपता है।'),
  'thermal.show_gstin': withPage(
    'Your GSTIN and state print under your name.',
    'आपके नाम के नीचे आपका GSTIN और राज्य छपते हैं।',
  ),
  'thermal.total_qty': withPage(
    'The quantities of all lines are added up above the total.',
    'कुल रकम के ऊपर सब लाइनों की कुल मात्रा छपती है।',
  ),
  'thermal.received': withPage('What was paid prints under the total.', 'मिली रकम कुल रकम के नीचे छपती है।'),
  'thermal.balance': withPage('What is still to pay prints under the total.', 'बाकी रकम कुल रकम के नीचे छपती है।'),
  'thermal.party_balance': [
    'What the party owes you in all prints on the receipt. Turn it on for the regular printer too.',
    'पार्टी का पूरा बैलेंस रसीद पर छपता है। इसे सामान्य प्रिंटर की सेटिंग में भी चालू करें।',
  ],
  'thermal.tax_details': withPage('The taxes print rate by rate.', 'हर रेट का टैक्स अलग छपता है।'),
  'thermal.you_saved': withPage(
    'Shows customers how much they saved on this bill.',
    'ग्राहक को दिखता है कि इस बिल पर कितनी बचत हुई।',
  ),
  'thermal.amount_words': withPage('The total prints in words too.', 'कुल रकम शब्दों में भी छपती है।'),
  'thermal.batch_no': [
    'The batch number prints under each item that has one.',
    'जिस आइटम का बैच हो, उसके नीचे बैच नंबर छपता है।',
  ],
  'thermal.expiry': ['The expiry date of the batch prints under its item.', 'आइटम के नीचे उसके बैच की एक्सपायरी छपती है।'],
  'thermal.mfg_date': [
    'The manufacturing date of the batch prints under its item.',
    'आइटम के नीचे उसके बैच के बनने की तारीख छपती है।',
  ],
  'thermal.size': ['The size of the batch prints under its item.', 'आइटम के नीचे उसके बैच का साइज़ छपता है।'],
  'thermal.model_no': ['The model number of the batch prints under its item.', 'आइटम के नीचे उसके बैच का मॉडल नंबर छपता है।'],
  'thermal.serial_no': [
    'The serial numbers that were sold print under their item.',
    'आइटम के नीचे बिके हुए सीरियल नंबर छपते हैं।',
  ],
  'thermal.description': withPage(
    'The note that you write on a bill prints on its receipt.',
    'बिल पर लिखा आपका नोट रसीद पर छपता है।',
  ),
  'thermal.terms': withPage('The terms and conditions of a bill print at the end.', 'बिल के नियम और शर्तें आखिर में छपते हैं।'),
  'thermal.payment_mode': [
    'The receipt says how the bill was paid. Turn it on for the regular printer too.',
    'रसीद पर छपता है कि पेमेंट कैसे हुआ। इसे सामान्य प्रिंटर की सेटिंग में भी चालू करें।',
  ],
  'thermal.upi_qr': [
    'A QR code prints that customers scan to pay.\n\nIt needs a bank account with a UPI ID that is set to print its QR code.',
    'QR कोड छपता है, जिसे स्कैन करके ग्राहक पेमेंट करते हैं।\n\nइसके लिए UPI ID वाला ऐसा बैंक खाता चाहिए जिसका QR कोड छापना चालू हो।',
  ],
};
