export default {
  docTerms_appliesTo: 'किसमें इस्तेमाल करें',
  docTerms_appliesToHelp: 'कुछ न चुनें, तो सब में इस्तेमाल होंगी।',
  docTerms_body: 'नियम और शर्तें',
  docTerms_deleted: '{title} हटाया गया',
  docTerms_edit: 'शर्तें बदलें',
  docTerms_emptyBody: 'अपनी शर्तें एक बार लिख लें, जैसे वापसी की, फिर हर बिल में काम आएँगी।',
  docTerms_emptyTitle: 'अभी कोई शर्तें नहीं हैं',
  docTerms_new: 'नई शर्तें',
  docTerms_title: 'नाम',
};
