import type { HelpTexts } from './helpTexts';

/**
 * Adds a note that the setting must also be on for the regular printer. If the address, for example, is switched off
 * there, receipts do not show it either.
 */
const withPage = (english: string, hindi: string) =>
  [
    `${english}\n\nThis must also be on in the Regular printer settings.`,
    `${hindi}\n\nयह “सामान्य प्रिंटर” की सेटिंग में भी चालू होना चाहिए।`,
  ] as const;

export const receiptHelp: HelpTexts = {
  'thermal.theme': [
    'The layout of your receipts. Text Printing always uses the same layout.',
    'आपकी रसीद का डिज़ाइन। टेक्स्ट प्रिंटिंग (सिर्फ़ अंग्रेज़ी अक्षर) में डिज़ाइन हमेशा एक ही रहता है।',
  ],
  'thermal.printing_type': [
    'Text Printing is the fastest, but prints only English letters and no logo. The other two can print Hindi and your logo.\n\nIn a browser, this setting has no effect: Hindi and your logo always print.',
    'टेक्स्ट प्रिंटिंग सबसे तेज़ है, पर उसमें सिर्फ़ अंग्रेज़ी अक्षर छपते हैं और लोगो नहीं छपता। बाकी दोनों में हिंदी और लोगो भी छपते हैं।\n\nब्राउज़र में इस सेटिंग से कुछ नहीं बदलता: हिंदी और लोगो हमेशा छपते हैं।',
  ],
  'thermal.text_size': [
    'The size of the letters on your receipts. Text Printing always uses the same size.',
    'रसीद के अक्षरों का साइज़। टेक्स्ट प्रिंटिंग में साइज़ नहीं बदलता।',
  ],
  'thermal.text_styling': [
    'In Text Printing, your business name and the total print in bold. Turn this off if strange characters print.',
    'टेक्स्ट प्रिंटिंग में आपके बिज़नेस का नाम और कुल रकम मोटे अक्षरों में छपते हैं। अजीब अक्षर छपें, तो इसे बंद करें।',
  ],
  'thermal.extra_lines': [
    'Empty lines at the end, so that the last printed line is not torn off.',
    'आखिर में खाली लाइनें, ताकि रसीद फाड़ते समय छपी हुई लाइन न कटे।',
  ],
  'thermal.copies': ['How many copies of each receipt to print.', 'हर रसीद की कितनी कॉपी छपें।'],
  'thermal.show_logo': withPage(
    'Prints your logo at the top, except in Text Printing.',
    'आपका लोगो सबसे ऊपर छपता है। टेक्स्ट प्रिंटिंग में लोगो नहीं छपता।',
  ),
  'thermal.show_address': withPage(
    'Prints your address under your business name.',
    'आपके बिज़नेस के नाम के नीचे पता छपता है।',
  ),
  'thermal.show_email': withPage('Prints your email under your business name.', 'आपके बिज़नेस के नाम के नीचे ईमेल छपता है।'),
  'thermal.show_phone': withPage(
    'Prints your phone number under your business name.',
    'आपके बिज़नेस के नाम के नीचे फ़ोन नंबर छपता है।',
  ),
  'thermal.show_gstin': withPage(
    'Prints your GSTIN and state under your business name.',
    'आपके बिज़नेस के नाम के नीचे GSTIN और राज्य छपते हैं।',
  ),
  'thermal.total_qty': withPage('Prints the total quantity above the total.', 'कुल रकम के ऊपर कुल मात्रा छपती है।'),
  'thermal.received': withPage('Prints the amount received under the total.', 'मिली रकम कुल रकम के नीचे छपती है।'),
  'thermal.balance': withPage('Prints the balance due under the total.', 'बाकी रकम कुल रकम के नीचे छपती है।'),
  'thermal.party_balance': [
    "Prints the party's total balance on the receipt. “Current balance of party” must also be on in the Regular printer settings.",
    'रसीद पर पार्टी का पूरा बैलेंस छपता है। इसके लिए “सामान्य प्रिंटर” की सेटिंग में भी “पार्टी का अभी का बैलेंस” चालू होना चाहिए।',
  ],
  'thermal.tax_details': withPage('Prints the taxes at each rate.', 'हर रेट का टैक्स अलग-अलग छपता है।'),
  'thermal.you_saved': withPage(
    'Shows customers how much they saved on this bill.',
    'ग्राहक को दिखता है कि इस बिल पर कितनी बचत हुई।',
  ),
  'thermal.amount_words': withPage('Prints the total in words too.', 'कुल रकम शब्दों में भी छपती है।'),
  'thermal.batch_no': ["Prints each item's batch number.", 'हर आइटम के नीचे उसका बैच नंबर छपता है।'],
  'thermal.expiry': ["Prints each item's expiry date.", 'हर आइटम के नीचे उसकी एक्सपायरी छपती है।'],
  'thermal.mfg_date': ["Prints each item's manufacturing date.", 'हर आइटम के नीचे माल बनने की तारीख (Mfg) छपती है।'],
  'thermal.size': ["Prints each item's size, like XL or 42.", 'हर आइटम के नीचे उसका साइज़ छपता है, जैसे XL या 42।'],
  'thermal.model_no': ["Prints each item's model number.", 'हर आइटम के नीचे उसका मॉडल नंबर छपता है।'],
  'thermal.serial_no': ['Prints the serial numbers of the items on the bill.', 'हर आइटम के नीचे उसके सीरियल नंबर छपते हैं।'],
  'thermal.description': withPage('Prints the notes of the bill on the receipt.', 'बिल में लिखा नोट रसीद पर भी छपता है।'),
  'thermal.terms': withPage(
    'Prints the terms and conditions of the bill at the end.',
    'बिल के नियम और शर्तें आखिर में छपती हैं।',
  ),
  'thermal.payment_mode': [
    'Prints how the bill was paid. “Payment mode” must also be on in the Regular printer settings.',
    'रसीद पर छपता है कि पेमेंट कैसे हुआ। इसके लिए “सामान्य प्रिंटर” की सेटिंग में भी “पेमेंट का तरीका” चालू होना चाहिए।',
  ],
  'thermal.upi_qr': [
    'Prints a QR code that customers can scan to pay.\n\nFirst open your account in Cash & Bank → Bank Accounts. Tap “View/Edit” and turn on “Print offline UPI QR on Invoices”.',
    'QR कोड छपता है, जिसे स्कैन करके ग्राहक पेमेंट कर सकते हैं।\n\nपहले “कैश और बैंक → बैंक खाते” में अपने खाते पर दबाएँ। फिर “देखें / बदलें” दबाएँ और “बिल पर UPI QR छापें” चालू करें।',
  ],
};
