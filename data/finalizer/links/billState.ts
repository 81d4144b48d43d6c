import type { DbReader, Row } from '../../store/database';
import { minor, text } from '../../store/rowReaders';

/** A stored bill with the amounts that settle it. */
export interface BillState {
  readonly bill: Row;
  /** Total of the bill, less the loyalty points redeemed on it. */
  readonly valueMinor: bigint;
  /** Received or paid on the bill itself. */
  readonly receivedMinor: bigint;
  /** Paid by linked payments. */
  readonly paidMinor: bigint;
  /** Set off against other bills. */
  readonly setOffMinor: bigint;
  /** The part that is settled by the payment or bill in `settledBy`, a parameter of `billStates`. */
  readonly ownMinor: bigint;
  /** The most that the payment or bill in `settledBy` may settle: the open amount plus `ownMinor`. */
  readonly openMinor: bigint;
}

const BILLS_SQL = `SELECT i.*,
    (SELECT SUM(a.amount_minor) FROM payment_allocations a
      WHERE a.invoice_id = i.id AND a.deleted_at IS NULL) AS paid_minor,
    (SELECT SUM(a.amount_minor) FROM payment_allocations a
      WHERE a.invoice_id = i.id AND a.deleted_at IS NULL AND a.payment_id = ?) AS own_paid_minor,
    (SELECT SUM(l.amount_minor) FROM bill_links l
      WHERE (l.receivable_invoice_id = i.id OR l.payable_invoice_id = i.id) AND l.deleted_at IS NULL) AS set_off_minor,
    (SELECT SUM(l.amount_minor) FROM bill_links l
      WHERE (l.receivable_invoice_id = i.id OR l.payable_invoice_id = i.id) AND l.deleted_at IS NULL
        AND ? IN (l.receivable_invoice_id, l.payable_invoice_id)) AS own_set_off_minor
  FROM invoices i`;

/**
 * Reads bills with their links in one statement. `settledBy` is the payment or bill for which `ownMinor` and
 * `openMinor` are calculated. A bill that does not exist is missing from the result.
 */
export async function billStates(
  db: DbReader,
  billIds: readonly string[],
  settledBy: { readonly paymentId?: string; readonly billId?: string } = {},
): Promise<Map<string, BillState>> {
  if (billIds.length === 0) return new Map();
  const rows = await db.getAll(`${BILLS_SQL} WHERE i.id IN (${billIds.map(() => '?').join(', ')})`, [
    settledBy.paymentId ?? '',
    settledBy.billId ?? '',
    ...billIds,
  ]);
  return new Map(rows.map((row) => [text(row, 'id'), stateOf(row)]));
}

function stateOf(bill: Row): BillState {
  const valueMinor = minor(bill, 'grand_total_minor') - minor(bill, 'loyalty_value_minor');
  const receivedMinor = minor(bill, 'received_minor');
  const paidMinor = minor(bill, 'paid_minor');
  const setOffMinor = minor(bill, 'set_off_minor');
  const ownMinor = minor(bill, 'own_paid_minor') + minor(bill, 'own_set_off_minor');
  const openMinor = valueMinor - receivedMinor - paidMinor - setOffMinor + ownMinor;
  return { bill, valueMinor, receivedMinor, paidMinor, setOffMinor, ownMinor, openMinor };
}
