import { minor } from '@/data/store/rowReaders';
import { sql, sqlList } from '@/data/store/sql';
import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import { Accounts } from '@/domain/ledger/accounts';
import { DISCOUNT_MODE } from '@/domain/payments/receiptModes';
import { chosenDocuments, chosenPayments, purchaseSide, salesSide } from '../books/chosen';
import type { MoneyPart } from '../books/moneyParts';
import { documentRows, paymentRows, type RecordRow } from '../books/records';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byDate, sidedSums, sumOfTypes } from '../engine/sums';

/** The party's balance before the period, and the change of the balance by each record of the period. */
async function movements(asked: Asked) {
  const { companyId, params, from, to } = asked;
  // An opening balance has no row of its own. It counts as `opening` even if it is dated within the period.
  const rows = await rowsOf(
    asked,
    sql`SELECT CASE WHEN e.entry_date >= ${from} AND e.source_type IN ('invoice', 'payment', 'reversal')
          THEN e.source_id END AS id, SUM(l.debit_minor - l.credit_minor) AS net
      FROM journal_lines l CROSS JOIN journal_entries e ON e.id = l.entry_id
      WHERE l.company_id = ${companyId} AND l.party_id = ${params.party_id ?? ''} AND l.account_code IN ('AR', 'AP')
        AND e.entry_date <= ${to} GROUP BY 1`,
  );
  const moved = new Map(rows.map((row) => [row.id, minor(row, 'net')]));
  return { opening: moved.get(null) ?? 0n, moved };
}

/**
 * Debit and credit of a record. The total of a bill is on one side, and the amount settled on the bill itself on the
 * other. A payment has only one side.
 */
function sides({ type, total, payment_types: money }: RecordRow, moved: bigint): Cells {
  if (total === null || !(DocTypeSets.posting.has(type) || type.startsWith('payment'))) return {};
  if (type === 'payment_in') return { credit: -moved, money_in: total };
  if (type === 'payment_out') return { debit: moved, money_out: total };
  const taken = money.reduce((sum, { amount }) => sum + amount, 0n);
  return moneyWay(type) === 'in'
    ? { debit: total, credit: total - moved || null, money_in: taken }
    : { credit: total, debit: total + moved || null, money_out: taken };
}

/**
 * A payment's discount, to list beside its modes. The balance changes by the discount, too, so the statement would
 * otherwise not add up.
 */
const discountPart = ({ discount }: RecordRow): MoneyPart[] =>
  typeof discount === 'bigint' && discount > 0n
    ? [{ key: DISCOUNT_MODE, mode: DISCOUNT_MODE, bank: null, reference: null, amount: discount }]
    : [];

/**
 * The cells of challans and orders, which do not change what the party owes. An order's advance is shown both as debit
 * and as credit.
 */
function withoutEffect({ type, status, received }: RecordRow): Cells {
  if (DocTypeSets.posting.has(type) || type.startsWith('payment') || status === 'cancelled') return {};
  const advance = type === 'challan' ? null : received;
  return { weight: 0, status: null, received: advance, txn_balance: null, debit: advance, credit: advance };
}

/**
 * Includes the row in sums. An order's advance is shown both as debit and as credit, so it must also count in the
 * totals of these two columns.
 */
const counted = (row: Cells): Cells => ({ ...row, weight: 1 });

/** Orders with the advance that each had at the end of the period, even if it was used or paid back since. */
async function ordersWithAdvance(asked: Asked): Promise<RecordRow[]> {
  const orders = await documentRows(asked, chosenDocuments(asked, [...DocTypeSets.orders]));
  const rows = await rowsOf(
    asked,
    sql`SELECT e.source_id, ABS(SUM(l.debit_minor - l.credit_minor)) AS advance
      FROM json_each(${JSON.stringify(orders.map(({ id }) => id))}) record
        CROSS JOIN journal_entries e ON e.source_id = record.value CROSS JOIN journal_lines l ON l.entry_id = e.id
      WHERE e.entry_date <= ${asked.to} AND +l.account_code IN (${sqlList([Accounts.orderAdvIn, Accounts.orderAdvOut])})
      GROUP BY 1`,
  );
  const advances = new Map(rows.map((row) => [row.source_id, minor(row, 'advance')]));
  return orders.flatMap((row) => {
    const received = advances.get(row.id);
    return received ? [{ ...row, doc_type: row.type, status: 'open', total: row.agreed ?? null, received }] : [];
  });
}

export const partyStatement: Report = async (asked) => {
  const docTypes = [...DocTypeSets.posting, ...(asked.params.with_challans ? ['challan'] : [])];
  const documents = await documentRows(asked, chosenDocuments(asked, docTypes));
  const orders = await ordersWithAdvance(asked);
  const payments = await paymentRows(asked, chosenPayments(asked));
  const { opening, moved } = await movements(asked);
  let balance = opening;
  const rows = byDate([...documents, ...orders, ...payments]).map((row): Cells => {
    const net = moved.get(row.id) ?? 0n;
    balance += net;
    return {
      ...row,
      ...sides(row, net),
      payment_types: [...row.payment_types, ...discountPart(row)],
      // As in the app's list for a party, a partly used payment is called "unused".
      status: row.type.startsWith('payment') && row.status === 'partial' ? 'unused' : row.status,
      txn_balance: row.balance,
      receivable_balance: balance >= 0n ? balance : null,
      payable_balance: balance < 0n ? -balance : null,
      running_balance: balance,
      payment_ref: row.payment_types.flatMap(({ reference }) => reference ?? []).join(', '),
      ...withoutEffect(row),
    };
  });
  const simple = balance < 0n ? 'payable_balance' : 'receivable_balance';
  const column = asked.params.view === 'accounting' ? 'running_balance' : simple;
  return {
    rows,
    figures: (shown) => ({
      opening_balance: opening,
      total_sale: sumOfTypes(shown, salesSide),
      total_purchase: sumOfTypes(shown, purchaseSide),
      total_expense: sumOfTypes(shown, ['expense']),
      ...sidedSums(shown, 'money_in', 'money_out'),
      closing_balance: balance,
    }),
    // `total`, `received` and `txn_balance` have no sum, since they mix bills and payments: the total of a paid bill
    // would count again with its payment.
    totals: (shown) => ({
      total: null,
      received: null,
      txn_balance: null,
      ...sidedSums(shown.map(counted), 'debit', 'credit'),
    }),
    footer: [{ id: 'closing_balance', column, value: column === 'payable_balance' ? -balance : balance }],
  };
};
