/** One thing that a user asks for, and how much it counts today. */
export interface HabitRank {
  readonly key: string;
  readonly count: number;
  readonly lastAt: string | null;
  readonly weight: number;
}

const dayMs = 86_400_000;

/** What a habit still weighs: half of its count for each half-life since its last use. */
export function decayedWeight(count: number, lastAt: string | null, now: Date, halfLifeDays: number): number {
  if (count <= 0) return 0;
  if (halfLifeDays <= 0) return count;
  const age = (Number(now) - Date.parse(lastAt ?? '')) / dayMs;
  return count * 0.5 ** (Math.max(age || 0, 0) / halfLifeDays);
}

/** The weightiest first; of equal ones that used last. */
export function compareHabits(a: HabitRank, b: HabitRank): number {
  return b.weight - a.weight || (b.lastAt ?? '').localeCompare(a.lastAt ?? '') || a.key.localeCompare(b.key);
}
