export default {
  end_addedBack: '{date} को बढ़ाए गए {amount} {accounts} से निकल जाएँगे।',
  end_andMore: '{names} और {more} दूसरे',
  end_notGotBack:
    'अगर यह पैसा दिया था और वापस नहीं मिला, तो इसे {kind, select, credit_note {नई वापसी} expense {नए खर्च} other {नए बिल}} में लिखें, या फिर {how, select, party {उसी तारीख का नया पेमेंट-आउट लिखें} cash {“कैश और बैंक” में “कैश घटाएँ-बढ़ाएँ” से घटा दें} bank {“कैश और बैंक” में “बैंक बैलेंस घटाएँ-बढ़ाएँ” से घटा दें} other {“कैश और बैंक” में “कैश घटाएँ-बढ़ाएँ” और “बैंक बैलेंस घटाएँ-बढ़ाएँ” से घटा दें}}।',
  end_notReturned:
    'अगर यह पैसा आप रख रहे हैं, तो इसे {kind, select, debit_note {नई वापसी} other {नए बिल}} में लिखें, या फिर {how, select, party {उसी तारीख का नया पेमेंट-इन लिखें} cash {“कैश और बैंक” में “कैश घटाएँ-बढ़ाएँ” से जोड़ दें} bank {“कैश और बैंक” में “बैंक बैलेंस घटाएँ-बढ़ाएँ” से जोड़ दें} other {“कैश और बैंक” में “कैश घटाएँ-बढ़ाएँ” और “बैंक बैलेंस घटाएँ-बढ़ाएँ” से जोड़ दें}}।',
  end_openingBalance: 'इस खाते का शुरुआती बैलेंस {amount} ({date}) हिसाब से निकल जाएगा।',
  end_ownDiscount: 'इस पेमेंट की {amount} की छूट भी हट जाएगी।',
  end_paidBack:
    '{date} को दिए गए {amount} {accounts} में वापस जुड़ जाएँगे{party, select, yes { और पार्टी के खाते से निकल जाएँगे} other {}}।',
  end_pointsBelowZero: 'इसके बाद पार्टी के पास {points} पॉइंट होंगे।',
  end_pointsGivenBack: 'पार्टी को {points} लॉयल्टी पॉइंट वापस मिल जाएँगे।',
  end_pointsTaken: 'पार्टी के {points} लॉयल्टी पॉइंट कम हो जाएँगे।',
  end_receivedBack: '{date} को मिले {amount} {accounts}{party, select, yes { और पार्टी के खाते} other {}} से निकल जाएँगे।',
  end_reducedBack: '{date} को घटाए गए {amount} {accounts} में वापस जुड़ जाएँगे।',
  end_staysClosed:
    '{documents}: {count, plural, one {यह बंद ही रहेगा} other {ये बंद ही रहेंगे}}। दोबारा बिल बनाना हो, तो पहले {count, plural, one {इसकी} other {इनकी}} कॉपी बनाएँ।',
  end_staysClosedOff:
    '{documents}: {count, plural, one {यह बंद ही रहेगा} other {ये बंद ही रहेंगे}}। इस माल का दोबारा बिल बनाना हो, तो नया बिल बनाएँ।',
  end_transferBack: '{date} को ट्रांसफ़र किए गए {amount} {from} से वापस {to} में चले जाएँगे।',
} as const;
