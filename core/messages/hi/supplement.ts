import account from './supplement/account';
import activity from './supplement/activity';
import activityField from './supplement/activityField';
import ai from './supplement/ai';
import aiSettings from './supplement/aiSettings';
import assistant from './supplement/assistant';
import barcode from './supplement/barcode';
import bs from './supplement/bs';
import dev from './supplement/dev';
import dp from './supplement/dp';
import gstr3b from './supplement/gstr3b';
import gstr9 from './supplement/gstr9';
import hsn from './supplement/hsn';
import importTexts from './supplement/import';
import items from './supplement/items';
import itx from './supplement/itx';
import nav from './supplement/nav';
import num from './supplement/num';
import perm from './supplement/perm';
import prefix from './supplement/prefix';
import prefixHint from './supplement/prefixHint';
import prefixType from './supplement/prefixType';
import print from './supplement/print';
import record from './supplement/record';
import report from './supplement/report';
import sac from './supplement/sac';
import sc from './supplement/sc';
import scan from './supplement/scan';
import setting from './supplement/setting';
import settingOption from './supplement/settingOption';
import settings from './supplement/settings';
import settingsGroup from './supplement/settingsGroup';
import settingsGroupDesc from './supplement/settingsGroupDesc';
import taxes from './supplement/taxes';

// First what the base catalogue of an area lacks, in a file of its own; then, as in English, the texts that came later.
export default {
  ...sc,
  ...nav,
  ...dp,
  ...scan,
  ...hsn,
  ...items,
  ...bs,
  ...itx,
  ...num,
  ...prefix,
  ...prefixType,
  ...prefixHint,
  ...print,
  ...barcode,
  ...report,
  ...gstr3b,
  ...gstr9,
  ...sac,
  ...importTexts,
  ...setting,
  ...settings,
  ...settingOption,
  ...settingsGroup,
  ...settingsGroupDesc,
  ...perm,
  ...activity,
  ...account,
  ...activityField,
  ...dev,
  ...taxes,
  ...assistant,
  ...aiSettings,
  ...record,
  ...ai,
  act_branch_delete: '{user} ने ब्रांच हटाई: {label}',
  act_branch_restore: '{user} ने ब्रांच वापस जोड़ी: {label}',
  act_branch_update: '{user} ने ब्रांच बदली: {label}',
  bs_err_batchQty: 'मात्रा लिखें, या यह बैच हटाएँ',
  charges_err_gone: 'यह चार्ज दूसरे डिवाइस पर बदला या हटाया जा चुका है',
  askOwner: 'इस बिज़नेस के मालिक आपको इसकी इजाज़त दे सकते हैं।',
  assistant_topOfFirst: '{label} · पहली {count} एंट्री में से',
  barcode_dialogHint: 'प्रिंट की विंडो में स्केल 100% रखें। फ़ाइल के लिए "Save as PDF" चुनें।',
  barcode_tooMany: 'एक बार में ज़्यादा से ज़्यादा {count} लेबल प्रिंट करें।',
  clearSearch: 'खोज हटाएँ',
  dayShape: 'DD/MM/YYYY',
  editorTabs_close: '{name} बंद करें',
  editorTabs_dock: 'साइड में लगाएँ',
  editorTabs_fullscreen: 'पूरी स्क्रीन',
  editorTabs_label: 'खुले फ़ॉर्म',
  editorTabs_limit: 'एक बार में {limit} फ़ॉर्म खुले रह सकते हैं। पहले एक बंद करें।',
  editorTabs_minimize: 'छोटा करें',
  editorTabs_needsAttention: 'ध्यान दें',
  editorTabs_new: 'नया फ़ॉर्म',
  editorTabs_newParty: 'नई पार्टी {n}',
  editorTabs_newProduct: 'नया प्रोडक्ट {n}',
  editorTabs_newService: 'नई सर्विस {n}',
  editorTabs_resize:
    'साइज़ बदलने के लिए खींचें या बाएँ-दाएँ तीर वाले बटन दबाएँ। ज़्यादा बदलना हो, तो Shift दबाए रखें। पहले जैसा करने के लिए डबल-क्लिक करें या Home दबाएँ।',
  editorTabs_restore: 'वापस खोलें',
  editorTabs_unsaved: 'अभी सेव नहीं हुआ',
  editorTabs_view: 'दिखाने का तरीका',
  cf_requiredHelpBill: 'यह हर बिल पर स्टार के साथ दिखता है। बिल इसके बिना भी सेव हो सकता है।',
  charges_namePlaceholder: 'पैकिंग',
  firm_picturesLost: 'फ़र्म सेव हो गई, पर उसकी फ़ोटो नहीं। फ़र्म खोलकर फ़ोटो फिर से चुनें।',
  firm_type_distributor: 'डिस्ट्रीब्यूटर',
  firm_type_manufacturing: 'मैन्युफ़ैक्चरिंग',
  firm_type_others: 'अन्य',
  firm_type_retail: 'रिटेल',
  firm_type_service: 'सर्विस',
  firm_type_wholesale: 'थोक',
  firstSync_applying: 'हिसाब-किताब तैयार हो रहा है…',
  import_notHere: 'इस वर्शन में किसी दूसरे बिलिंग ऐप का बैकअप इंपोर्ट नहीं होता।',
  num_numberOwn: 'जब तक दूसरा डिवाइस फिर ऑनलाइन नहीं होता, नंबर ऐप खुद चुनता है।',
  loading: 'लोड हो रहा है…',
  overtaken_title: 'दूसरे डिवाइस पर बदला गया',
  overtaken_body:
    'आपके खोलने के बाद इसे दूसरे डिवाइस पर बदला गया। आपके बदलाव सेव नहीं हुए, पर अभी यहीं लिखे हैं। उन्हें सेव करने के लिए इसे फिर से खोलें और दोबारा लिखें।',
  overtaken_see: 'देखें कि अभी क्या सेव है',
  pageBroken: 'यह पेज रुक गया',
  pageBrokenBody: 'जो सेव किया था वह सुरक्षित है, और बाकी पेज पहले की तरह चलते हैं।',
  overtaken_afresh: 'फिर से खोलें',
  pageNotFound: 'ऐसा कोई पेज नहीं है',
  parties_emailPlaceholder: 'ravi@example.in',
  parties_gstinPlaceholder: '27ABCDE1234F1Z0',
  parties_phonePlaceholder: '98765 43210',
  paymentTerms_namePlaceholder: 'Net 30',
  pay_emptyBodyOutPhone: 'सप्लायर को उधार खरीद के पैसे दें, तो यहाँ लिखें। बिल चुकता हो जाएँगे और आपका देना घटेगा।',
  pay_moreBills: 'और बिल दिखाएँ ({count} बाकी)',
  platform_electron: 'डेस्कटॉप ऐप',
  print_latinOnly: '“टेक्स्ट प्रिंटिंग” में हिंदी नहीं छपती। “अपनी भाषा में” चुनें।',
  print_pdfInDialog: 'प्रिंट की विंडो में "Save as PDF" चुनें।',
  print_sharedText: 'मैसेज तैयार है। “PDF सेव करें” से बिल लेकर उसके साथ जोड़ें।',
  print_shareTextNoAmount: '{company}: {title} {number}',
  print_silent: 'प्रिंट नहीं हुआ: {detail}। वाई-फ़ाई से प्रिंट करते समय मोबाइल डेटा बंद रखें।',
  printer_silent: 'प्रिंटर से जवाब नहीं मिला। देखें कि वह चालू है और IP पता सही है, और प्रिंट करते समय मोबाइल डेटा बंद रखें।',
  printer_unavailable: 'यह डिवाइस ऐसे प्रिंटर तक नहीं पहुँच सकता। दूसरा कनेक्शन चुनें, या प्रिंटर का पता लिखें।',
  rej_fix_device_removed:
    'यह डिवाइस सेटिंग → डिवाइस में हटा दिया गया है, इसलिए पिछले सिंक के बाद बने इसके बिल नहीं लिए जाते। इससे बिल बनाने के लिए फिर से साइन इन करें, नंबरों की नई सीरीज़ मिलेगी।',
  rej_gone: 'सर्वर ने वापस भेजा है',
  rej_goneBody: 'यह आपके हिसाब में नहीं है। इसकी सूचना में वजह है, और यह भी कि आगे क्या करें।',
  rej_reasonToCome: 'वजह थोड़ी देर में आएगी',
  rej_seeWhy: 'वजह देखें',
  rej_fix_other: 'इस डिवाइस पर बदलाव वापस ले लिया गया। ज़रूरत हो तो उसे फिर से करें।',
  rej_fix_source_converted: 'इसका बिल दूसरे डिवाइस पर पहले ही बन चुका है। वह बिल देख लें, फिर इसे हटा दें।',
  rej_fix_party_opening: 'इस डिवाइस पर शुरुआती बैलेंस वापस ले लिया गया। पार्टी खोलकर उसे फिर से लिखें।',
  retry: 'फिर कोशिश करें',
  sales_clockBody:
    'इस डिवाइस पर आज {today} है, पर हिसाब में {newest} की एंट्री पहले से हैं। डिवाइस की घड़ी ठीक करें, या बिल पर तारीख लिखें।',
  sales_clockTitle: 'क्या इस डिवाइस की तारीख सही है?',
  sales_err_timeInvalid: 'समय ऐसे लिखें: 14:30',
  sales_err_typeOff: 'इस तरह का दस्तावेज़ सेटिंग में बंद है',
  sales_savedWithoutExtras: 'बिल सेव हो गया, पर उसके अतिरिक्त फ़ील्ड नहीं। उन्हें फिर से लिखने के लिए बिल बदलें।',
  unsafeAddress: 'यहाँ आपका हिसाब नहीं रखा जा सकता',
  unsafeAddressBody:
    'ब्राउज़र सिर्फ़ सुरक्षित पते के लिए डेटा रखता है। वह पता खोलें जो https:// से शुरू होता है। सर्विस शुरू होते ही वह पता दिखाती है।',
  users_emailPlaceholder: 'name@example.com',
  users_hasLogin: 'इस ईमेल का Kelvara अकाउंट पहले से है। उन्हें इनवाइट भेजें, वे अपने पासवर्ड से ही शामिल होंगे।',
  users_invite: 'इनवाइट भेजें',
  users_invited: '{email} को इनवाइट भेज दिया। स्वीकार करने पर वे शामिल हो जाएँगे।',
  settings_askBeforeQuit: 'बंद करने से पहले पूछें',
  settings_gone: 'इसे किसी दूसरे डिवाइस पर हटा दिया गया है',
  settings_noEffectYet: 'इससे अभी कुछ नहीं बदलता।',
  sales_wholesale: 'थोक दाम',
  err_ownMistake: 'यह सेव नहीं हुआ: इसे बनाने में ऐप से गलती हुई। कुछ भी लिखा नहीं गया।',
  err_lockedDay: '{date} लॉक है। {lockDate} से पहले का कुछ भी जोड़ा या बदला नहीं जा सकता।',
  ret_err_noCancel: 'वापसी रद्द नहीं हो सकती। इसे हटा दें।',
  sales_err_belowZero: 'कुल रकम शून्य से कम है। छूट घटाएँ, या वह चार्ज जो शून्य से कम है।',
  sales_err_discountPercent: '0 से 100% के बीच छूट लिखें।',
  sales_err_roundOffTo: 'सेटिंग में चुनें कि कुल रकम कहाँ तक राउंड हो।',
  sales_err_taxedNegativeCharge: 'शून्य से कम चार्ज पर टैक्स नहीं लगता। उसका टैक्स हटाएँ।',
  sales_err_paidInFull: 'इस बिल का पूरा पेमेंट हो चुका है। पेमेंट लिखने के लिए इसे उधार का बिल बनाएँ।',
  ret_err_aboveBilled: 'बिल में इतना माल वापसी के लिए बाकी नहीं है',
  ret_err_billedBelow: 'इससे ज़्यादा माल वापस आ चुका है। पहले इस बिल की वापसियाँ बदलें।',
  ret_nothingLeft: 'इस बिल का सारा माल वापस हो चुका है।',
  ret_deleteFirst: 'बिल रद्द करना या हटाना हो, तो पहले उसकी वापसियाँ हटाएँ।',
  ret_title: 'वापसी',
  ret_chargesLater: 'बिल के चार्ज आखिरी माल के साथ वापस होते हैं।',
  ret_chargesNow: 'बिल के चार्ज भी वापस होंगे',
  rejectionReason_already_returned: 'माल पहले ही वापस हो चुका है',
  rej_fix_already_returned: 'यह माल दूसरे डिवाइस पर वापस हो चुका है। वह वापसी देख लें, फिर इसे हटा दें।',
  sales_freeN: '+ {qty} फ़्री',
  docTitle_sale: 'टैक्स इनवॉइस',
  docTitle_billOfSupply: 'बिल ऑफ़ सप्लाई',
  docTitle_purchase: 'खरीद',
  docTitle_estimate: 'एस्टीमेट',
  docTitle_proforma: 'प्रोफ़ॉर्मा इनवॉइस',
  docTitle_sale_order: 'सेल ऑर्डर',
  docTitle_purchase_order: 'परचेज़ ऑर्डर',
  docTitle_challan: 'डिलीवरी चालान',
  docTitle_credit_note: 'क्रेडिट नोट',
  docTitle_debit_note: 'डेबिट नोट',
  docTitle_expense: 'खर्च',
  dp_monthsShort: 'जन,फ़र,मार्च,अप्रै,मई,जून,जुल,अग,सित,अक्टू,नव,दिस',
  gstErr_rate: 'जीएसटी पोर्टल पर {rate}% का कोई रेट नहीं है',
  // The law's own words have to stand on the bill whatever its language.
  print_compositionDealer:
    'कंपोज़िशन डीलर, सप्लाई पर टैक्स वसूलने के पात्र नहीं (composition taxable person, not eligible to collect tax on supplies)',
  print_included: '# मिलाकर',
  print_onAmount: '# पर',
  print_signatory: 'अधिकृत हस्ताक्षर',
  print_wordsLanguage: 'hi',
  rejectionReason_code_taken: 'दो आइटम का कोड एक ही है',
  rejectionReason_changed_elsewhere: 'दूसरे डिवाइस पर पहले ही बदलाव हो चुका है',
  rej_fix_changed_elsewhere: 'देख लें कि वहाँ क्या बदला। इसकी अब भी ज़रूरत हो, तो नया बनाएँ, फिर इसे छोड़ दें।',
  rejectionReason_needs_refused: 'इसके लिए ज़रूरी एंट्री वापस भेजी गई है',
  rej_fix_needs_refused: 'पहले उसे ठीक करें, फिर इसे ड्राफ़्ट में दोबारा बनाएँ।',
  rej_fix_code_taken: 'दोनों आइटम रखे गए हैं। एक को नया कोड दें, वरना हर स्कैन पर पूछा जाएगा कि कौन सा आइटम है।',
  scan_whichItem: 'कोड {code} किस आइटम का है?',
  settings_onlyRow: 'यहाँ आप “{setting}” बदल सकते हैं। बाकी सब मालिक या एडमिन बदलते हैं।',
  activity_cancelled: 'रद्द किया',
  activity_deleted: 'हटाया',
  act_member_role_change_named: '{user} ने {member} का रोल बदला: {role}',
  act_member_remove_named: '{user} ने {member} को कंपनी से हटाया',
  companies_removed: 'आपको {company} से हटा दिया गया है। अगर आप अब भी वहाँ काम करते हैं, तो मालिक से कहें कि आपको फिर से जोड़ें।',
  companies_removedWhileTyping:
    'आपको {company} से हटा दिया गया है। जो आप लिख रहे थे उसे बंद करने तक पढ़ सकते हैं, पर सेव नहीं कर सकते।',
  items_askToAdd: 'आपको आइटम जोड़ने की इजाज़त नहीं है। मालिक या एडमिन से जुड़वाएँ।',
  parties_askToAdd: 'आपको पार्टी जोड़ने की इजाज़त नहीं है। मालिक या एडमिन से जुड़वाएँ।',
  pay_cancelFailedOut: 'यह पेमेंट-आउट रद्द नहीं हुआ।',
  pay_cancelledOut: 'पेमेंट-आउट {number} रद्द हो गया',
  pay_cancelOut: 'पेमेंट रद्द करें',
  pay_deletedOut: 'पेमेंट-आउट {number} हटा दिया गया',
  pay_deleteFailedOut: 'यह पेमेंट-आउट नहीं हटा।',
  pay_deleteNoticeOut:
    'यह पेमेंट-आउट और इसका सारा असर हट जाएगा। इससे चुकाए गए बिल फिर से बाकी हो जाएँगे। इसका नंबर दोबारा इस्तेमाल नहीं होगा। हटाना है?',
  pay_deleteOut: 'पेमेंट हटाएँ',
  pay_err_cancelled: 'रद्द किया हुआ पेमेंट बदल नहीं सकते।',
  pay_notFoundOut: 'पेमेंट-आउट नहीं मिला',
  pay_saveFailedOut: 'यह पेमेंट-आउट सेव नहीं हुआ।',
  pay_oldBalance: 'पुराना बैलेंस: {amount}',
  pay_notLinkedYet: 'अभी किसी बिल से नहीं जुड़ा: {amount}',
  chq_show: 'चेक देखें',
  chq_showAll: 'सभी चेक देखें',
  chq_earlyTitle: 'इस चेक पर तारीख {date} है',
  chq_earlyBody: 'बैंक इसे उसी दिन से लेगा, पर आपने तारीख {date} लिखी है।',
  chq_earlyYes: 'फिर भी सेव करें',
  chq_earlyNo: 'तारीख बदलें',
  // These are in the base catalogue too: on a phone it lets them break their button, or name what has another name now.
  acc_chartHelp:
    'आपके हिसाब के सभी खाते, उसी क्रम में जिसमें आपके CA बैलेंस शीट देखते हैं। जिस पार्टी से लेना है वह “जिनसे लेना है” में है, जिसे देना है वह “जिन्हें देना है” में। हर बैंक खाते का अपना बैलेंस है।',
  helpXfer_adjustCash:
    'गल्ले में ऐप से ज़्यादा कैश हो, तो “कैश बढ़ाएँ” चुनें। कम हो, तो “कैश घटाएँ”। यह पूँजी में “एडजस्टमेंट” खाते में जाता है, मुनाफ़े में कभी नहीं।',
  helpXfer_type:
    'बैंक में ऐप से ज़्यादा पैसे हों, तो “बैलेंस बढ़ाएँ” चुनें। कम हों, तो “बैलेंस घटाएँ”। यह पूँजी में “एडजस्टमेंट” खाते में जाता है, मुनाफ़े में कभी नहीं।',
  accountTypeSeller: 'मालिक',
  cf_filterBy: 'फ़िल्टर: {column}',
  langName_device: 'डिवाइस वाली',
  paper_mm104: '4 इंच',
  parties_gstUnregistered: 'अनरजिस्टर्ड',
  pay_cancel: 'पेमेंट रद्द करें',
  pay_delete: 'पेमेंट हटाएँ',
  print_downloadPdf: 'PDF सेव करें',
  report_expenseDesc: 'इस अवधि का हर खर्च, उसकी कैटेगरी, पेमेंट और स्टेटस',
  report_gstr1Desc: 'बिक्री का रिटर्न, सेक्शन के हिसाब से: B2B, B2C, क्रेडिट नोट, HSN',
  report_itemByPartyDesc: 'हर आइटम कितना और कितने का बिका और खरीदा, एक पार्टी का या सबका',
  report_itemDetailDesc: 'एक आइटम का दिन-ब-दिन हिसाब: कितना बिका, खरीदा और बचा',
  report_stockDetailDesc: 'हर आइटम का शुरुआती और आखिरी स्टॉक, और कितना आया और गया',
  report_trialBalanceDesc: 'हर खाते का शुरुआती बैलेंस, डेबिट, क्रेडिट और आखिरी बैलेंस',
  settingOption_indian: 'लाख, करोड़',
  settingOption_international: 'मिलियन',
  settingOption_nearest: 'नज़दीक',
  settingOption_original_duplicate: 'दो कॉपी',
  settingOption_original_duplicate_triplicate: 'तीन कॉपी',
  assistant_offline: 'असिस्टेंट के लिए इंटरनेट चाहिए',
  assistant_outdated: 'Kelvara का यह वर्शन असिस्टेंट के लिए पुराना है। इसे अपडेट करें',
  report_trialBalanceNets:
    'यहाँ एक पार्टी का एडवांस बाकी पार्टियों के बकाया में से घटता है। बैलेंस शीट हर पार्टी का बकाया अलग जोड़ती है।',
  report_balanceSheetNets:
    'हर पार्टी का एक ही बैलेंस गिना जाता है, लेना या देना। ट्रायल बैलेंस में कुछ पार्टियों के एडवांस औरों के बकाया में से घटते हैं।',
  bank_askToAdd: 'आपको बैंक खाता जोड़ने की इजाज़त नहीं है। मालिक या एडमिन से जुड़वाएँ।',
  addsNone: 'आपको यहाँ कुछ जोड़ने की इजाज़त नहीं है। ज़रूरत हो तो मालिक या एडमिन से कहें।',
};
