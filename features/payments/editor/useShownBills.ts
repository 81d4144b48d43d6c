import { useState } from 'react';
import type { PaymentEditorModel } from './usePaymentEditor';

/** A thousand cards take a second to draw, and would bury the fields under them. */
const FIRST_BILLS = 50;

/** The oldest open bills, and of the later ones those that were linked on purpose or are wrong. */
export function useShownBills({ rows, state }: Pick<PaymentEditorModel, 'rows' | 'state'>) {
  const [limit, setLimit] = useState(FIRST_BILLS);
  // A card stays once it is there: emptying its box must not take it from under the finger.
  const [kept, setKept] = useState<ReadonlySet<string>>(new Set());
  const wanted = rows
    .slice(limit)
    .filter(({ invoiceId, linked, error }) => ((linked && !state.auto) || error) && !kept.has(invoiceId));
  if (wanted.length > 0) setKept(new Set([...kept, ...wanted.map(({ invoiceId }) => invoiceId)]));

  const shown = rows.filter(({ invoiceId }, at) => at < limit || kept.has(invoiceId));
  return { shown, hidden: rows.length - shown.length, showMore: () => setLimit(limit * 2) };
}
