export default {
  prefixHint_code: 'टाइप का छोटा नाम, जैसे इनवॉइस के लिए INV',
  prefixHint_fy: 'इस फ़ाइनेंशियल ईयर के लिए। अगले साल प्रीफ़िक्स बदल दें।',
  prefixHint_initials: 'आपकी फ़र्म के नाम के पहले अक्षर',
  prefixHint_mostUsed: 'यह प्रीफ़िक्स आप पहले से लगाते हैं',
};
