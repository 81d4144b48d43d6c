import { posts } from '@/data/finalizer/kinds';
import type { TableName } from '@/data/schema/schema';
import { minor } from '@/data/store/rowReaders';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { RowData } from '../../store/companyRows';
import { isDraft, isEnded, type RecordTable, type SavedRecord, type Upload, type Written } from '../upload';

/** The `source_type` of the postings that belong to each kind of record. */
const sourceTypes: Readonly<Record<RecordTable, string>> = {
  invoices: 'invoice',
  payments: 'payment',
  cash_transfers: 'transfer',
  stock_transfers: 'transfer',
};

/** The record with this id, if the transaction saves it in one of these tables, and not as a draft. */
function booked(upload: Upload, id: unknown, ...tables: RecordTable[]): SavedRecord | undefined {
  const record = upload.record(id);
  return record && tables.includes(record.table) && !isDraft(record.after) ? record : undefined;
}

/** Whether the transaction cancels or deletes the bill that used an order's advance, and so reverses the advance. */
function endsAdvance(upload: Upload, orderId: unknown): boolean {
  return upload.rowsWith('document_links', 'source_id', orderId).some(({ data }) => {
    const bill = booked(upload, data.bill_id, 'invoices');
    return bill?.op === 'PATCH' && isEnded(bill.after);
  });
}

function isPosting(upload: Upload, { source_id: id, source_type: type }: RowData, ...tables: RecordTable[]): boolean {
  const record = booked(upload, id, ...tables);
  if (type === 'reversal') return record ? record.op === 'PATCH' : endsAdvance(upload, id);
  if (!record || type !== sourceTypes[record.table]) return false;
  return record.table !== 'invoices' || posts(`${record.after.doc_type}`, minor(record.after, 'received_minor'));
}

/**
 * Whether a movement of goods belongs to a record that the transaction saves. Orders only post their advance, and move
 * no goods.
 */
const movesGoods = (upload: Upload, row: RowData, ...tables: RecordTable[]) =>
  isPosting(upload, row, ...tables) && !DocTypeSets.orders.has(`${upload.row('invoices', row.source_id)?.doc_type}`);

/**
 * Lines, taxes and revisions may only change together with their bill. Otherwise a change could avoid the bill's own
 * checks, e.g. for a locked period.
 */
function isBillPart(upload: Upload, row: RowData): boolean {
  const bill = upload.record(row.invoice_id);
  return bill?.table === 'invoices' && (bill.op === 'PUT' || 'revision' in bill.data || isDraft(bill.after));
}

function isPoints(upload: Upload, row: RowData): boolean {
  const bill = booked(upload, row.invoice_id, 'invoices');
  if (!bill || !DocTypeSets.loyalty.has(`${bill.after.doc_type}`)) return false;
  return bill.op === 'PATCH' || row.party_id === bill.after.party_id;
}

/**
 * Whether a change deletes or reduces a link. Anybody who may edit or cancel the bill may do so, without a permission
 * for the payment.
 */
const frees = ({ before, after }: Written) =>
  Boolean(after?.deleted_at) || (before !== null && minor(after ?? {}, 'amount_minor') < minor(before, 'amount_minor'));

const parts: Partial<Record<TableName, (upload: Upload, row: RowData, change: Written) => boolean>> = {
  journal_entries: (upload, row) => isPosting(upload, row, 'invoices', 'payments', 'cash_transfers'),
  // The journal entry of these lines is checked instead. Lines without their entry are refused.
  journal_lines: () => true,
  stock_movements: (upload, row) => movesGoods(upload, row, 'invoices', 'stock_transfers'),
  serial_movements: (upload, row) => movesGoods(upload, row, 'invoices'),
  loyalty_ledger: isPoints,
  invoice_lines: isBillPart,
  invoice_taxes: isBillPart,
  invoice_revisions: isBillPart,
  document_links: (upload, row) => booked(upload, row.bill_id, 'invoices')?.op === 'PUT',
  stock_transfer_lines: (upload, row) => booked(upload, row.transfer_id, 'stock_transfers')?.op === 'PUT',
  payment_allocations: (upload, row, change) =>
    Boolean(
      booked(upload, row.payment_id, 'payments') || (frees(change) && booked(upload, row.invoice_id, 'invoices')),
    ),
  bill_links: (upload, row) =>
    [row.receivable_invoice_id, row.payable_invoice_id].some((id) => booked(upload, id, 'invoices')),
};

/**
 * Whether a row is part of a record that the same transaction saves. The permission for that record then covers the
 * row.
 */
export const belongsToRecord = (upload: Upload, change: Written, row: RowData): boolean =>
  parts[change.table]?.(upload, row, change) ?? false;
