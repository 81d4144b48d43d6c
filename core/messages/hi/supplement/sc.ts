export default {
  sc_assistantFocus: 'असिस्टेंट से पूछें (बोलने के लिए दबाए रखें)',
  sc_trackDialogSave: 'बैच / सीरियल नंबर सेव करें',
  sc_trackDialogSearch: 'बैच खोजें',
};
