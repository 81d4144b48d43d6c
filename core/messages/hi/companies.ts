export default {
  companies_current: 'चुना हुआ',
  companies_empty: 'अभी कोई बिज़नेस नहीं है',
  companies_emptyBody: 'बिल बनाना शुरू करने के लिए अपना पहला बिज़नेस जोड़ें।',
  companies_removed: 'आपको {company} से हटा दिया गया है। अगर आप अब भी वहाँ काम करते हैं, तो मालिक से कहें कि आपको फिर से जोड़ें।',
  companies_removedWhileTyping:
    'आपको {company} से हटा दिया गया है। जो आप लिख रहे थे उसे बंद करने तक पढ़ सकते हैं, पर सेव नहीं कर सकते।',
  companies_subtitle: 'इस डिवाइस पर किस बिज़नेस का काम करना है?',
  companies_title: 'बिज़नेस चुनें',
};
