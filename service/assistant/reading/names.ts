import { hasTopic, type Phrase, QUESTION_BREAK } from './phrases';
import type { Topic } from './wordTable';

export type NameField = 'party' | 'godown' | 'user' | 'item' | 'category' | 'firm' | 'party_group' | 'bank';

export interface QuestionName {
  /** The name as it stands in the question. */
  readonly text: string;
  /** The kind of record that the name belongs to, if the question says so, as in "godown North". */
  readonly field?: NameField;
  /** Whether the question marks this text as a name, e.g. by "for" before it or "ka" after it. */
  readonly anchored: boolean;
  /** Whether the named person did the buying, selling or paying, as in "what did Asha buy". */
  readonly acts?: boolean;
  /** The kind of word before the name, such as "to" or "from". */
  readonly after?: Phrase['kind'];
}

/**
 * Where a known word with a capital letter can be part of the name beside it, like "Sale" in "Asha Sale Corner".
 * "inside" excludes the first word of a question, which has a capital letter anyway.
 */
export type Capitals = 'inside' | 'anywhere' | 'none';

const fieldsAfter: Partial<Record<Topic, NameField>> = {
  godown: 'godown',
  category: 'category',
  firm: 'firm',
  party_group: 'party_group',
  bank: 'bank',
};

const fieldsBefore: Partial<Record<Topic, NameField>> = {
  ...fieldsAfter,
  party: 'party',
  customer: 'party',
  supplier: 'party',
  item: 'item',
  user: 'user',
};

const fieldOf = (phrase: Phrase | undefined, fields: Partial<Record<string, NameField>>) =>
  phrase?.kind === 'topic' ? fields[phrase.topics[0] ?? ''] : undefined;

const asUnknown = (start: number, end: number): Phrase => ({ kind: 'unknown', start, end });

function withCapitals(phrases: readonly Phrase[], question: string, capitals: Capitals): Phrase[] {
  const hasCapital = ({ start, end }: Phrase) => !/(^|\s)\P{Lu}/u.test(question.slice(start, end));
  const mayJoin = (phrase: Phrase) => {
    const beginsSentence = phrase.start === 0 || question[phrase.start - 1] === QUESTION_BREAK;
    if (capitals === 'none' || !hasCapital(phrase) || (beginsSentence && capitals === 'inside')) return false;
    if (phrase.kind === 'filler') return !beginsSentence && question.slice(phrase.start, phrase.end) !== 'I';
    return phrase.kind === 'and' || (phrase.kind === 'topic' && !hasTopic(phrase, ['open']));
  };
  const result = [...phrases];
  const spread = (at: number, beside: Phrase | undefined) => {
    const phrase = result[at] as Phrase;
    if (beside?.kind === 'unknown' && hasCapital(beside) && mayJoin(phrase))
      result[at] = asUnknown(phrase.start, phrase.end);
  };
  for (let at = 0; at < result.length; at += 1) spread(at, result[at - 1]);
  for (let at = result.length - 1; at >= 0; at -= 1) spread(at, result[at + 1]);
  return result;
}

/**
 * Whether known words between two unknown ones can be part of a name: "Nithara and Sons", "two and a half inch", "state
 * bank of india", "2 by 4".
 */
function standsInName(gap: readonly Phrase[], question: string): boolean {
  const [first, second] = gap;
  if (!first) return true;
  if (first.kind === 'by') return !second && /\d\s*$/.test(question.slice(0, first.start));
  if (!second) return ['and', 'of', 'topic'].includes(first.kind);
  const joins = first.kind === 'and' ? second.kind === 'and' : hasTopic(first, ['bank']) && second.kind === 'of';
  return gap.length === 2 && joins;
}

/** Joins the unknown words that belong to one name. */
function joinUnknown(phrases: readonly Phrase[], question: string): Phrase[] {
  const result: Phrase[] = [];
  for (const phrase of phrases) {
    const earlier = result.findLastIndex(({ kind }) => kind === 'unknown');
    const joins = phrase.kind === 'unknown' && earlier >= 0 && standsInName(result.slice(earlier + 1), question);
    const [first] = joins ? result.splice(earlier) : [];
    result.push(first ? asUnknown(first.start, phrase.end) : phrase);
  }
  return result;
}

/**
 * Treats all unknown words as names, and returns them separately from the other phrases. A word that tells the kind of
 * a name, such as "customer", becomes the name's `field`.
 */
export function takeNames(all: readonly Phrase[], question: string, capitals: Capitals) {
  const phrases = joinUnknown(withCapitals(all, question, capitals), question);
  const taken = new Set<Phrase | undefined>();
  const names = phrases.flatMap((phrase, at): QuestionName[] => {
    if (phrase.kind !== 'unknown') return [];
    taken.add(phrase);
    const text = question.slice(phrase.start, phrase.end);
    const [before, after] = [phrases[at - 1], phrases[at + 1]];
    const [fieldAfterName, fieldBeforeName] = [fieldOf(after, fieldsAfter), fieldOf(before, fieldsBefore)];
    if (fieldAfterName ?? fieldBeforeName) {
      taken.add(fieldAfterName ? after : before);
      return [{ text, field: fieldAfterName ?? fieldBeforeName, anchored: true }];
    }
    if (before?.kind === 'by' || after?.kind === 'billed') return [{ text, field: 'user', anchored: true }];
    const acts = after?.kind === 'ne' || /\b(did|has) $/i.test(question.slice(0, phrase.start));
    if (acts) return [{ text, anchored: true, acts }];
    const lead = phrases.slice(0, at).findLast(({ kind }) => kind !== 'filler' && kind !== 'and');
    const anchored = ['for', 'to', 'from', 'of'].includes(lead?.kind ?? '') || ['ka', 'se'].includes(after?.kind ?? '');
    const field = /\bbank\b/i.test(text) ? 'bank' : /\bgodown\b/i.test(text) ? 'godown' : undefined;
    return [{ text, field, anchored: anchored || field !== undefined, after: lead?.kind }];
  });
  return { names, rest: phrases.filter((phrase) => !taken.has(phrase)) };
}
