export default {
  prefix_err_chars: 'सिर्फ़ अंग्रेज़ी के अक्षर, अंक, / और -',
  prefix_err_long: 'ज़्यादा से ज़्यादा 8 अक्षर',
  prefix_err_required: 'प्रीफ़िक्स लिखें',
};
