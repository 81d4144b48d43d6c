export default {
  partyError_credit_days_invalid: 'उधार के दिन 0 से 365 के बीच लिखें',
  partyError_credit_limit_negative: 'उधार की सीमा शून्य से कम नहीं हो सकती',
  partyError_email_invalid: 'पूरा ईमेल लिखें, जैसे ravi@example.in',
  partyError_gst_type_invalid: 'जीएसटी टाइप चुनें',
  partyError_gstin_invalid: 'यह GSTIN सही नहीं है। सभी 15 अक्षर मिलाकर देखें।',
  partyError_gstin_not_allowed: 'अनरजिस्टर्ड और विदेशी पार्टी का GSTIN नहीं होता। GSTIN मिटाएँ या जीएसटी टाइप बदलें।',
  partyError_gstin_required: 'रजिस्टर्ड पार्टी का GSTIN ज़रूरी है',
  partyError_gstin_state_mismatch: 'राज्य GSTIN के पहले दो अंकों से मेल खाना चाहिए',
  partyError_kind_invalid: 'ग्राहक, सप्लायर या दोनों में से चुनें',
  partyError_name_required: 'पार्टी का नाम लिखें',
  partyError_name_too_long: 'नाम बहुत लंबा है (ज़्यादा से ज़्यादा 100 अक्षर)',
  partyError_notes_too_long: 'नोट बहुत लंबा है (ज़्यादा से ज़्यादा 1000 अक्षर)',
  partyError_opening_negative:
    'रकम बिना माइनस (-) के लिखें। पार्टी ग्राहक और सप्लायर दोनों हो, तो “लेना है” या “देना है” चुन सकते हैं।',
  partyError_opening_side_invalid: '“लेना है” या “देना है” चुनें',
  partyError_opening_side_kind_mismatch:
    'ग्राहक का शुरुआती बैलेंस “लेना है” होता है और सप्लायर का “देना है”। दोनों चाहिए, तो पार्टी को “दोनों” बनाएँ।',
  partyError_phone_invalid: '7 से 15 अंकों का फ़ोन नंबर लिखें',
  partyError_pincode_invalid: 'पिन कोड में 6 अंक होने चाहिए',
  partyError_shipping_too_many: 'एक पार्टी के डिलीवरी के पते ज़्यादा से ज़्यादा 5 हो सकते हैं',
  partyError_state_invalid: 'सूची में से राज्य चुनें',
  partyError_state_not_allowed: 'विदेशी पार्टी का राज्य भारत में नहीं होता',
};
