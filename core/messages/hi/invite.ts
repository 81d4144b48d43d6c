export default {
  invite_accept: 'कंपनी में शामिल हों',
  invite_body: 'आपको {company} में बुलाया गया है। आपका रोल: {role}।',
  invite_checking: 'आपका इनवाइट जाँच रहे हैं…',
  invite_expired: 'इस इनवाइट का समय निकल गया है या इसे रद्द कर दिया गया है। नया इनवाइट माँगें।',
  invite_forEmail: 'यह इनवाइट {email} के लिए है।',
  invite_notFound: 'इनवाइट का यह लिंक सही नहीं है।',
  invite_openApp: 'Kelvara खोलें',
  invite_signIn: 'साइन इन करके शामिल हों',
  invite_signUp: 'अकाउंट बनाएँ',
  invite_title: '{company} में शामिल हों',
  invite_wrongEmail: 'अभी आप {email} से साइन इन हैं। शामिल होने के लिए साइन आउट करें, फिर {invited} से साइन इन करें।',
};
