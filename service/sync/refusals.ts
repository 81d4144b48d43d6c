import { v7 } from 'uuid';
import type { RejectionReason } from '@/data/rejections/reasons';
import type { TableName } from '@/data/schema/schema';
import { type RowData, readRow, replaceRow } from '../store/companyRows';
import type { Store } from '../store/store';
import type { Change } from './uploadBody';
import { holdRow, type SyncedDevice } from './uploads';

/** Where the device's number series should go on. */
export interface SeriesReset {
  readonly seriesId: string;
  readonly next: number;
}

/** Thrown while a transaction is applied: nothing of it is kept. */
export class Refusal extends Error {
  override name = 'Refusal';
  readonly reason: RejectionReason;
  readonly series: SeriesReset | null;

  constructor(reason: RejectionReason, message: string, series: SeriesReset | null = null) {
    super(message);
    this.reason = reason;
    this.series = series;
  }
}

/** What a refused transaction was about, in the terms in which the device takes it back. */
interface Subject {
  readonly id: string;
  readonly docType: string;
  readonly payload?: object;
  /** The new row that the device must still have when it reads of the refusal, to keep what it said. */
  readonly created?: TableName;
}

type RowOf = (change: Change) => RowData;

/** The records that stand for their transaction, the first that is found. */
const records: readonly { table: TableName; member?: string; docType: (row: RowData) => string }[] = [
  { table: 'invoices', member: 'invoice', docType: (row) => `${row.doc_type ?? ''}` },
  { table: 'payments', member: 'payment', docType: (row) => (row.kind === 'out' ? 'payment_out' : 'payment_in') },
  { table: 'cash_transfers', member: 'transfer', docType: () => 'cash_transfer' },
  { table: 'stock_transfers', member: 'stock_transfer', docType: () => 'stock_transfer' },
  { table: 'bill_links', docType: () => 'bill_link' },
  { table: 'document_links', docType: () => 'document_link' },
];

function subjectOf(store: Store, companyId: string, changes: readonly Change[], rowOf: RowOf): Subject {
  for (const { table, member, docType } of records) {
    const change = changes.find((one) => one.table === table && one.op !== 'DELETE');
    if (!change) continue;
    return {
      id: change.id,
      docType: docType(rowOf(change)),
      ...(member && { payload: { [member]: { Op: change.op } } }),
      ...(change.op === 'PUT' && { created: table }),
    };
  }
  const moves = changes.filter(({ table, op }) => table === 'stock_movements' && op === 'PUT');
  if (moves[0]) {
    const stock = moves.map(({ id, data }) => ({ Data: { id, ...data } }));
    return { id: `${moves[0].data.source_id}`, docType: 'stock_event', payload: { stock } };
  }
  const allocation = changes.find(({ table }) => table === 'payment_allocations');
  if (allocation) {
    const id = `${rowOf(allocation).payment_id}`;
    const kind = readRow(store, companyId, 'payments', id)?.kind;
    return { id, docType: kind === 'out' ? 'payment_out' : 'payment_in', payload: { payment: { Op: 'PATCH' } } };
  }
  const entry = changes.find(({ table }) => table === 'journal_entries');
  const entrySource = `${entry?.data.source_type ?? ''}`;
  if (entry && entrySource.startsWith('party_opening'))
    return { id: `${entry.data.source_id}`, docType: 'party_opening' };
  return { id: changes[0]?.id ?? '', docType: changes[0]?.table ?? '' };
}

interface RefusedUpload {
  readonly device: SyncedDevice;
  readonly seq: number;
  readonly changes: readonly Change[];
  readonly rowOf: RowOf;
}

/**
 * Tells the device why. Of a new bill the news travels ahead, and the device's rows are held until it has read them. Of an
 * edit it travels with the rows that undo it: read earlier, the app would also take back what was accepted just before.
 */
export function tellRefusal(store: Store, refusal: Refusal, { device, seq, changes, rowOf }: RefusedUpload): RowData {
  const { companyId, deviceId } = device;
  const subject = subjectOf(store, companyId, changes, rowOf);
  const now = new Date().toISOString();
  const row: RowData = {
    org_id: readRow(store, companyId, 'companies', companyId)?.org_id ?? null,
    company_id: companyId,
    device_id: deviceId,
    op_id: changes[0]?.opId ?? '',
    document_id: subject.id,
    doc_type: subject.docType,
    reason: refusal.reason,
    message: refusal.message,
    series_id: refusal.series?.seriesId ?? null,
    series_next_number: refusal.series?.next ?? null,
    payload: JSON.stringify(subject.payload ?? {}),
    handled_at: null,
    created_at: now,
    updated_at: now,
  };
  replaceRow(store, companyId, 'sync_rejections', v7(), row, { urgent: subject.created !== undefined });
  if (subject.created) holdRow(store, device, seq, subject.created, subject.id);
  return row;
}
