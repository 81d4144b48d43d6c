type Values = Readonly<Record<string, unknown>>;

/** Former values of some columns of a record. */
export interface FormerValues extends Values {
  /** First day on which the values no longer applied, as YYYY-MM-DD. */
  readonly until: string;
}

const isSame = (one: Values, other: Values) => Object.keys(one).every((column) => one[column] === other[column]);

/**
 * Adds a change to a record's former values. Only the values at the end of each day are kept, so a mistake that is
 * corrected on the same day leaves no trace.
 */
export function rememberValues(
  past: readonly FormerValues[],
  { before, now, day }: { readonly before: Values; readonly now: Values; readonly day: string },
): readonly FormerValues[] {
  // A device whose clock is behind can give its edit an earlier date than the previous edit has. Both edits then count
  // for the day of the previous edit.
  const last = past.at(-1);
  const entries = last && last.until >= day ? past : [...past, { ...before, until: day }];
  const latest = entries.at(-1);
  return latest && isSame(now, latest) ? entries.slice(0, -1) : entries;
}

/** The values of the columns at the end of a day. */
export const valuesOn = <Kept extends Values>(past: readonly FormerValues[], now: Kept, day: string): Kept =>
  (past.find(({ until }) => day < until) as (FormerValues & Kept) | undefined) ?? now;
