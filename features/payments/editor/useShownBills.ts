import { useState } from 'react';
import type { PaymentEditorModel } from './usePaymentEditor';

/**
 * The number of bills that are shown at first. A thousand bills would be slow to draw, and push the fields below them
 * far down.
 */
const FIRST_BILLS = 50;

/** The bills that the form shows: the oldest ones, and some later ones, e.g. those that the user has linked. */
export function useShownBills({ rows, state }: Pick<PaymentEditorModel, 'rows' | 'state'>) {
  const [limit, setLimit] = useState(FIRST_BILLS);
  // Bills beyond `limit` that were shown because they were linked or had an error. They stay visible: otherwise a bill
  // would disappear while the user clears its amount.
  const [pinnedIds, setPinnedIds] = useState<ReadonlySet<string>>(new Set());
  const toPin = rows
    .slice(limit)
    .filter(({ invoiceId, linked, error }) => ((linked && !state.auto) || error) && !pinnedIds.has(invoiceId));
  if (toPin.length > 0) setPinnedIds(new Set([...pinnedIds, ...toPin.map(({ invoiceId }) => invoiceId)]));

  const shown = rows.filter(({ invoiceId }, at) => at < limit || pinnedIds.has(invoiceId));
  return { shown, hidden: rows.length - shown.length, showMore: () => setLimit(limit * 2) };
}
