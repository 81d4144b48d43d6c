import { v7 } from 'uuid';
import { OTHER_RECORD, type RefusalReason } from '@/data/rejections/reasons';
import type { TableName } from '@/data/schema/schema';
import { type RowData, readRow, replaceRow } from '../store/companyRows';
import type { Store } from '../store/store';
import { labelOf, refusedAmong } from './refusedNames';
import { editedColumns, isDraft, type Sender } from './upload';
import type { Change } from './uploadBody';

/** The number with which the device's number series should continue. */
export interface SeriesReset {
  readonly seriesId: string;
  readonly next: number;
}

/** The reason for a refusal. If it is thrown while an upload is applied, all changes of the upload are rolled back. */
export class Refusal extends Error {
  override name = 'Refusal';
  readonly reason: RefusalReason;
  readonly series: SeriesReset | null;

  constructor(reason: RefusalReason, message: string, series: SeriesReset | null = null) {
    super(message);
    this.reason = reason;
    this.series = series;
  }
}

/** The record that a refused transaction is about, with the data that the device needs to undo the transaction. */
interface Subject {
  readonly id: string;
  readonly docType: string;
  readonly payload?: object;
  readonly isNew?: boolean;
}

/**
 * The main kinds of record, for the notice of a refusal. If a refused transaction contains several of them, the notice
 * names the first in this list, e.g. the bill and not its links.
 */
const records: readonly { table: TableName; member?: string; docType: (row: RowData) => string }[] = [
  { table: 'invoices', member: 'invoice', docType: (row) => `${row.doc_type ?? ''}` },
  { table: 'payments', member: 'payment', docType: (row) => (row.kind === 'out' ? 'payment_out' : 'payment_in') },
  { table: 'cash_transfers', member: 'transfer', docType: () => 'cash_transfer' },
  { table: 'stock_transfers', member: 'stock_transfer', docType: () => 'stock_transfer' },
  { table: 'bill_links', docType: () => 'bill_link' },
  { table: 'document_links', docType: () => 'document_link' },
];

/**
 * Tables that the app fills by itself beside the user's changes. Users would not miss these rows, so a notice names one
 * only if the transaction contains nothing else.
 */
const automaticTables: ReadonlySet<TableName> = new Set<TableName>([
  'ai_aliases',
  'ai_habits',
  'item_code_series',
  'number_series',
  'party_item_rates',
]);

function subjectOf(store: Store, sender: Sender, changes: readonly Change[]): Subject {
  const stored = (table: TableName, id: unknown) => readRow(store, sender.companyId, table, `${id}`);
  const rowOf = ({ table, id, data }: Change) => ({ ...stored(table, id), ...data });
  const nameOf = (table: TableName, id: unknown) =>
    labelOf(stored(table, id) ?? {}) || (refusedAmong(store, sender, [id])[0]?.label ?? '');
  const saved = changes.filter(({ op }) => op !== 'DELETE');

  for (const { table, member, docType } of records) {
    const change = saved.find((one) => one.table === table);
    if (!change) continue;
    // If the notice called a stored record new, the device would remove it.
    const storedRecord = stored(table, change.id);
    const isNew = change.op === 'PUT' && (!storedRecord || isDraft(storedRecord));
    return {
      id: change.id,
      docType: docType(rowOf(change)),
      ...(member && { payload: { [member]: { Op: isNew ? 'PUT' : 'PATCH' } } }),
      isNew,
    };
  }
  const moves = saved.filter(({ table, op }) => table === 'stock_movements' && op === 'PUT');
  if (moves[0]) {
    const { source_id: id, item_id: itemId } = moves[0].data;
    const stock = moves.map(({ id, data }) => ({ Data: { id, ...data } }));
    return { id: `${id}`, docType: 'stock_event', payload: { stock, name: nameOf('items', itemId) } };
  }
  const allocation = saved.find(({ table }) => table === 'payment_allocations');
  if (allocation) {
    const id = `${rowOf(allocation).payment_id}`;
    const kind = stored('payments', id)?.kind;
    return { id, docType: kind === 'out' ? 'payment_out' : 'payment_in', payload: { payment: { Op: 'PATCH' } } };
  }
  const entry = saved.find(({ table }) => table === 'journal_entries')?.data;
  const isPartyEdited = saved.some((change) => change.table === 'parties' && editedColumns(change).length > 0);
  if (`${entry?.source_type}`.startsWith('party_opening') && !isPartyEdited && stored('parties', entry?.source_id)) {
    return { id: `${entry?.source_id}`, docType: 'party_opening' };
  }
  const ownField = saved.find(({ table, data }) => table === 'custom_field_values' && data.entity === 'invoice');
  // If the bill was refused, too, the notice about the bill covers its custom fields. So the notice about the custom
  // fields gets the `docType` "custom_field_values", which devices do not show.
  if (ownField && !stored('invoices', ownField.data.entity_id)) return { id: ownField.id, docType: ownField.table };
  const userChanges = saved.filter(({ table }) => !automaticTables.has(table));
  // When a group is deleted, the changes of its members come first. So look for a deleted row from the end.
  const change = userChanges.findLast((one) => one.data.deleted_at && labelOf(rowOf(one))) ?? userChanges[0];
  if (!change) return { id: changes[0]?.id ?? '', docType: changes[0]?.table ?? '' };
  const row = rowOf(change);
  const name =
    labelOf(row) ||
    nameOf('items', row.item_id) ||
    nameOf('parties', row.party_id) ||
    nameOf('invoices', row.entity_id);
  return { id: change.id, docType: OTHER_RECORD, payload: { name } };
}

/**
 * Maximum length of a text in a notice. Every device must be able to download its notices, even if a row was refused
 * for its size.
 */
const longestText = 200;
const shorten = <T>(value: T) => (typeof value === 'string' ? value.slice(0, longestText).toWellFormed() : value);

interface RefusedUpload {
  readonly sender: Sender;
  readonly changes: readonly Change[];
}

/** Stores a notice that tells the device why its upload was refused. */
export function tellRefusal(store: Store, refusal: Refusal, { sender, changes }: RefusedUpload): RowData {
  const { companyId, deviceId } = sender;
  const subject = subjectOf(store, sender, changes);
  // If `subject.id` is the id of a stored bill, `PATCH` tells the device that the bill is not new. Otherwise the device
  // would remove the bill.
  const bill = readRow(store, companyId, 'invoices', subject.id);
  const payload = { ...subject.payload, ...(bill && !isDraft(bill) && { invoice: { Op: 'PATCH' } }) };
  const now = new Date().toISOString();
  const row: RowData = {
    org_id: readRow(store, companyId, 'companies', companyId)?.org_id ?? null,
    company_id: companyId,
    device_id: deviceId,
    op_id: shorten(changes[0]?.opId ?? ''),
    document_id: shorten(subject.id),
    doc_type: shorten(subject.docType),
    reason: refusal.reason,
    message: shorten(refusal.message),
    series_id: refusal.series?.seriesId ?? null,
    series_next_number: refusal.series?.next ?? null,
    payload: JSON.stringify(payload, (_, value) => shorten(value)),
    handled_at: null,
    created_at: now,
    updated_at: now,
  };
  // Only notices of new records are sent before all other changes. To undo a refused edit of a bill, for example, the
  // device deletes all postings of the bill that are not confirmed yet. If the notice came too early, these would
  // include the postings of an earlier edit that was accepted.
  replaceRow(store, companyId, 'sync_rejections', v7(), row, { urgent: subject.isNew });
  return row;
}
