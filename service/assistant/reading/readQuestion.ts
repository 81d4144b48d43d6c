import type { Doubt } from './askBack';
import { everydayLexicon, fullLexicon, type Lexicon, westernDigits } from './lexicon';
import { type Capitals, type QuestionName, takeNames } from './names';
import { openedByName, pageNamed } from './pageNames';
import { withRanges } from './periods';
import { hasTopic, type Phrase, phrasesOf, QUESTION_BREAK } from './phrases';
import type { Intent, QuestionParts } from './questionParts';
import { documentTopics, recordIntents, screenIntents } from './recordReading';
import { reportIntents } from './reportReading';

export type Reading = { readonly intents: readonly Intent[] } | { readonly doubt: Doubt };

// The app refuses more periods and longer texts.
const MAX_PERIODS = 3;
const MAX_NAME_LENGTH = 80;
const MAX_NUMBER_LENGTH = 16;

const doubts: Partial<Record<Phrase['kind'], Doubt>> = {
  change: 'change',
  impossibleDate: 'date',
  vague: 'period',
  month: 'period',
  until: 'period',
  beyond: 'words',
};

/**
 * Finds a document's number, and returns it separately from the other phrases: "bill 42", "invoice no. INV 7", "42
 * number ka bill", "open INV-42".
 */
function takeNumber(phrases: readonly Phrase[], question: string): { number?: string; rest: readonly Phrase[] } {
  const textOf = (from: Phrase, to = from) => westernDigits(question.slice(from.start, to.end));
  const ofDocument = phrases.some((phrase) => hasTopic(phrase, documentTopics));
  for (const [at, last] of phrases.entries()) {
    const after = phrases[at + 1];
    if (last.kind !== 'unknown' || !/\d/.test(textOf(last)) || after?.kind === 'unknown') continue;
    const first = phrases[at - 1]?.kind === 'unknown' ? at - 1 : at;
    const before = phrases[first - 1];
    // "Sales 2025" names no bill.
    if (before && /s$/i.test(textOf(before))) continue;
    const isNumber = ofDocument
      ? hasTopic(before, [...documentTopics, 'number']) || hasTopic(after, ['number'])
      : hasTopic(before, ['open']) && first === at && !after;
    const number = textOf(phrases[first] as Phrase, last);
    if (isNumber && number.length <= MAX_NUMBER_LENGTH)
      return { number, rest: phrases.toSpliced(first, at - first + 1) };
  }
  return { rest: phrases };
}

/** Whether an unknown text is a figure like "closing balance", and not the name of a party. */
const isFigure = ({ text, anchored }: QuestionName) =>
  !anchored && phrasesOf(text, fullLexicon).every(({ kind }) => kind !== 'unknown');

const otherSide = new Map([
  ['purchase', 'sale'],
  ['paid', 'received'],
  ['received', 'paid'],
]);

/**
 * Reports list what the shop did, but a question may say what a party did. So "what did Asha buy" becomes a question
 * about sales to Asha. In "what did Ravi sell", Ravi is not a party but a user of this app, e.g. a salesman of the
 * shop.
 */
function fromTheShop(parts: QuestionParts): QuestionParts {
  const asksWho = parts.topics.includes('whoDid');
  if (!asksWho && !parts.names.some(({ acts }) => acts)) return parts;
  if (!parts.topics.includes('sale')) {
    const topics = parts.topics.map((topic) => (topic === 'whoDid' ? 'who' : (otherSide.get(topic) ?? topic)));
    return { ...parts, topics };
  }
  return { ...parts, names: parts.names.map((name) => (name.acts ? { ...name, field: 'user' } : name)) };
}

const countable: readonly string[] = [
  ...['bill', 'customer', 'supplier', 'party', 'item', 'bank'],
  ...['order', 'sale_order', 'purchase_order', 'payment'],
];

/** "Kitne" asks for a number in "kitne bill late hai", and for an amount in "aaj kharch kitne hue". */
function withCount(parts: QuestionParts): QuestionParts {
  const meant = parts.topics.some((topic) => countable.includes(topic)) ? 'count' : 'howMuch';
  return { ...parts, topics: parts.topics.map((topic) => (topic === 'kitne' ? meant : topic)) };
}

/** "Payments to Vikas" are payments out, and "payments from Asha" are payments in. */
function withDirection(parts: QuestionParts): QuestionParts {
  const after = parts.topics.includes('payment') ? parts.names[0]?.after : undefined;
  if ((after !== 'to' && after !== 'from') || parts.topics.includes('owed') || parts.topics.includes('payable'))
    return parts;
  return { ...parts, topics: [...parts.topics, after === 'to' ? 'paid' : 'received'] };
}

/**
 * "Besan kitna bika" ("how much gram flour was sold") asks for the quantity of an item, since nobody sells a party.
 * "Besan kitne ka bika" asks for the amount, and "sabse kam kya bika" for a ranking of items.
 */
function withGoods(parts: QuestionParts): QuestionParts {
  const [name, another] = parts.names;
  const isRanked = parts.topics.includes('most') || parts.topics.includes('least');
  if (isRanked && !name && parts.topics.every((topic) => ['sold', 'most', 'least'].includes(topic)))
    return { ...parts, topics: [...parts.topics.filter((topic) => topic !== 'sold'), 'item', 'sale'] };
  const asked = ['howMuch', 'count', 'kitneKa'].find((topic) => parts.topics.includes(topic));
  const isGoods = parts.topics.includes('sold') && asked && name && !another && !name.field && !name.anchored;
  const meant = isGoods && asked !== 'kitneKa' ? ['sale', 'sale_qty'] : ['sale'];
  return {
    ...parts,
    names: isGoods ? [{ ...name, field: 'item' }] : parts.names,
    topics: parts.topics.flatMap((topic) => (topic === 'sold' ? meant : topic === 'kitneKa' ? 'howMuch' : topic)),
  };
}

/**
 * "Aaj kitna paisa aaya" ("how much money came in today") asks for payments received. The day book's figure would also
 * include the shop's own transfers to its bank.
 */
const withMoneyIn = (parts: QuestionParts): QuestionParts => ({
  ...parts,
  topics: parts.topics.map((topic) => (topic === 'money_in' ? 'received' : topic)),
});

const isByDay = ({ periods }: QuestionParts) =>
  periods.length > 0 && periods.every((period) => period === 'today' || period === 'yesterday');

/** "Aaj ka hisab" means the day book, but "Asha ka hisab" means her statement. */
function ofOneDay(parts: QuestionParts): QuestionParts {
  const { topics, names } = parts;
  if (
    !isByDay(parts) ||
    names.length > 0 ||
    topics.some((topic) => ['party', 'customer', 'supplier', 'bank'].includes(topic))
  )
    return parts;
  return { ...parts, topics: topics.map((topic) => (topic === 'statement' ? 'day_book' : topic)) };
}

function readWith(question: string, lexicon: Lexicon, capitals: Capitals): Reading {
  const { number, rest: phrases } = takeNumber(withRanges(phrasesOf(question, lexicon), question), question);
  const { names, rest } = takeNames(phrases, question, capitals);
  const [doubt] = Object.entries(doubts).flatMap(([kind, why]) => (rest.some((one) => one.kind === kind) ? why : []));
  if (doubt) return { doubt };

  const periods = rest.flatMap((phrase) => (phrase.kind === 'period' ? [phrase.period] : []));
  if (periods.length > MAX_PERIODS) return { doubt: 'period' };
  // "Is Asha's bill paid" cannot be answered: the sum of her paid bills would look like a yes. With a period, "is" may
  // be Hindi: "is mahine" means "this month".
  if (periods.length === 0 && /^(is|are)\b.*\bpaid\W*$/i.test(question)) return { doubt: 'words' };
  // A text without letters is no name. "2025" or "01/04" is an unclear period, but the 5 in "top 5 customers" is not.
  if (names.some(({ text }) => !/\p{L}/u.test(text)))
    return { doubt: rest.some((phrase) => hasTopic(phrase, ['most', 'least'])) ? 'words' : 'period' };
  if (names.some((name) => name.text.length > MAX_NAME_LENGTH || isFigure(name))) return { doubt: 'words' };

  const topics = rest.flatMap((phrase) =>
    phrase.kind === 'topic' ? phrase.topics : phrase.kind === 'billed' ? 'bill' : [],
  );
  const parts = ofOneDay(
    withDirection(fromTheShop(withMoneyIn(withGoods(withCount({ topics, names, periods, number }))))),
  );
  const intents = recordIntents(parts) ?? reportIntents(parts) ?? screenIntents(parts);
  if (intents) return { intents };
  return { doubt: topics.length > 0 && (names.length > 0 || number) ? 'words' : 'subject' };
}

/**
 * Reads a question in several ways, the most likely first, because known words may also be part of a name. The first
 * way that gives an intent counts.
 */
function read(question: string): Reading {
  const opened = openedByName(question);
  if (opened) return { intents: [opened] };
  const readings = (['inside', 'none', 'anywhere'] as const).flatMap((capitals) =>
    [fullLexicon, everydayLexicon].map((lexicon) => readWith(question, lexicon, capitals)),
  );
  const page = pageNamed(question);
  return readings.find((reading) => 'intents' in reading) ?? (page ? { intents: [page] } : (readings[0] as Reading));
}

const DASH_BETWEEN_DATES = /(?<=\/\d{4}) ?[-–] ?(?=\d{1,2}\/)/g;

const inOneLine = (text: string) => text.replace(/\s+/g, ' ').replace(DASH_BETWEEN_DATES, ' to ').trim();

/** Reads a question by fixed rules. `earlier` is the user's previous question, if the assistant asked back. */
export function readQuestion(question: string, earlier?: string): Reading {
  const together = earlier === undefined ? null : read([earlier, question].map(inOneLine).join(QUESTION_BREAK));
  return together && 'intents' in together ? together : read(inOneLine(question));
}
