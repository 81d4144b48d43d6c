export default {
  prefixHint_code: 'डॉक्यूमेंट के नाम का छोटा रूप',
  prefixHint_fy: 'वित्तीय वर्ष के साथ',
  prefixHint_initials: 'आपकी फ़र्म के नाम के पहले अक्षर',
  prefixHint_mostUsed: 'यह प्रीफ़िक्स आप सबसे ज़्यादा लगाते हैं',
};
