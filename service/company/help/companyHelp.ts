import type { HelpTexts } from './helpTexts';

export const companyHelp: HelpTexts = {
  'general.multi_firm': [
    'Bill from more than one firm, each with its own GSTIN, logo and bill numbers.\n\nAll firms share your items, parties and stock. A firm without a GSTIN makes its bills without GST.',
    'एक से ज़्यादा फ़र्म से बिल बनाएँ। हर फ़र्म का GSTIN, लोगो और बिल नंबर अलग रहता है।\n\nआइटम, पार्टियाँ और स्टॉक सब फ़र्मों के एक ही रहते हैं। जिस फ़र्म का GSTIN नहीं है, उसके बिल बिना जीएसटी के बनते हैं।',
  ],
  'numbering.offline_hours': [
    'How long after its last sync a device may go on making bills without internet.',
    'आखिरी सिंक के बाद कोई डिवाइस कितने घंटे तक बिना इंटरनेट बिल बना सकता है।',
  ],
  'numbering.lost_device_skip': [
    'How many bill numbers are left out when you remove a lost device that may have made bills.',
    'खोया डिवाइस हटाते समय कितने बिल नंबर छोड़े जाएँ, अगर उस पर बिल बने हो सकते हैं।',
  ],
  'txn.estimate': [
    'Give customers a price before the sale, and turn it into a bill later.',
    'बिक्री से पहले ग्राहक को दाम बताएँ, और बाद में उसी को बिल में बदलें।',
  ],
  'txn.proforma': [
    'Send a bill in advance that changes neither stock nor balances.',
    'पहले से ऐसा बिल भेजें जिससे न स्टॉक बदलता है, न बैलेंस।',
  ],
  'txn.orders': [
    'Note what customers order from you and what you order from suppliers, and bill it later.',
    'ग्राहकों से मिले और सप्लायर को दिए ऑर्डर लिखें, और बाद में उनका बिल बनाएँ।',
  ],
  'txn.challan': [
    'Send goods with a challan first, and make the bill later.',
    'माल पहले चालान के साथ भेजें, बिल बाद में बनाएँ।',
  ],
  'txn.challan_goods_return': [
    'Note goods that come back from a challan before it is billed.',
    'बिल बनने से पहले चालान का जो माल लौट आए, उसे लिखें।',
  ],
  'txn.challan_print_amount': [
    'A printed challan shows prices and totals, not only quantities.',
    'छपे चालान पर मात्रा के साथ दाम और कुल रकम भी आती है।',
  ],
  'godown.enabled': [
    'Keep stock in several godowns, move it between them, and choose the godown on each bill.',
    'कई गोदामों में स्टॉक रखें, उनके बीच ट्रांसफ़र करें, और हर बिल पर गोदाम चुनें।',
  ],
  'godown.block_negative_transfer': [
    'A transfer of more than the godown holds is refused.',
    'गोदाम में जितना स्टॉक है, उससे ज़्यादा का ट्रांसफ़र सेव नहीं होता।',
  ],
  'tally.enabled': [
    'Sets up the link to TallyPrime, which you can test here. The app does not send bills there yet.',
    'TallyPrime से कनेक्शन बनाता है, जिसे आप यहीं जाँच सकते हैं। ऐप अभी वहाँ बिल नहीं भेजता।',
  ],
  'tally.url': [
    "Where TallyPrime answers, like http://localhost:9000.\n\nTallyPrime must be open there, and set to act as a server. If it runs on another computer than Kelvara's service, that service must be told its name first.",
    'TallyPrime का पता, जैसे http://localhost:9000।\n\nवहाँ TallyPrime खुला हो और सर्वर की तरह चलने के लिए सेट हो। अगर वह Kelvara की सर्विस से अलग कंप्यूटर पर है, तो पहले सर्विस को उसका नाम बताना होगा।',
  ],
  'tally.company': [
    'The name of your company in Tally. Leave it empty for the one that is open there.',
    'Tally में आपकी कंपनी का नाम। खाली छोड़ने पर वहाँ खुली कंपनी ली जाती है।',
  ],
  'tally.sales_ledger': [
    'The ledger in Tally that your sales are entered under.',
    'Tally का वह लेजर जिसमें आपकी बिक्री चढ़ती है।',
  ],
  'tally.voucher_type': [
    'The type of voucher that each bill becomes in Tally.',
    'हर बिल Tally में इस टाइप का वाउचर बनता है।',
  ],
  'tally.with_items': [
    'Bills reach Tally with their items and quantities. When off, only the amounts are sent.',
    'बिल Tally में आइटम और मात्रा के साथ जाते हैं। बंद होने पर सिर्फ़ रकम जाती है।',
  ],
  'tax.gst_enabled': [
    'Bills and items have GST. When off, new bills are made without tax.',
    'बिल और आइटम पर जीएसटी लगता है। बंद होने पर नए बिल बिना टैक्स बनते हैं।',
  ],
  'tax.hsn_enabled': [
    'Give each item its HSN or SAC code, for bills and GST returns.',
    'हर आइटम का HSN या SAC कोड लिखें, जो बिल और जीएसटी रिटर्न में जाता है।',
  ],
  'tax.additional_cess': [
    "An item's cess comes with its tax rate, even when this is off. This switch changes nothing yet.",
    'आइटम का सेस उसके टैक्स रेट के साथ लगता है, यह बंद हो तब भी। इससे अभी कुछ नहीं बदलता।',
  ],
  'tax.reverse_charge': [
    'Mark a purchase on which you pay the GST to the government, not to the supplier.',
    'ऐसी खरीद पर निशान लगाएँ जिसका जीएसटी आप सप्लायर को नहीं, सरकार को देते हैं।',
  ],
  'tax.place_of_supply': [
    'Choose on each bill the state that the goods go to.\n\nWithin your own state the bill carries CGST and SGST, in any other IGST.',
    'हर बिल पर चुनें कि माल किस राज्य में जा रहा है।\n\nआपके अपने राज्य में CGST और SGST लगता है, दूसरे राज्य में IGST।',
  ],
  'tax.composition_category': [
    'The kind of business that you are registered as. This changes nothing yet.',
    'आपका बिज़नेस किस तरह का रजिस्टर्ड है। इससे अभी कुछ नहीं बदलता।',
  ],
  'tax.lock_before': [
    'Bills and payments dated before this day can no longer be added, changed or cancelled. Opening balances and counts of stock from before it are changed only by whoever may set this day.\n\nSet it once a GST return is filed. Leave it empty to lock nothing.',
    'इस दिन से पहले की तारीख के बिल और पेमेंट न जुड़ सकते हैं, न बदल सकते हैं, न रद्द हो सकते हैं। उससे पहले के शुरुआती बैलेंस और स्टॉक की गिनती वही बदल सकता है जो यह दिन सेट कर सकता है।\n\nजीएसटी रिटर्न भरने के बाद इसे सेट करें। खाली छोड़ने पर कुछ लॉक नहीं होता।',
  ],
  'party.grouping': [
    'Put parties into groups, such as Wholesale or Retail, to filter the list and see totals.',
    'पार्टियों को थोक या रिटेल जैसे ग्रुप में रखें, ताकि सूची फ़िल्टर कर सकें और कुल रकम देख सकें।',
  ],
  'party.shipping_address': [
    'Parties and bills can have a delivery address beside the billing address.',
    'पार्टी और बिल में बिल के पते के साथ डिलीवरी का पता भी लिख सकते हैं।',
  ],
  'party.print_shipping_address': ['The delivery address prints on the bill.', 'डिलीवरी का पता बिल पर छपता है।'],
  'party.status': [
    'An inactive party is no longer offered on bills, but keeps its history and balance.',
    'इनएक्टिव पार्टी बिल बनाते समय नहीं दिखती, पर उसकी हिस्ट्री और बैलेंस बने रहते हैं।',
  ],
  'party.credit_limit': [
    'The most that a party may owe you. Billing warns before a bill goes past it.',
    'किसी पार्टी पर ज़्यादा से ज़्यादा कितना उधार रह सकता है। बिल इससे ऊपर जाए तो ऐप बताता है।',
  ],
};
