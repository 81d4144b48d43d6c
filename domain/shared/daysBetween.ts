const DAY_MS = 86_400_000;

/** Number of days from one date to another. Below 0 if `to` is the earlier one. */
export const daysBetween = (from: string, to: string): number =>
  Math.round((Date.parse(to) - Date.parse(from)) / DAY_MS);
