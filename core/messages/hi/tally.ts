export default {
  tally_downloaded:
    'दो फ़ाइलें सेव हो गईं। TallyPrime में पहले Import → Masters (फ़ाइल 1) करें, फिर Import → Transactions (फ़ाइल 2)।',
  tally_exception: 'Tally यह बिल नहीं ले पाया। वजह TallyPrime के फ़ोल्डर की tally.imp फ़ाइल में है। Tally का जवाब: {reply}',
  tally_failed: 'Tally को नहीं भेज पाए। {error}',
  tally_notSetUp: 'पहले सेटिंग → Tally में “Tally का एड्रेस” लिखें।',
  tally_off: 'पहले सेटिंग → Tally में “Tally इस्तेमाल करें” चालू करें।',
  tally_rejected: 'Tally ने यह बिल नहीं लिया: {error}',
  tally_sent: 'Tally को भेज दिया। वाउचर Tally की Day Book में है।',
  tally_test: 'कनेक्शन जाँचें',
  tally_testCompanyMissing:
    'कनेक्शन ठीक है, पर Tally में कंपनी “{company}” नहीं खुली है। वहाँ खुली कंपनी: {open}। नाम ठीक करें, या “Tally में कंपनी” खाली छोड़ दें।',
  tally_testCompanyOk: 'कनेक्शन ठीक है। Tally में कंपनी “{company}” खुली है।',
  tally_testHelp: 'इससे पता चलेगा कि TallyPrime से कनेक्शन है या नहीं।',
  tally_testOk: 'कनेक्शन ठीक है। Tally का जवाब: {reply}',
  tally_testOkCompanies: 'कनेक्शन ठीक है। Tally में खुली कंपनी: {open}',
  tally_testUnreachable:
    '{url} पर Tally नहीं मिला। देखें कि TallyPrime खुला हो, उसका पोर्ट चालू हो और फ़ायरवॉल उसे न रोके। ({error})',
  tally_unreachable: '{url} पर Tally नहीं मिला। देखें कि TallyPrime में कंपनी खुली हो और उसका पोर्ट चालू हो।',
  tally_updated: 'Tally में बदल दिया गया।',
};
