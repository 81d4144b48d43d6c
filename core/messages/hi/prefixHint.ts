export default {
  prefixHint_code: 'टाइप का छोटा नाम, जैसे इनवॉइस के लिए INV',
  prefixHint_fy: 'नंबर में फ़ाइनेंशियल ईयर जोड़ता है',
  prefixHint_initials: 'आपकी फ़र्म के नाम के पहले अक्षर',
  prefixHint_mostUsed: 'यह प्रीफ़िक्स आप सबसे ज़्यादा लगाते हैं',
};
