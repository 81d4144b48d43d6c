import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { StockTransferSource } from '@/domain/stock/stockTransferCheck';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import { isDraft, isEnded, recordDate, type Upload, type Written } from '../upload';

// Keep the order of the join, and the plus sign. Otherwise SQLite reads all journal lines of the company.
const POSTED_SQL = `SELECT SUM(line.data ->> 'debit_minor') - SUM(line.data ->> 'credit_minor') AS net
  FROM company_rows AS entry
  CROSS JOIN company_rows AS line ON line.name = 'journal_lines' AND line.company_id = entry.company_id
    AND line.data ->> 'entry_id' = +entry.row_id
  WHERE entry.name = 'journal_entries' AND entry.company_id = ? AND entry.data ->> 'source_id' = ?
    AND entry.row_id NOT IN (SELECT value FROM json_each(?))
  GROUP BY line.data ->> 'account_code', line.data ->> 'party_id', line.data ->> 'bank_account_id'
  HAVING net <> 0 LIMIT 1`;

// Names the index. Otherwise SQLite would choose an index that saves the sorting, and read all stock movements of the
// company.
const MOVED_SQL = `SELECT ROUND(SUM(CAST(data ->> 'qty_delta' AS REAL)), 4) AS net
  FROM company_rows INDEXED BY company_rows_move_source
  WHERE name = 'stock_movements' AND company_id = ? AND data ->> 'source_id' = ?
    AND data ->> 'source_type' <> '${StockTransferSource}' AND row_id NOT IN (SELECT value FROM json_each(?))
  GROUP BY data ->> 'item_id', data ->> 'branch_id', data ->> 'batch_id' HAVING net <> 0 LIMIT 1`;

const SERIALS_SQL = `SELECT SUM(data ->> 'qty_delta') AS net FROM company_rows INDEXED BY company_rows_serial_source
  WHERE name = 'serial_movements' AND company_id = ? AND data ->> 'source_id' = ?
    AND row_id NOT IN (SELECT value FROM json_each(?))
  GROUP BY data ->> 'serial_id', data ->> 'branch_id' HAVING net <> 0 LIMIT 1`;

const LINES_SQL = `SELECT 1 FROM company_rows WHERE name = 'invoice_lines' AND company_id = ? AND data ->> 'invoice_id' = ?
  AND row_id NOT IN (SELECT value FROM json_each(?)) LIMIT 1`;

/** Whether a change adds a row that is no reversal, e.g. a new posting or a new bill line. */
const isNew = ({ op, data }: Written) => op === 'PUT' && !`${data.source_type}`.endsWith('reversal');

/**
 * Whether a journal entry has another date than its record. Such an entry is refused: a bill could otherwise be posted
 * in one year, and reversed in another.
 */
function isOnOtherDay(upload: Upload, entry: RowData): boolean {
  const record = upload.record(entry.source_id);
  if (!record) return false;
  const state = entry.source_type === 'reversal' ? record.before : record.after;
  const date = `${state?.[recordDate[record.table]]}`;
  // The advance of a cancelled order is paid back on the day of the cancellation.
  const isPaidBack = record.after.status === 'cancelled' && DocTypeSets.orders.has(`${record.after.doc_type}`);
  return isPaidBack ? `${entry.entry_date}` < date : entry.entry_date !== date;
}

/**
 * Refuses an edit that was made from an older version of the record: postings of the stored version would remain beside
 * the new ones.
 */
export function checkFormerReversed(upload: Upload): void {
  const { store, sender, records, written } = upload;
  const added = Map.groupBy(written.filter(isNew), ({ data }) => data.source_id ?? data.invoice_id);
  const hasRemains = (sql: string, id: string) => {
    const record = upload.record(id);
    // After an edit, only the old postings and their reversals must add up to 0. After a cancellation or deletion, all
    // postings must.
    const newRows = record && isEnded(record.after) ? [] : (added.get(id) ?? []);
    return store.get(sql, sender.companyId, id, JSON.stringify(newRows.map((one) => one.id))) !== undefined;
  };
  const edits = records.filter(({ op, after }) => op === 'PATCH' && !isDraft(after));
  const booked = [...upload.saved('journal_entries'), ...upload.saved('stock_movements')];
  const sources = new Set([...edits.map(({ id }) => id), ...booked.map(({ data }) => `${data.source_id}`)]);
  const isIncomplete =
    [...sources].some((id) => hasRemains(POSTED_SQL, id) || hasRemains(MOVED_SQL, id)) ||
    edits.some(({ id, data }) => hasRemains(SERIALS_SQL, id) || ('revision' in data && hasRemains(LINES_SQL, id))) ||
    upload.saved('journal_entries').some(({ after }) => isOnOtherDay(upload, after));
  if (isIncomplete) throw new Refusal('changed_elsewhere', 'It was changed on another device first.');
}
