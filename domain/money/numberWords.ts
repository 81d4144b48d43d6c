/** Singular and plural. */
export type CurrencyWords = readonly [string, string];

/** The words that a language needs to write out an amount. */
export interface NumberWords {
  /** The words for 0 to 99. The word for 0 is empty, since 500 is only "five hundred". */
  readonly below100: readonly string[];
  /**
   * Needed as a separate word because entry 0 of `below100` is empty.
   */
  readonly zero: string;
  readonly hundred: string;
  readonly thousand: string;
  /**
   * A lakh is 100,000 and a crore is 100 lakh, or 10,000,000. These are the steps of Indian
   * grouping.
   */
  readonly lakh: string;
  readonly crore: string;
  /**
   * Million, billion and trillion are the steps of Western grouping, each 1,000 times the one
   * before.
   */
  readonly million: string;
  readonly billion: string;
  readonly trillion: string;
  readonly minus: string;
  readonly and: string;
  readonly only: string;
  /**
   * The singular comes first, so index 0 is for one and index 1 for several.
   */
  readonly unit: CurrencyWords;
  readonly subunit: CurrencyWords;
}

/**
 * The leading space makes `split` return an empty first entry, so each word sits at the index of
 * its number: `ones[1]` is "One" and `ones[19]` is "Nineteen". The space after "Seventeen" keeps
 * it apart from "Eighteen" when the two strings are joined.
 */
const ones = (
  ' One Two Three Four Five Six Seven Eight Nine Ten Eleven Twelve Thirteen Fourteen Fifteen Sixteen Seventeen ' +
  'Eighteen Nineteen'
).split(' ');
/**
 * Two leading spaces give empty entries for 0 and 1, so `tens[2]` is "Twenty".
 */
const tens = '  Twenty Thirty Forty Fifty Sixty Seventy Eighty Ninety'.split(' ');

/**
 * Numbers from 20 up are put together from both lists: 42 is `tens[4]` and `ones[2]`, "Forty Two".
 * For 40 the second word is empty, and `trim` removes the space left behind.
 */
const english: NumberWords = {
  below100: Array.from({ length: 100 }, (_, n) =>
    n < 20 ? (ones[n] ?? '') : `${tens[Math.floor(n / 10)]} ${ones[n % 10]}`.trim(),
  ),
  zero: 'Zero',
  hundred: 'Hundred',
  thousand: 'Thousand',
  lakh: 'Lakh',
  crore: 'Crore',
  million: 'Million',
  billion: 'Billion',
  trillion: 'Trillion',
  minus: 'Minus',
  and: 'and',
  only: 'Only',
  unit: ['Rupee', 'Rupees'],
  subunit: ['Paisa', 'Paise'],
};

// Hindi has a word of its own for every number up to 100.
const hindi: NumberWords = {
  below100: [
    ' एक दो तीन चार पाँच छह सात आठ नौ',
    'दस ग्यारह बारह तेरह चौदह पंद्रह सोलह सत्रह अठारह उन्नीस',
    'बीस इक्कीस बाईस तेईस चौबीस पच्चीस छब्बीस सत्ताईस अट्ठाईस उनतीस',
    'तीस इकतीस बत्तीस तैंतीस चौंतीस पैंतीस छत्तीस सैंतीस अड़तीस उनतालीस',
    'चालीस इकतालीस बयालीस तैंतालीस चौवालीस पैंतालीस छियालीस सैंतालीस अड़तालीस उनचास',
    'पचास इक्यावन बावन तिरेपन चौवन पचपन छप्पन सत्तावन अट्ठावन उनसठ',
    'साठ इकसठ बासठ तिरेसठ चौंसठ पैंसठ छियासठ सड़सठ अड़सठ उनहत्तर',
    'सत्तर इकहत्तर बहत्तर तिहत्तर चौहत्तर पचहत्तर छिहत्तर सतहत्तर अठहत्तर उन्यासी',
    'अस्सी इक्यासी बयासी तिरासी चौरासी पचासी छियासी सत्तासी अट्ठासी नवासी',
    'नब्बे इक्यानवे बानवे तिरानवे चौरानवे पचानवे छियानवे सत्तानवे अट्ठानवे निन्यानवे',
  ].flatMap((decade) => decade.split(' ')),
  zero: 'शून्य',
  hundred: 'सौ',
  thousand: 'हज़ार',
  lakh: 'लाख',
  crore: 'करोड़',
  million: 'मिलियन',
  billion: 'बिलियन',
  trillion: 'ट्रिलियन',
  minus: 'माइनस',
  and: 'और',
  only: 'मात्र',
  unit: ['रुपया', 'रुपये'],
  subunit: ['पैसा', 'पैसे'],
};

/**
 * The keys are the language codes, and `WordsLanguage` is derived from them, so a language added
 * here extends that type too.
 */
export const numberWords = { en: english, hi: hindi } as const;

export type WordsLanguage = keyof typeof numberWords;
