/**
 * Something that a user has asked for or chosen, e.g. a report. The `weight` is high for a habit that was used often
 * and recently.
 */
export interface HabitRank {
  readonly key: string;
  readonly count: number;
  readonly lastAt: string | null;
  readonly weight: number;
}

const dayMs = 86_400_000;

/** A habit's count, halved for each half-life since its last use. */
export function decayedWeight(count: number, lastAt: string | null, now: Date, halfLifeDays: number): number {
  if (count <= 0) return 0;
  if (halfLifeDays <= 0) return count;
  const age = (Number(now) - Date.parse(lastAt ?? '')) / dayMs;
  return count * 0.5 ** (Math.max(age || 0, 0) / halfLifeDays);
}

/** Compares two habits for sorting: the one with the higher weight comes first, or else the one that was used later. */
export function compareHabits(a: HabitRank, b: HabitRank): number {
  return b.weight - a.weight || (b.lastAt ?? '').localeCompare(a.lastAt ?? '') || a.key.localeCompare(b.key);
}
