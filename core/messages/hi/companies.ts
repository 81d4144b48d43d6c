export default {
  companies_current: 'चुना हुआ',
  companies_empty: 'अभी कोई बिज़नेस नहीं है',
  companies_emptyBody: 'बिल बनाना शुरू करने के लिए अपना पहला बिज़नेस जोड़ें।',
  companies_removed: 'आपको {company} से हटा दिया गया है। अगर यह गलती से हुआ है, तो मालिक से कहें कि आपको फिर से जोड़ें।',
  companies_removedUnsent:
    'इस डिवाइस पर {count, plural, one {# एंट्री सिंक नहीं हुई है} other {# एंट्री सिंक नहीं हुई हैं}}। मालिक आपको फिर से जोड़ेंगे, तो {count, plural, one {यह सिंक हो जाएगी} other {ये सिंक हो जाएँगी}}।',
  companies_removedWhileTyping: 'आपको {company} से हटा दिया गया है। जो आपने लिखा है, उसे देख सकते हैं, पर सेव नहीं कर सकते।',
  companies_subtitle: 'इस डिवाइस पर जिस बिज़नेस का काम करना है, उसे चुनें।',
  companies_title: 'बिज़नेस चुनें',
};
