interface MoneyPart {
  readonly id?: string;
  readonly mode: string;
  readonly amountMinor: bigint;
  readonly reference?: string;
  readonly chequeDate?: string;
}

/**
 * The money rows of a payment or document, and its date. For documents, the date includes the time of day, if one is
 * stored.
 */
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
 * Whether a payment or document can be changed although some of its cheques were already deposited or withdrawn
 * (`closed`). The change must keep these cheques and the date. `after` is null for a cancellation or deletion, which is
 * not possible with such cheques.
 */
export const chequesKept = (closed: readonly string[], before: MoneyAt, after: MoneyAt | null): boolean =>
  closed.length === 0 ||
  (after !== null && after.date === before.date && closed.every((rowId) => isSameCheque(rowId, before, after)));
