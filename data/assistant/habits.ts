/** Something that a user often asks for. A higher `weight` ranks it first: often used, and used lately. */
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

/** Sorts by weight, then by latest use. */
export function compareHabits(a: HabitRank, b: HabitRank): number {
  return b.weight - a.weight || (b.lastAt ?? '').localeCompare(a.lastAt ?? '') || a.key.localeCompare(b.key);
}
