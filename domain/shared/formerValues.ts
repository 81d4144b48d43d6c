type Values = Readonly<Record<string, unknown>>;

/** What some columns of a record held until a day, which it leaves out. */
export interface FormerValues extends Values {
  /** YYYY-MM-DD. */
  readonly until: string;
}

const isSame = (one: Values, other: Values) => Object.keys(one).every((column) => one[column] === other[column]);

/**
 * The past of a record whose columns change on a day. A day counts as what it ended as: what is put right on the day of the
 * slip leaves no trace.
 */
export function rememberValues(
  past: readonly FormerValues[],
  { before, now, day }: { readonly before: Values; readonly now: Values; readonly day: string },
): readonly FormerValues[] {
  // The edit of a phone with a slow clock still comes after the one that it was made on.
  const last = past.at(-1);
  const entries = last && last.until >= day ? past : [...past, { ...before, until: day }];
  const latest = entries.at(-1);
  return latest && isSame(now, latest) ? entries.slice(0, -1) : entries;
}

/** What the columns held at the end of a day. */
export const valuesOn = <Kept extends Values>(past: readonly FormerValues[], now: Kept, day: string): Kept =>
  (past.find(({ until }) => day < until) as (FormerValues & Kept) | undefined) ?? now;
