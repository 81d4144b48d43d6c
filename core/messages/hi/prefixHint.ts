export default {
  prefixHint_code: 'छोटा कोड, जैसे इनवॉइस के लिए INV',
  prefixHint_fy: 'इसमें फ़ाइनेंशियल ईयर है, इसलिए प्रीफ़िक्स हर साल बदलना होगा।',
  prefixHint_initials: 'आपकी फ़र्म के नाम के शुरुआती अक्षर',
  prefixHint_mostUsed: 'यह प्रीफ़िक्स आप पहले से इस्तेमाल करते हैं',
};
