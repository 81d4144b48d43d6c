import type { CompareDirection } from '@/core/assistant/answerViews';
import { Decimal, fixedString } from '@/domain/money/decimal';
import { periodChange } from '@/domain/money/periodChange';
import { compareText } from '@/domain/shared/compareText';
import type { CardFacts, CompareFact } from './compareFacts';

/** The types of figure that can be compared, with the number of their decimals. */
const placesOf = { money: 2, balance: 2, count: 4, qty: 4 } as const;

type ComparedType = keyof typeof placesOf;

export interface ComparedFact extends CompareFact {
  readonly index: number;
  readonly type: ComparedType;
}

export interface Comparison extends Pick<ComparedFact, 'report' | 'metric' | 'label' | 'type'> {
  /** Oldest first. */
  readonly entries: readonly ComparedFact[];
  /** The newest value minus the oldest. */
  readonly diff: string;
  readonly direction: CompareDirection;
  /** Null unless there are exactly two periods and the older value is above zero. */
  readonly pct: string | null;
  /** Index of the card that shows the comparison. */
  readonly host: number;
}

const takesPart = (fact: CompareFact | null | undefined): fact is CompareFact & { type: ComparedType } =>
  !!fact && Object.hasOwn(placesOf, fact.type) && /^-?\d+(\.\d+)?$/.test(fact.value.trim());

/** The largest group of comparable facts. Among groups of equal size, the one whose first card comes first. */
function largestGroup(facts: CardFacts): ComparedFact[] {
  const groups = new Map<string, ComparedFact[]>();
  // `Object.entries` lists integer keys in ascending order, so the cards are in their order.
  for (const [index, fact] of Object.entries(facts)) {
    if (!takesPart(fact)) continue;
    const key = JSON.stringify([fact.report, fact.scope, fact.metric, fact.type]);
    const group = groups.get(key) ?? [];
    if (group.some(({ from, to }) => from === fact.from && to === fact.to)) continue;
    groups.set(key, [...group, { ...fact, index: Number(index) }]);
  }
  return [...groups.values()].reduce((largest, group) => (group.length > largest.length ? group : largest), []);
}

/** Compares cards that show the same figure for different periods. Returns null if there are no two such cards. */
export function reportCompare(facts: CardFacts): Comparison | null {
  const entries = largestGroup(facts).sort((a, b) => compareText(a.to, b.to) || compareText(a.from, b.from));
  const [oldest, newest] = [entries[0], entries.at(-1)];
  if (!oldest || !newest || oldest === newest) return null;

  const { report, metric, label, type } = oldest;
  const places = placesOf[type];
  const [before, after] = [new Decimal(oldest.value.trim()), new Decimal(newest.value.trim())];
  const units = (value: Decimal) => BigInt(value.times(10 ** places).toFixed(0));
  const diff = after.minus(before);
  return {
    report,
    metric,
    label,
    type,
    entries,
    diff: places === placesOf.money ? fixedString(diff, places) : diff.toFixed(),
    direction: diff.isZero() ? 'same' : diff.isNegative() ? 'down' : 'up',
    pct: entries.length === 2 && before.gt(0) ? periodChange(units(after), units(before)) : null,
    host: Math.min(...entries.map(({ index }) => index)),
  };
}
