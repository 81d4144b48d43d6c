interface MoneyPart {
  readonly id?: string;
  readonly mode: string;
  readonly amountMinor: bigint;
  readonly reference?: string;
  readonly chequeDate?: string;
}

/** The money of a payment or document at a time: for documents the date and the time of day. */
export interface MoneyAt {
  readonly date: string;
  readonly rows: readonly MoneyPart[];
}

function isSameCheque(rowId: string, before: MoneyAt, after: MoneyAt): boolean {
  const [old, now] = [before, after].map(({ rows }) => rows.find((row) => (row.id ?? '') === rowId));
  return (
    old !== undefined &&
    now?.mode === 'cheque' &&
    now.amountMinor === old.amountMinor &&
    (now.reference ?? '').trim() === (old.reference ?? '').trim() &&
    (now.chequeDate ?? '') === (old.chequeDate ?? '')
  );
}

/**
 * A cheque that the bank has taken stays as it is, and so does the date of its record. `closed` names the money rows of such
 * cheques; without `after` the record is about to end.
 */
export const chequesKept = (closed: readonly string[], before: MoneyAt, after: MoneyAt | null): boolean =>
  closed.length === 0 ||
  (after !== null && after.date === before.date && closed.every((rowId) => isSameCheque(rowId, before, after)));
