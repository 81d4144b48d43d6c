export default {
  paymentTerms_days: '{days, plural, =0 {तुरंत पेमेंट} other {# दिन}}',
  paymentTerms_daysLabel: 'उधार के दिन',
  paymentTerms_dueDatesOff: 'सेटिंग → “बिक्री का बिल” में ड्यू डेट बंद है।',
  paymentTerms_edit: 'पेमेंट की शर्त बदलें',
  paymentTerms_empty: 'अभी पेमेंट की कोई शर्त (जैसे 30 दिन) नहीं है',
  paymentTerms_err_days: 'दिन 0 से 3650 के बीच की पूरी संख्या में लिखें',
  paymentTerms_name: 'नाम',
  paymentTerms_namePlaceholder: 'Net 30',
  paymentTerms_new: 'पेमेंट की नई शर्त',
  paymentTerms_reset: 'सब हटाकर स्टैंडर्ड शर्तें लगाएँ',
};
