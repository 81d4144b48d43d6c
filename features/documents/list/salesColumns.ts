/*
 * Defines the columns of the sales and purchases tables once, and derives from them which columns
 * a table has, how they are labelled and filtered, and what a row shows in them. One constant
 * holds order, label and kind, so a new column starts there and then needs a cell in
 * salesRowCells. Filter options and cells build the ids of transaction types in the same way,
 * which keeps a filter's labels equal to those in the rows. Nothing here keeps state: the day, the
 * translator and the bank accounts are passed in.
 */
import type { PlainMessageId, T } from '@/core/messages/useT';
import { invoiceListStatuses } from '@/data/documents/invoiceFilter';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { daysBetween } from '@/domain/shared/daysBetween';
import { type StatusView, saleStatus } from '../../shared/documents/saleStatus';
import type { FilterColumn, FilterOption } from '../../shared/lists/columnFilters';
import { partyTxnTime, partyTxnTypeLabel } from '../../shared/parties/partyTransactions';
import { modesWithoutBank } from '../../shared/payments/paymentModes';
import { absAmount } from '../../shared/values/amounts';
import { dmyDate } from '../../shared/values/dmyDate';

/** The table shows the columns in this order. */
const columns = {
  date: { label: 'stb_colDate', kind: 'date' },
  number: { label: 'stb_colNumber', kind: 'text' },
  party: { label: 'stb_colParty', kind: 'text' },
  txn: { label: 'stb_colTxn', kind: 'list' },
  payment_type: { label: 'stb_colPaymentType', kind: 'list' },
  amount: { label: 'stb_colAmount', kind: 'number' },
  loyalty: { label: 'stb_colLoyalty', kind: 'number' },
  balance: { label: 'stb_colBalance', kind: 'number' },
  due: { label: 'stb_colDue', kind: 'date' },
  status: { label: 'stb_colStatus', kind: 'status' },
} as const;

export type SalesColumnId = keyof typeof columns;

/**
 * Object.keys returns these names in the order in which they are written above, and that order
 * becomes the table's.
 */
const columnIds = Object.keys(columns) as SalesColumnId[];

/**
 * Serves both the options of the status filter and the cells, so it needs a key for each id in
 * invoiceListStatuses. A cell of an overdue bill does not use it, as its text contains the number
 * of days.
 */
const statusLabels = {
  unpaid: 'sales_statusUnpaid',
  partial: 'ptx_statusPartial',
  paid: 'sales_statusPaid',
  cancelled: 'sales_statusCancelled',
  overdue: 'sales_statusOverdue',
  overdue_30: 'report_statusOverdue30',
  overdue_60: 'report_statusOverdue60',
  overdue_90: 'report_statusOverdue90',
} as const;

/** Types of document whose list is a table with column filters and an export. */
export const isTableDocType = (docType: string): docType is 'sale' | 'purchase' =>
  docType === 'sale' || docType === 'purchase';

export function salesTableColumns(docType: string, loyaltyOn: boolean): SalesColumnId[] {
  const ofSales = docType !== 'purchase';
  // A purchase loses txn and loyalty, which leaves 8 of the 10 columns. A sale loses only loyalty,
  // and only while points are off.
  return columnIds.filter((id) => (id !== 'txn' || ofSales) && (id !== 'loyalty' || (ofSales && loyaltyOn)));
}

export const salesColumnLabel = (id: SalesColumnId, docType: string): PlainMessageId =>
  id === 'balance' && docType === 'purchase' ? 'stb_colBalanceDue' : columns[id].label;

/**
 * Covers all columns, even those that salesTableColumns leaves out for this type, so a lookup by
 * id finds an entry in either case. Columns without a list of choices have undefined options.
 */
export function salesFilterColumns(
  docType: string,
  t: T,
  banks: readonly { readonly id: string; readonly name: string }[],
): Readonly<Record<SalesColumnId, FilterColumn>> {
  const options: Partial<Record<SalesColumnId, FilterOption[]>> = {
    txn: [docType, `${docType}_cancelled`].map((id) => ({ id, label: partyTxnTypeLabel(id, t) })),
    payment_type: [
      ...modesWithoutBank.map(({ id, label }) => ({ id, label: t(label) })),
      ...banks.map(({ id, name }) => ({ id, label: name })),
    ],
    status: invoiceListStatuses.map((id) => ({ id, label: t(statusLabels[id]) })),
  };
  const column = (id: SalesColumnId) => ({
    id,
    label: salesColumnLabel(id, docType),
    kind: columns[id].kind,
    options: options[id],
  });
  return Object.fromEntries(columnIds.map((id) => [id, column(id)])) as Record<SalesColumnId, FilterColumn>;
}

function statusCell(row: InvoiceListRow, today: string, t: T): Pick<StatusView, 'tone' | 'icon'> & { text: string } {
  const { status, tone, icon } = saleStatus(row, today);
  if (status === 'overdue') {
    // Without a due date the days are counted from today to today rather than from null.
    return { text: t('stb_statusOverdueDays', { n: daysBetween(row.dueDate ?? today, today) }), tone: 'warning', icon };
  }
  // Only unpaid gets a tone of its own here; the other statuses keep the one from saleStatus.
  return { text: t(statusLabels[status]), tone: status === 'unpaid' ? 'danger' : tone, icon };
}

/** If a purchase has its supplier's number, that number is shown first and the shop's own number below. */
export const billNoOf = ({ number, supplierBillNo }: Pick<InvoiceListRow, 'number' | 'supplierBillNo'>) =>
  supplierBillNo ? { main: supplierBillNo, sub: number } : { main: number, sub: null };

export type SaleRowCells = ReturnType<typeof salesRowCells>;

export function salesRowCells(row: InvoiceListRow, today: string, t: T) {
  const cancelled = row.status === 'cancelled';
  // A cancelled document has null instead of a figure, which a reader can tell apart from a real
  // amount of zero.
  const figure = (minor: bigint) => (cancelled ? null : absAmount(minor));
  const day = dmyDate(row.docDate);
  const time = partyTxnTime({ time: row.docTime, createdAt: row.createdAt });
  const { main, sub } = billNoOf(row);
  // The due date is filled only while something is still owed, so a paid bill has an empty text
  // there even if its row has a date. Without a time, the date stands alone and has no trailing
  // comma.
  return {
    date: time ? `${day}, ${time}` : day,
    day,
    time,
    number: main,
    numberSub: sub,
    txn: partyTxnTypeLabel(cancelled ? `${row.docType}_cancelled` : row.docType, t),
    amount: figure(row.grandTotalMinor),
    loyalty: figure(row.loyaltyValueMinor),
    balance: figure(row.balanceMinor),
    due: !cancelled && row.balanceMinor > 0n && row.dueDate ? dmyDate(row.dueDate) : '',
    status: statusCell(row, today, t),
    cancelled,
  };
}
