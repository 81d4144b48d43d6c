export default {
  companies_current: 'चुना हुआ',
  companies_empty: 'अभी कोई बिज़नेस नहीं है',
  companies_emptyBody: 'बिल बनाना शुरू करने के लिए अपना पहला बिज़नेस जोड़ें।',
  companies_subtitle: 'इस डिवाइस पर किस बिज़नेस का काम करना है?',
  companies_title: 'बिज़नेस चुनें',
};
