export default {
  reports_favourite: 'पसंदीदा में जोड़ें',
  reports_favourites: 'पसंदीदा',
  reports_noMatches: 'कोई रिपोर्ट नहीं मिली',
  reports_none: 'यहाँ आपके लिए कोई रिपोर्ट नहीं है',
  reports_noneBody: 'आपको ये रिपोर्ट देखने की इजाज़त नहीं है। ज़रूरत हो, तो मालिक से कहें।',
  reports_ownOnly: 'सिर्फ़ आपके बिल',
  reports_search: 'रिपोर्ट खोजें…',
  reports_unfavourite: 'पसंदीदा से हटाएँ',
};
