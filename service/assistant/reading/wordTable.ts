// The words that the assistant knows, in English, Hinglish and Hindi, and a few in Tamil. Commas separate the phrases,
// and "a|b" stands for either word. Case, spaces, hyphens, a plural's "s" and the dot under a Devanagari letter make no
// difference.

const THIS = 'this|current|is|iss|इस';
/**
 * Each of these constants fills one word position in the phrases below, so it may hold "|" but no
 * space or comma: a space would start the next position and a comma would end the phrase. What
 * follows this word decides the meaning: "last month" is the period `last_month` and "last year"
 * is `last_fy`, but "last week" and "last quarter" are listed under `vague`, as no period stands
 * for them. Without a noun, it is the topic `last`.
 */
const LAST = 'last|previous|pichhle|pichle|pichhla|pichla|pichhli|pichli|पिछले|पिछला|पिछली';
/**
 * Without a word before it, a week is the current one, so "hafte" and "is hafte" both give the
 * period `week`. With "last" or "next" before it, or "wise" after it, it belongs to `vague`
 * instead.
 */
const WEEK = 'week|hafte|hafta|haftey|saptah|हफ़्ते|हफ़्ता|सप्ताह';
/**
 * Serves both periods and a topic: "is mahine" is the period `month`, while "month wise", "month
 * by month" and "har mahine" are the topic `month_totals`. A spelling added here therefore extends
 * both. Unlike "week wise" or "year wise", "month wise" is not vague, since a report has totals by
 * month.
 */
const MONTH = 'month|mahine|mahina|maheene|mahiney|maah|महीने|महीना|महिने|माह';
/**
 * Only the current quarter is a period, with or without "this". "Last quarter", "next quarter" and
 * "quarter wise" are in `vague`.
 */
const QUARTER = 'quarter|timahi|timaahi|तिमाही';
/**
 * A year means the financial year: "this year" and a plain "saal" give `fy`, and "pichhle saal"
 * gives `last_fy`. The short form "fy" is added where the periods are defined and not here, so it
 * does not get into the `vague` phrases such as "year wise".
 */
const YEAR = 'year|saal|sal|varsh|साल|वर्ष|ईयर';
/**
 * Counts only with a word for year after it, as in "financial year" or "वित्त वर्ष". The periods
 * repeat their phrases with this word in the middle because a phrase has a fixed number of
 * positions: "last year" alone would not cover "last financial year".
 */
const FISCAL = 'financial|fiscal|वित्त|वित्तीय|फ़ाइनेंशियल';
/**
 * Hindi plurals such as "बिलों" need their own entry, since only a plural's "s" is ignored;
 * "bills" needs none. This is the whole word list of the topic `bill`, and it also ends the phrase
 * "proforma invoice", which is a topic of its own.
 */
const BILL = 'bill|invoice|बिल|बिलों|इनवॉइस';
/**
 * Alone, this is the topic `order`, which lists orders without a status. After a word for sale or
 * purchase, it becomes `sale_order` or `purchase_order`, whose names are also the statuses that
 * narrow the same report.
 */
const ORDER = 'order|ऑर्डर|आर्डर';
/**
 * Also the first word of longer phrases with other meanings: "sale order", "sale price" and "sale
 * return", the last of which is a `credit_note`. After "udhar" it is in `beyond`, so "udhar bikri"
 * is not answered as plain sales. A word added here joins each of these phrases, so verbs such as
 * "becha" are kept in the topic `sold`.
 */
const SALE = 'sale|bikri|bikree|vikri|सेल|सेल्स|बिक्री';
/**
 * The counterpart of the words for sale: with "return" after it, it is a `debit_note`, whereas
 * "return" alone is a `credit_note`. Verbs such as "bought" and "kharida" are listed only in the
 * topic `purchase`, so that they do not form phrases like "purchase order" or "purchase price".
 */
const PURCHASE = 'purchase|kharid|khareed|kharidi|khareedi|kharidari|खरीद|खरीदी|खरीदारी|परचेज़';
/**
 * "Maal" alone asks for `stock`, "maal kam" for `low_stock`, and "maal ki keemat" for `stock` and
 * `value`. "Saman" is not here because it is a word for `item`; the phrases for low stock add it
 * themselves.
 */
const STOCK = 'stock|inventory|maal|स्टॉक|स्टाक|माल';
/**
 * "Net profit" and plain "munafa" are the same topic, `profit`, and only "gross" before the word
 * makes it `gross_profit`. When asked alone, both are read from the report `profit_loss`, as the
 * figures `net_profit` and `gross_profit`.
 */
const PROFIT = 'profit|munafa|munaafa|munafe|labh|laabh|fayda|faayda|मुनाफ़ा|मुनाफ़े|लाभ|फ़ायदा|प्रॉफ़िट';
/**
 * The word after it gives the direction: "payment in" is `payment_in`, and "payment out" or
 * "payment made" is `payment_out`. Alone it has no direction, and the report `payments` is then
 * run without a status.
 */
const PAYMENT = 'payment|bhugtan|bhugtaan|भुगतान|पेमेंट';
/**
 * The next words can change the topic: "cash flow" and "cash book" are `cash_flow`, "cash in hand"
 * stays `cash`, and "cash in bank" is `bank`.
 */
const CASH = 'cash|nakad|nagad|naqad|rokad|कैश|नकद|नगद|नकदी|रोकड़';
/**
 * Some idioms start with this word and add a topic: "bank me gaya" is `bank` and `deposit`,
 * although "paisa gaya" without a bank is `paid`.
 */
const BANK = 'bank|बैंक';
/**
 * With a word for sale or purchase before it, the topic is `sale_price` or `purchase_price`, so
 * "purchase rate" does not also ask for purchases. After a word for stock, "ki keemat" means the
 * stock's value and not a price.
 */
const PRICE = 'price|rate|daam|dam|bhav|bhaav|keemat|kimat|दाम|भाव|कीमत|रेट|मूल्य';
/**
 * "No" is the short form of "number" here and not a refusal; the negations are in `beyond`. The
 * word also decides between two topics: "gst no" is `gstin`, but "gst" alone is `gst_report`.
 */
const NUMBER = 'number|no|nambar|नंबर|नम्बर';
/**
 * Means nothing alone and is used only before another word: "sabse zyada" is `most` and "sabse
 * kam" is `least`. "Kam" without it can instead be part of `low_stock`, as in "stock kam".
 */
const VERY = 'sabse|सबसे';

/**
 * The keys are the period ids that an intent carries. "|" binds more tightly than a space, so
 * `${THIS} ${YEAR}|fy` is two positions and covers both "is saal" and "this fy". "Kal" can also
 * mean tomorrow in Hindi, but here it is yesterday.
 */
export const periodWords = {
  today: 'today, aaj, aj, आज',
  yesterday: 'yesterday, kal, कल',
  week: `${THIS} ${WEEK}, ${WEEK}`,
  month: `${THIS} ${MONTH}, ${MONTH}`,
  last_month: `${LAST} ${MONTH}`,
  quarter: `${THIS} ${QUARTER}, ${QUARTER}`,
  fy: `${THIS} ${YEAR}|fy, ${THIS} ${FISCAL} ${YEAR}, ${FISCAL} ${YEAR}, ${YEAR}|fy`,
  last_fy: `${LAST} ${YEAR}|fy, ${LAST} ${FISCAL} ${YEAR}`,
};

/**
 * A month counts as a period only with a year after it. Without a year, the assistant asks for the period, since it
 * does not know the device's date.
 */
export const monthWords = [
  'january, jan, जनवरी',
  'february, feb, फ़रवरी',
  'march, mar, मार्च',
  'april, apr, अप्रैल',
  'may, मई',
  'june, jun, जून',
  'july, jul, जुलाई',
  'august, aug, अगस्त',
  'september, sep, sept, सितंबर, सितम्बर',
  'october, oct, अक्टूबर, अक्तूबर',
  'november, nov, नवंबर, नवम्बर',
  'december, dec, दिसंबर, दिसम्बर',
];

/** Words that are ignored, words that connect the parts of a question, and words that rule out an answer. */
export const grammarWords = {
  filler: `what, whats, what is|was|are, is, are, was, were, be, been, did, do, does, has, have, had, got, can, could, you,
    we, i, us, me, my, our, it, there, the, an, all, any, in, on, at, as on|of, show, tell, give, get, see, view, find, list,
    check, want|need to see|know, please, pls, hello, hi, now, right now, currently, so far, we|i make, made, done, money, rupee, wise,
    detail, vs, versus, compare, compared, comparison, against, between, kya, hai, hain, he, h, tha, thi,
    hua, hui, hue, huyi, hu, kiya, kiye, mein, mai, par, pe, abhi, mera, meri, mere, hamara, hamari, hamare, humne, hamne,
    hume, hamein, mujhe, batao, bataiye, bata, dikhao, dikhaiye, dikha, sab, sabhi, sare, saare, paisa, paise, gaya, gaye,
    banam, tulna, mukable, sollu, bane, kate, pada, kuch, anything, dukaan, dukan, in shop, in the shop, mere|hamare paas, क्या, है, हैं, था, थी, थे, हुआ, हुई, हुए, किया, किए, में, पर, अभी, मेरा, मेरी, मेरे,
    हमारा, हमारी, हमारे, हमने, हमें, मुझे, बताओ, बताइए, बताएं, बता, दिखाओ, दिखाइए, दिखाएं, दिखा, दो, सब, सभी, सारे, पैसा, पैसे, गया, गए,
    बनाम, तुलना, मुकाबले, कृपया, बने, कटे, पड़ा, कुछ, दुकान, मेरे|हमारे पास`,
  /** Words that may come before a name, as in "for Asha", or be a part of it, as in "Nithara and Sons". */
  and: 'and, a, aur, और',
  of: 'of',
  for: 'for, with, about',
  from: 'from',
  to: 'to',
  by: 'by, made|billed|created by',
  /** The words of `ka`, `ne`, `se` and `billed` may follow a name. */
  ka: "ka, ki, ke, ko, 's, ke liye|lie|paas, का, की, के, को, के लिए|लिये|पास",
  ne: 'ne, ने',
  se: 'se, से',
  billed: 'billed, dwara, द्वारा',
  until: 'till, until, upto, through, tak, तक',
  vague: `${LAST}|next|agle|अगले ${WEEK}|${QUARTER}|day|din|दिन, next|agle|अगले ${MONTH}|${YEAR}, tomorrow, day, din, दिन, ago,
    since, before, after, pehle, पहले, baad, बाद, parso, परसों, morning, evening, night, tonight, weekend, subah, shaam, सुबह, शाम,
    daily, weekly, yearly, ${WEEK}|${QUARTER}|${YEAR} wise, q1, q2, q3, q4, monday, tuesday, wednesday, thursday, friday, saturday, sunday,
    ever, all time`,
  change: `delete, remove, erase, create, add, make, edit, change, update, cancel, send, print, save, rename, record,
    hatao, hata, mitao, banao, bana, jodo, badlo, badal, bhejo, हटाओ, हटा, हटाएं, मिटाओ, बनाओ, बना, बनाएं, जोड़ो, बदलो, बदल, भेजो, डिलीट`,
  /**
   * Words that change the meaning of a question, e.g. "except". The assistant cannot answer such questions, so it must
   * not ignore these words.
   */
  beyond: `not, except, without, excluding, above, below, over, under, than, average, why, or, expiry, expire, expired, expiring,
    who sold|sell, udhar|udhaar|उधार ${SALE}, udhar|udhaar|उधार ki|की ${SALE},
    nahi, nahin, bina, alawa, kyon, kyun, नहीं, बिना, अलावा, क्यों, औसत, एक्सपायरी`,
};

/**
 * The topics that a question can ask for, with the words for each. A topic also stands for the report, figure or option
 * that has the same id.
 */
export const topicWords = {
  sale: `${SALE}, turnover, revenue`,
  sold: `sell, sold, selling, becha, beche, bechi, bika, biki, bike, bikta|bikti, bikne|bik wala|wali|wale|raha|rahi|rahe,
    बेचा, बेचे, बेची, बिका, बिकी, बिके, बिकता, बिकती, बिकने वाला|वाली|वाले`,
  purchase: `${PURCHASE}, purchased, buy, bought, buying, kharida, khareeda, kharide, खरीदा, खरीदे`,
  bill: BILL,
  expense: 'expense, spend, spent, spending, kharch, kharcha, kharche, खर्च, खर्चा, खर्चे, खर्चों, व्यय',
  profit: `${PROFIT}, net|shuddh|शुद्ध ${PROFIT}, profitable, loss, nuksan, nuksaan, नुकसान, घाटा`,
  gross_profit: `gross|सकल ${PROFIT}`,
  profit_loss: 'profit loss, profit and loss, p and l, p&l, pnl, labh hani, लाभ हानि, लाभ और हानि',
  statement: 'statement, ledger, khata, khaata, khate, hisab, hisaab, खाता, खाते, हिसाब, लेजर, स्टेटमेंट',
  cash_flow: `${CASH} flow|book|फ़्लो|प्रवाह|बही, cash in and out, cash in out`,
  bank_statement: 'passbook, bank book, पासबुक, deposit and withdrawal, withdrawal and deposit',
  day_book: 'day book, entry, roznamcha, rojnamcha, rojmel, रोज़नामचा, रोजमेल, डे बुक',
  all_transactions: 'transaction, len den, लेन देन',
  month_totals: `${MONTH} wise, monthwise, monthly, ${MONTH} by ${MONTH}, by|per|each|every month, har|हर ${MONTH},
    ${MONTH} ke|के hisab|hisaab|हिसाब se|से, mahinewar,
    महीनेवार, माहवार`,
  low_stock: `low|kam|कम ${STOCK}, ${STOCK}|saman|सामान kam|कम, running low|out, low on|in stock, khatam|खत्म ho|हो raha|rahe|rahi|रहा|रहे|रही,
    khatam|खत्म hone|होने wala|wale|wali|वाला|वाले|वाली`,
  out_of_stock: 'out of stock, khatam, खत्म, khatam|खत्म ho|हो gaya|gaye|gayi|गया|गए|गई',
  sale_aging: 'aging, ageing',
  balance_sheet: 'बैलेंस शीट',
  trial_balance: 'ट्रायल बैलेंस, तलपट',
  gst_report: 'gst, tax, जीएसटी, टैक्स',
  hsn_summary: 'hsn',
  discount: 'chhoot, chhut, छूट, डिस्काउंट',
  stock: `${STOCK}, stock on|in hand, closing|current stock`,
  in_stock: 'in stock, only in stock',
  payment: PAYMENT,
  payment_in: `${PAYMENT} in|इन, receipt, rasid, raseed, रसीद`,
  payment_out: `${PAYMENT} out|आउट|made`,
  received: `received, receive, collection, collected, collect, vasuli, wasooli, vasooli, वसूली, प्राप्त,
    कलेक्शन`,
  money_in: 'money in, mila, mile, aaya, aya, aaye, मिला, मिले, आया, आए',
  paid: 'paid, pay, fully paid, money out, diya, diye, chukaya, दिया, दिए, चुकाया, चुकता',
  order: ORDER,
  sale_order: `${SALE} ${ORDER}`,
  purchase_order: `${PURCHASE} ${ORDER}, po`,
  estimate: 'estimate, quotation, quote, एस्टीमेट, कोटेशन, अनुमान',
  proforma: `proforma|प्रोफ़ॉर्मा, proforma|प्रोफ़ॉर्मा ${BILL}`,
  challan: 'challan, chalan, delivery challan, चालान, डिलीवरी चालान',
  credit_note: `credit note, return, returned, wapsi, vapsi, वापसी, रिटर्न,
    wapas|vapas|वापस aaya|aaye|aayi|hua|hue|हुआ|हुए|आया|आए|आई, ${SALE} return|wapsi|vapsi|वापसी|रिटर्न, क्रेडिट नोट`,
  debit_note: `debit note, ${PURCHASE} return|wapsi|vapsi|वापसी|रिटर्न, डेबिट नोट`,

  party: 'party, sabka, sabki, sabke, पार्टी, पार्टियां, पार्टियों, सबका, सबकी, सबके',
  customer: 'customer, buyer, client, grahak, ग्राहक, ग्राहकों, कस्टमर',
  supplier: 'supplier, vendor, सप्लायर',
  item: 'item, product, goods, saman, samaan, आइटम, सामान',
  godown: 'godown, warehouse, godam, godaam, गोदाम',
  category: 'category, श्रेणी, कैटेगरी',
  firm: 'firm, फ़र्म',
  party_group: 'group, party group, समूह, ग्रुप',
  user: 'user, staff, यूज़र',
  bank: `${BANK}, ${BANK} account|अकाउंट|खाते, ${CASH}|money in|at bank, ${CASH}|money in the bank`,
  cash: `${CASH}, cash in|on hand, cash in drawer, cash in the drawer, drawer, galla, galle, गल्ला, गल्ले, haath mein|me ${CASH},
    हाथ में ${CASH}, कैश इन हैंड`,
  cheque: 'cheque, चेक',
  deposit: 'deposit, deposited, to deposit, jama, jama karne|karna, जमा, जमा करने|करना',
  withdrawal: 'withdrawal, withdrawn, withdraw, nikasi, nikala, निकासी, निकाला',

  balance: 'balance, current balance, बैलेंस, शेष',
  owed: `owe, owing, due, outstanding, pending, receivable, to receive|collect, baki, baaki, bakaya, bakaaya, udhar, udhaar,
    udhari, lena, lene, milna, aana, aane, बाकी, बकाया, उधार, उधारी, लेना, लेने, मिलना, आना, आने`,
  payable: 'payable, we|i owe, to pay, dena, dene, देना, देने',
  unpaid: 'unpaid, not paid, bina bhugtan, बिना भुगतान, अनपेड',
  partial: 'partial, partly|partially|part paid|used, आंशिक',
  overdue: 'overdue, late, past due, ओवरड्यू, लेट',
  cancelled: `cancelled, canceled, radd, रद्द, cancel|कैंसल|कैंसिल hua|hui|hue|huye|kiya|kiye|हुआ|हुई|हुए|किया|किए, कैंसल, कैंसिल`,
  closed: 'closed, completed, band, बंद',
  used: 'used',
  unused: 'unused',
  points: 'point, loyalty, loyalty|reward point, पॉइंट, पॉइंट्स, प्वाइंट, लॉयल्टी, लॉयल्टी पॉइंट|पॉइंट्स',
  value: 'value, worth, valuation, वैल्यू',
  price: PRICE,
  purchase_price: `${PURCHASE}|cost|buying ${PRICE}, lagat, laagat, लागत`,
  sale_price: `${SALE}|selling ${PRICE}`,
  mrp: 'mrp, एमआरपी',
  location: `where, location, kept, stored, rack, shelf, which rack|shelf|room|godown, kahan, kaha, kahaan, kidhar, rakha,
    rakhi, rakhe, enga, enga irukku, कहाँ, कहा, किधर, रखा, रखी, रखे`,
  address: 'address, pata, पता, एड्रेस',
  phone: `phone|mobile|contact|फ़ोन|मोबाइल, phone|mobile|contact|फ़ोन|मोबाइल ${NUMBER}`,
  gstin: `gstin, gst|जीएसटी ${NUMBER}`,
  email: 'email, mail, email|mail id|address, ईमेल',

  total: 'total, amount, kul, कुल, टोटल',
  left: 'left, available, remaining, bacha, bache, bachi, बचा, बचे, बची',
  howMuch: 'how much, kitna, kitni, कितना, कितनी',
  /** Asks for a number if the question has something countable, or else for an amount, as in "aaj kharch kitne hue". */
  kitne: 'kitne, कितने',
  /** Always asks for an amount. */
  kitneKa: 'kitne|कितने ka|ki|ke|paise|rupaye|का|की|के|पैसे|रुपये',
  count: 'how many, count, number of, ginti, sankhya, गिनती, संख्या',
  number: NUMBER,
  last: `${LAST}, latest, most recent, recent, aakhri, akhri, aakhiri, आखिरी, अंतिम`,
  when: 'when, kab, कब',
  who: `who, whom, whose, which, kaun, kon, kaun sa|si|se, kis, kiska, kiski, kiske, kisko, kisse, kispe, kise, kinse, kinhe, कौन,
    कौन सा|सी|से, किस, किसका, किसकी, किसके, किसको, किससे, किसे, किनसे, किन्हें`,
  /** Asks who did the buying or paying, and not what the shop did. */
  whoDid: 'kisne, kis ne, kinhone, किसने, किस ने, किन्होंने',
  most: `most, highest, top, best, biggest, largest, maximum, ${VERY} zyada|jyada|jada|adhik|bada|badi|ज़्यादा|अधिक|बड़ा|बड़ी`,
  least: `least, lowest, smallest, minimum, worst, ${VERY} kam|chhota|कम|छोटा`,

  open: 'open, go to, take me to, kholo, khol, kholiye, open karo, खोलो, खोल, खोलें, खोलिए',
  report: 'report, summary, रिपोर्ट',
  screen: 'screen, page, tab, स्क्रीन',
  dashboard: 'dashboard, home, डैशबोर्ड, होम',
  barcodes: 'barcode, barcode generator, बारकोड',
  accounting: 'accounting, अकाउंटिंग',
  rejections: 'rejection, rejected change, sync issue',
  activity: 'activity, activity log, गतिविधि',
};

/**
 * Taken from the keys of the table, so a new topic needs no second list, and renaming one makes
 * the compiler report old names in `idioms`, `otherIds` and the `also` lists. It does not report
 * them in the `when` lists of report subjects, which accept any string because they may hold
 * report ids: an outdated name there compiles, but its entry no longer matches.
 */
export type Topic = keyof typeof topicWords;

/** Phrases that mean something else than their single words. */
export const idioms: readonly (readonly [string, ...Topic[]])[] = [
  // What a customer buys is the shop's sale.
  ['who bought|buy|purchased|purchase, who has bought|purchased', 'who', 'sale'],
  ['who has|have|did not paid|pay', 'who', 'owed'],
  ['customer bought|buy|purchased', 'customer', 'sale'],
  ['market|bazar|bazaar|मार्केट|बाज़ार me|mein|में kitna|कितना paisa|पैसा', 'owed'],
  ['kitna|paisa|paise|कितना|पैसा|पैसे gaya|gaye|गया|गए', 'paid'],
  ['payment did|have we|i make|made, payment we|i make|made', 'payment', 'paid'],
  ['account balance', 'bank', 'balance'],
  [`${BANK} me|mein|में gaya|gaye|dala|daala|गया|गए|डाला`, 'bank', 'deposit'],
  ['kitne|कितने ka|ki|का|की hai|है', 'price'],
  [`${STOCK} kitne|कितने ka|का`, 'stock', 'value'],
  [`${VERY} zyada|jyada|ज़्यादा kharidne|खरीदने wala|वाला`, 'most', 'customer', 'sale'],
  [`kitne|कितने ${BANK}, kitne|कितने ${BANK} account|khate|अकाउंट|खाते`, 'count', 'bank'],
  [`${STOCK} value, ${STOCK} ki|की keemat|kimat|कीमत|वैल्यू`, 'stock', 'value'],
  [
    `what sold|sell most, what sold|sell the most, ${VERY} zyada|jyada|ज़्यादा kya|क्या bika|bikta|बिका|बिकता, ${VERY} zyada|jyada|ज़्यादा bika|bikta|बिका|बिकता, ${VERY} zyada|jyada bik raha`,
    'most',
    'item',
    'sale',
  ],
  ['item in stock', 'stock', 'in_stock'],
];
