export default {
  docTerms_appliesTo: 'कहाँ इस्तेमाल करें',
  docTerms_appliesToHelp: 'कुछ न चुनें, तो हर जगह मिलेंगी।',
  docTerms_body: 'नियम और शर्तें',
  docTerms_deleted: '{title} को हटा दिया गया',
  docTerms_edit: 'शर्तें बदलें',
  docTerms_emptyBody: 'अपनी शर्तें एक बार लिख लें, जैसे वापसी की, फिर हर बिल में काम आएँगी।',
  docTerms_emptyTitle: 'अभी कोई शर्त नहीं है',
  docTerms_new: 'नई शर्तें',
  docTerms_title: 'नाम',
};
