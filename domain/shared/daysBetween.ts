const DAY_MS = 86_400_000;

/** Whole days from one day to another; below 0 when that lies before. */
export const daysBetween = (from: string, to: string): number =>
  Math.round((Date.parse(to) - Date.parse(from)) / DAY_MS);
