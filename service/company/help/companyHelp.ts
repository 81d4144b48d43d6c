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
    'A lost device may have made bills that never synced. When you remove the device, the app can skip this many bill numbers, so that no number is used twice.',
    'खोए हुए डिवाइस पर ऐसे बिल हो सकते हैं जो सिंक नहीं हुए। डिवाइस हटाते समय बिल के इतने नंबर छोड़ सकते हैं, ताकि कोई नंबर दो बार न आए।',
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
    'The app cannot send bills to Tally yet. For now, you can only connect to TallyPrime and test the connection.',
    'ऐप से Tally में बिल अभी नहीं भेज सकते। सिर्फ़ TallyPrime से जोड़कर कनेक्शन जाँच सकते हैं।',
  ],
  'tally.url': [
    'The address of TallyPrime, like http://localhost:9000. Ask the person who set up Tally to enter it.\n\nFor that person: TallyPrime must be open and set to act as a server. If the Kelvara server is on another computer, it must first allow this address.',
    'TallyPrime का एड्रेस, जैसे http://localhost:9000। यह Tally लगाने वाले से भरवाएँ।\n\nTally लगाने वाले के लिए: TallyPrime खुला हो और उसकी सेटिंग में सर्वर चालू हो। Kelvara का सर्वर किसी और कंप्यूटर पर हो, तो पहले उस सर्वर पर इस एड्रेस की इजाज़त दें।',
  ],
  'tally.company': [
    "Your company's name in Tally. Leave this empty to use the company that is open in Tally.",
    'Tally में आपकी कंपनी का नाम। खाली छोड़ने पर Tally में खुली कंपनी ली जाती है।',
  ],
  'tally.sales_ledger': [
    'The Tally ledger for your sales. Not needed yet, since the app cannot send bills to Tally.',
    'बिक्री के लिए Tally का लेजर। अभी इसकी ज़रूरत नहीं है, क्योंकि ऐप Tally में बिल नहीं भेजता।',
  ],
  'tally.voucher_type': [
    'The Tally voucher type for your sale bills. Not needed yet, since the app cannot send bills to Tally.',
    'बिक्री के बिल के लिए Tally का वाउचर टाइप। अभी इसकी ज़रूरत नहीं है, क्योंकि ऐप Tally में बिल नहीं भेजता।',
  ],
  'tally.with_items': [
    'This setting does not work yet, since the app cannot send bills to Tally.',
    'यह सेटिंग अभी काम नहीं करती, क्योंकि ऐप Tally में बिल नहीं भेजता।',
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
    'This setting does not work yet. Cess comes from the tax rate that you choose for each item.',
    'यह सेटिंग अभी काम नहीं करती। सेस लगाना हो, तो आइटम में वह टैक्स रेट चुनें जिसमें सेस जुड़ा है।',
  ],
  'tax.reverse_charge': [
    'Mark purchases where you pay the GST to the government, not to the supplier.',
    'जिस खरीद का जीएसटी आप सप्लायर को नहीं, सरकार को देते हैं, उसमें “रिवर्स चार्ज” चालू कर सकते हैं।',
  ],
  'tax.place_of_supply': [
    'Choose the state of supply on each bill.\n\nBills within your state have CGST and SGST. Bills to other states have IGST.',
    'हर बिल में सप्लाई का राज्य चुनें।\n\nअपने राज्य के बिल पर CGST और SGST लगता है, दूसरे राज्य के बिल पर IGST।',
  ],
  'tax.composition_category': [
    'Your type of business under the composition scheme. This does not change your bills or tax.',
    'कंपोज़िशन स्कीम में आपका बिज़नेस किस टाइप का है। इससे बिल या टैक्स में कुछ नहीं बदलता।',
  ],
  'tax.lock_before': [
    'Bills and payments dated before this day cannot be added, changed or cancelled.\n\nLock each month after you file its GST return. For example, after filing for June, choose 1 July. Leave this empty to lock nothing.\n\nOnly people with the “Lock periods” permission, like the owner, can still change opening balances and opening stock from before this day, or adjust stock on an earlier date.',
    'इस तारीख से पहले के बिल और पेमेंट न जोड़ सकते हैं, न बदल सकते हैं, न रद्द कर सकते हैं।\n\nजिस महीने का जीएसटी रिटर्न भर दिया, उसे लॉक करें। जैसे जून का रिटर्न भरने के बाद 1 जुलाई चुनें। खाली छोड़ने पर कुछ लॉक नहीं होता।\n\nजिन्हें “हिसाब लॉक करना” की इजाज़त है, जैसे मालिक, सिर्फ़ वही इस तारीख से पहले का शुरुआती बैलेंस और शुरुआती स्टॉक बदल सकते हैं, या पहले की किसी तारीख में स्टॉक घटा-बढ़ा सकते हैं।',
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
