import type { HelpTexts } from './helpTexts';

export const companyHelp: HelpTexts = {
  'general.multi_firm': [
    'Bill from more than one firm, each with its own GSTIN, logo and bill numbers.\n\nAll firms share the same items, parties and stock. Bills of a firm without a GSTIN have no GST.',
    'एक से ज़्यादा फ़र्म से बिल बनाएँ। हर फ़र्म का GSTIN, लोगो और बिल नंबर अलग रहता है।\n\nआइटम, पार्टी और स्टॉक सभी फ़र्मों के एक ही रहते हैं। जिस फ़र्म का GSTIN नहीं है, उसके बिल पर जीएसटी नहीं लगता।',
  ],
  'numbering.offline_hours': [
    'How long a device can make bills without internet after its last sync.',
    'आखिरी सिंक के बाद डिवाइस कितने घंटे तक बिना इंटरनेट बिल बना सकता है।',
  ],
  'numbering.lost_device_skip': [
    'How many bill numbers to skip when you remove a lost device that may have made bills.',
    'खोए डिवाइस पर बिल बने हो सकते हों, तो उसे हटाते समय कितने बिल नंबर छोड़े जाएँ।',
  ],
  'txn.estimate': [
    'Give customers a price before the sale, and turn the estimate into a bill later.',
    'बिक्री से पहले ग्राहक को एस्टीमेट दें, और बाद में उसी से बिल बनाएँ।',
  ],
  'txn.proforma': [
    'Send a customer the bill details before the sale. Stock and balances do not change.',
    'बिक्री से पहले ग्राहक को बिल की जानकारी भेजें। इससे स्टॉक और बैलेंस नहीं बदलते।',
  ],
  'txn.orders': [
    'Enter orders from customers and to suppliers, and turn them into bills later.',
    'ग्राहकों से मिले और सप्लायर को दिए ऑर्डर लिखें, और बाद में उनका बिल बनाएँ।',
  ],
  'txn.challan': [
    'Send goods with a delivery challan first, and make the bill later.',
    'माल पहले डिलीवरी चालान के साथ भेजें, बिल बाद में बनाएँ।',
  ],
  'txn.challan_goods_return': [
    'When you turn a challan into a bill, the app first asks which goods were returned.',
    'चालान का बिल बनाते समय ऐप पहले पूछता है कि कौन सा माल वापस आया।',
  ],
  'txn.challan_print_amount': [
    'Print prices and totals on delivery challans, not only quantities.',
    'डिलीवरी चालान पर मात्रा के साथ दाम और कुल रकम भी छापें।',
  ],
  'godown.enabled': [
    'Keep stock in more than one godown, transfer stock between them, and choose the godown on each bill.',
    'एक से ज़्यादा गोदाम में स्टॉक रखें, उनके बीच माल ट्रांसफ़र करें, और हर बिल में गोदाम चुनें।',
  ],
  'godown.block_negative_transfer': [
    'You cannot transfer more stock than the godown has.',
    'गोदाम में जितना स्टॉक है, उससे ज़्यादा ट्रांसफ़र नहीं कर सकते।',
  ],
  'tally.enabled': [
    'Connect to TallyPrime and test the connection here. The app cannot send bills to Tally yet.',
    'TallyPrime से जोड़ें और यहीं कनेक्शन जाँचें। ऐप से Tally में बिल अभी नहीं भेज सकते।',
  ],
  'tally.url': [
    'The address of TallyPrime, like http://localhost:9000.\n\nTallyPrime must be open and set to act as a server. If it is not on the same computer as the Kelvara server, its address must first be allowed on that server.',
    'TallyPrime का पता, जैसे http://localhost:9000।\n\nTallyPrime खुला हो और सर्वर की तरह चलने के लिए सेट हो। TallyPrime और Kelvara का सर्वर अलग-अलग कंप्यूटर पर हों, तो पहले Kelvara के सर्वर पर इस पते की इजाज़त देनी होगी।',
  ],
  'tally.company': [
    "Your company's name in Tally. Leave this empty to use the company that is open in Tally.",
    'Tally में आपकी कंपनी का नाम। खाली छोड़ने पर Tally में खुली कंपनी ली जाती है।',
  ],
  'tally.sales_ledger': [
    'The Tally ledger for your sales. Not used yet.',
    'बिक्री के लिए Tally का लेजर। अभी इसका इस्तेमाल नहीं होता।',
  ],
  'tally.voucher_type': [
    'The Tally voucher type for your sale bills. Not used yet.',
    'बिक्री के बिल के लिए Tally के वाउचर का टाइप। अभी इसका इस्तेमाल नहीं होता।',
  ],
  'tally.with_items': [
    'Send bills to Tally with items and quantities, not only amounts. Not used yet.',
    'Tally में बिल की रकम के साथ आइटम और मात्रा भी भेजें। अभी इसका इस्तेमाल नहीं होता।',
  ],
  'tax.gst_enabled': [
    'Charge GST on your bills. When off, new bills have no tax.',
    'बिल पर जीएसटी लगाएँ। बंद होने पर नए बिल बिना टैक्स के बनते हैं।',
  ],
  'tax.hsn_enabled': [
    'Add HSN or SAC codes to items, for bills and GST returns.',
    'आइटम का HSN या SAC कोड लिखें, जो बिल और जीएसटी रिटर्न में जाता है।',
  ],
  'tax.additional_cess': [
    "This does not change anything yet. Cess is charged by the item's tax rate.",
    'इससे अभी कुछ नहीं बदलता। सेस आइटम के टैक्स रेट के हिसाब से लगता है।',
  ],
  'tax.reverse_charge': [
    'Mark purchases where you pay the GST to the government, not to the supplier.',
    'जिस खरीद का जीएसटी आप सप्लायर को नहीं, सरकार को देते हैं, उस पर निशान लगाएँ।',
  ],
  'tax.place_of_supply': [
    'Choose the state of supply on each bill.\n\nBills within your state have CGST and SGST. Bills to other states have IGST.',
    'हर बिल में सप्लाई का राज्य चुनें।\n\nअपने राज्य के बिल पर CGST और SGST लगता है, दूसरे राज्य के बिल पर IGST।',
  ],
  'tax.composition_category': [
    'Your type of business under the composition scheme. This does not change anything yet.',
    'कंपोज़िशन स्कीम में आपका बिज़नेस किस टाइप का है। इससे अभी कुछ नहीं बदलता।',
  ],
  'tax.lock_before': [
    'Bills and payments dated before this day cannot be added, changed or cancelled.\n\nSet this date after you file a GST return. Leave it empty to lock nothing.\n\nOnly people who can lock periods can change opening balances and stock counts from before this day.',
    'इस तारीख से पहले के बिल और पेमेंट न जोड़ सकते हैं, न बदल सकते हैं, न रद्द कर सकते हैं।\n\nजीएसटी रिटर्न भरने के बाद यह तारीख चुनें। खाली छोड़ने पर कुछ लॉक नहीं होता।\n\nइस तारीख से पहले के शुरुआती बैलेंस और स्टॉक की गिनती वही बदल सकता है जिसे हिसाब लॉक करने की इजाज़त है।',
  ],
  'party.grouping': [
    'Put parties into groups, like Wholesale or Retail, to filter the list and see totals.',
    'पार्टियों को थोक या रिटेल जैसे ग्रुप में रखें, ताकि सूची फ़िल्टर कर सकें और हर ग्रुप की कुल रकम देख सकें।',
  ],
  'party.shipping_address': [
    'Add a separate shipping address to parties and bills.',
    'पार्टी और बिल में डिलीवरी का पता अलग से लिखें।',
  ],
  'party.print_shipping_address': ['Print the shipping address on bills.', 'बिल पर डिलीवरी का पता छापें।'],
  'party.status': [
    'Mark parties as inactive to hide them while billing. Their history and balance are kept.',
    'जिन पार्टियों से अब काम नहीं है, उन्हें इनएक्टिव करें। वे बिल बनाते समय नहीं दिखतीं, पर उनकी हिस्ट्री और बैलेंस बने रहते हैं।',
  ],
  'party.credit_limit': [
    'Set how much a party can owe you. The app warns you when a bill goes above this limit.',
    'तय करें कि किसी पार्टी पर कितना उधार रह सकता है। बिल से उधार इस सीमा से ऊपर जाए, तो ऐप बताता है।',
  ],
};
