import { uuidv5 } from '@/domain/stock/uuidv5';
import type { Row, SqlValue } from '../store/database';
import type { ColumnRecord, SqlQuery } from '../store/sql';

interface DraftOptions {
  readonly newId: () => string;
  readonly hlc: () => string;
  readonly now: string;
  readonly deviceId: string;
  readonly invoiceColumns: ReadonlySet<string>;
  readonly lineColumns: ReadonlySet<string>;
}

export interface Draft {
  readonly invoice: ColumnRecord;
  readonly lines: readonly ColumnRecord[];
}

const draftIds = '5b0f3a52-8c1e-4d0b-9a77-2f6c1f0e7d31';

/** The draft's id is derived from the notice's id, so that a notice never leads to two drafts. */
export const draftIdOf = (noticeId: string) => uuidv5(draftIds, noticeId);

/**
 * Drops the columns that this version of the app does not know. The notice may have been written by another version.
 */
function known(row: Row, columns: ReadonlySet<string>): Record<string, SqlValue> {
  return Object.fromEntries(Object.entries(row).filter(([column]) => columns.has(column))) as Record<string, SqlValue>;
}

/** Makes a draft from a refused document. It has the same contents, but no number, and is not posted. */
export function buildDraftFromRejected(payload: string | null, options: DraftOptions): Draft {
  if (!payload) throw new Error('rejected document has no payload');
  const { invoice, lines } = JSON.parse(payload) ?? {};
  if (typeof invoice !== 'object' || invoice === null || !Array.isArray(lines)) {
    throw new Error('rejected payload is not {invoice, lines}');
  }
  const { newId, hlc, now, deviceId, invoiceColumns, lineColumns } = options;
  const stamp = () => ({ hlc: hlc(), sync_status: 'pending', created_at: now, updated_at: now });
  const id = newId();
  const draft = {
    ...known(invoice, invoiceColumns),
    id,
    status: 'draft',
    number: null,
    series_id: null,
    finalized_at: null,
    cancelled_at: null,
    cancel_reason: null,
    deleted_at: null,
    device_id: deviceId,
    ...stamp(),
  };
  const draftLines = lines.map((line) => ({
    ...known(line, lineColumns),
    id: newId(),
    invoice_id: id,
    deleted_at: null,
    ...stamp(),
  }));
  return { invoice: draft, lines: draftLines };
}

/** Builds an INSERT. Does not check the column names, so they must be known to exist. */
export function insertStatement(table: string, row: ColumnRecord): SqlQuery {
  const columns = Object.keys(row);
  const places = columns.map(() => '?').join(', ');
  return { sql: `INSERT INTO ${table} (${columns.join(', ')}) VALUES (${places})`, params: Object.values(row) };
}
