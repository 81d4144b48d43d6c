export default {
  prefixHint_code: 'नाम का छोटा रूप',
  prefixHint_fy: 'वित्तीय वर्ष के साथ',
  prefixHint_initials: 'आपकी फ़र्म के नाम के पहले अक्षर',
  prefixHint_mostUsed: 'जो आप सबसे ज़्यादा चुनते हैं',
};
