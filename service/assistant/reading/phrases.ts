import { isRealDay } from '@/domain/shared/dateShape';
import { type Lexicon, type Meaning, westernDigits, wordKey } from './lexicon';

/** One or more words of a question that have one meaning, and their position in the text. */
export type Phrase = Meaning & { readonly start: number; readonly end: number };

/**
 * Separates an earlier question from the reply to it. It never occurs within a question, where all white space is
 * replaced by spaces.
 */
export const QUESTION_BREAK = '\n';

/** The most words that a phrase of the lexicon has. */
const LONGEST_PHRASE = 4;

// A word ends at punctuation, at a possessive "'s", and at a hyphen before another word. An inch mark belongs to its
// number.
const WORD =
  /\n|&|['’]s(?![\p{L}\p{N}])|[\p{L}\p{N}](?:(?!['’]s(?![\p{L}\p{N}])|(?<=[\p{L}\p{M}])-\p{L})[^\s,;?!।()“”]|(?<=\d)”)*(?<![.:'’])(?<!\D")/giu;

const DATE = /^(\d{1,2})[/.-](\d{1,2})[/.-](\d{4})$/;

interface Word {
  readonly text: string;
  readonly key: string;
  readonly start: number;
  readonly end: number;
}

const twoDigits = (value: string | number) => String(value).padStart(2, '0');

function dateIn(word: string): Meaning | null {
  const [, day, month, year] = DATE.exec(westernDigits(word)) ?? [];
  if (!day || !month) return null;
  const date = `${year}-${twoDigits(month)}-${twoDigits(day)}`;
  return isRealDay(date) ? { kind: 'period', period: { from: date, to: date } } : { kind: 'impossibleDate' };
}

function wholeMonth(year: string, month: number): Meaning {
  const days = new Date(Date.UTC(Number(year), month, 0)).getUTCDate();
  const prefix = `${year}-${twoDigits(month)}`;
  return { kind: 'period', period: { from: `${prefix}-01`, to: `${prefix}-${days}` } };
}

/** The meaning of the longest known phrase at the start of the words, and the number of words in it. */
function firstPhrase(words: readonly Word[], lexicon: Lexicon): [Meaning, number] {
  if (words[0]?.text === QUESTION_BREAK) return [{ kind: 'filler' }, 1];
  const date = dateIn(words[0]?.text ?? '');
  if (date) return [date, 1];
  for (let count = words.length; count > 0; count -= 1) {
    const keys = words.slice(0, count).map(({ key }) => key);
    const meaning = lexicon.get(keys.join(''));
    if (!meaning) continue;
    const next = words[count]?.key ?? '';
    if (meaning.kind === 'month' && /^20\d\d$/.test(next)) return [wholeMonth(next, meaning.month), count + 1];
    return [meaning, count];
  }
  return [{ kind: 'unknown' }, 1];
}

export function phrasesOf(question: string, lexicon: Lexicon): Phrase[] {
  const words = [...question.matchAll(WORD)].map(({ 0: text, index }) => ({
    text,
    key: wordKey(text),
    start: index,
    end: index + text.length,
  }));
  const phrases: Phrase[] = [];
  for (let at = 0; at < words.length; ) {
    const [meaning, count] = firstPhrase(words.slice(at, at + LONGEST_PHRASE), lexicon);
    phrases.push({ ...meaning, start: words[at]?.start ?? 0, end: words[at + count - 1]?.end ?? 0 });
    at += count;
  }
  return phrases;
}

export const hasTopic = (phrase: Phrase | undefined, topics: readonly string[]) =>
  phrase?.kind === 'topic' && phrase.topics.some((topic) => topics.includes(topic));
