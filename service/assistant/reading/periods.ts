import type { Phrase } from './phrases';

const datesOf = (phrase: Phrase | undefined) =>
  phrase?.kind === 'period' && typeof phrase.period === 'object' ? phrase.period : null;

/**
 * The range of dates that begins at this phrase, and the number of phrases in it: "A to B", "A se B tak", "between A
 * and B".
 */
function rangeAt(phrases: readonly Phrase[], at: number, question: string): [Phrase, number] | null {
  const [first, link, second, close] = phrases.slice(at, at + 4);
  const [from, to] = [datesOf(first)?.from, datesOf(second)?.to];
  if (!first || !link || !second || !from || !to) return null;
  const before = question.slice(0, first.start);
  // "Compare A to B" names two periods, and so does "A and B".
  const spans = link.kind === 'and' ? /between\s+$/i.test(before) : link.kind !== 'to' || !/compare/i.test(before);
  if (!spans || !['to', 'until', 'se', 'and'].includes(link.kind)) return null;
  const place = { start: first.start, end: second.end };
  const range: Phrase =
    from <= to ? { kind: 'period', period: { from, to }, ...place } : { kind: 'impossibleDate', ...place };
  return [range, close?.kind === 'until' ? 4 : 3];
}

/**
 * Whether a period has only a start, as in "from 01/04/2026". Also true for "last month" in "from last month to today",
 * which `rangeAt` cannot join: the assistant then asks which period is meant, instead of answering for two separate
 * periods. The result is ignored if `rangeAt` finds a range.
 */
function isOpenEnded(phrases: readonly Phrase[], at: number): boolean {
  const [before, phrase, after, next] = [phrases[at - 1], ...phrases.slice(at, at + 3)];
  if (phrase?.kind !== 'period') return false;
  if (after?.kind === 'se') return true;
  const dates = datesOf(phrase);
  const isOneDay = dates !== null && dates.from === dates.to;
  return before?.kind === 'from' && (isOneDay || (after?.kind === 'to' && next?.kind === 'period'));
}

/** Joins two dates into a range, and marks periods that have only a start as vague. */
export function withRanges(phrases: readonly Phrase[], question: string): Phrase[] {
  const joined: Phrase[] = [];
  for (let at = 0; at < phrases.length; ) {
    const phrase = phrases[at] as Phrase;
    const alone: Phrase = isOpenEnded(phrases, at) ? { kind: 'vague', start: phrase.start, end: phrase.end } : phrase;
    const [next, count] = rangeAt(phrases, at, question) ?? [alone, 1];
    joined.push(next);
    at += count;
  }
  return joined;
}
