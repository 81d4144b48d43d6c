import { StockTransferSource } from '@/domain/stock/stockTransferCheck';
import type { RowData } from '../store/companyRows';
import type { Store } from '../store/store';
import { changesBooks, isDraft, isEnded } from './checks';
import { Refusal } from './refusals';
import type { Change } from './uploadBody';

// Joined the other way round, or without the plus sign, SQLite reads every line of the company.
const POSTED_SQL = `SELECT SUM(line.data ->> 'debit_minor') - SUM(line.data ->> 'credit_minor') AS net
  FROM company_rows AS entry
  CROSS JOIN company_rows AS line ON line.name = 'journal_lines' AND line.company_id = entry.company_id
    AND line.data ->> 'entry_id' = +entry.row_id
  WHERE entry.name = 'journal_entries' AND entry.company_id = ? AND entry.data ->> 'source_id' = ?
    AND entry.row_id NOT IN (SELECT value FROM json_each(?))
  GROUP BY line.data ->> 'account_code', line.data ->> 'party_id', line.data ->> 'bank_account_id'
  HAVING net <> 0 LIMIT 1`;

const MOVED_SQL = `SELECT ROUND(SUM(CAST(data ->> 'qty_delta' AS REAL)), 4) AS net FROM company_rows
  WHERE name = 'stock_movements' AND company_id = ? AND data ->> 'source_id' = ?
    AND data ->> 'source_type' <> '${StockTransferSource}' AND row_id NOT IN (SELECT value FROM json_each(?))
  GROUP BY data ->> 'item_id', data ->> 'branch_id', data ->> 'batch_id' HAVING net <> 0 LIMIT 1`;

const LINES_SQL = `SELECT 1 FROM company_rows WHERE name = 'invoice_lines' AND company_id = ? AND data ->> 'invoice_id' = ?
  AND row_id NOT IN (SELECT value FROM json_each(?)) LIMIT 1`;

const TIED_SQL = `SELECT 1 FROM company_rows
  WHERE name = 'payment_allocations' AND company_id = ? AND ? IN (data ->> 'invoice_id', data ->> 'payment_id')
    AND data ->> 'deleted_at' IS NULL LIMIT 1`;

/** What posts anew, unlike what only takes back. */
const isNew = ({ op, data }: Change) => op === 'PUT' && !`${data.source_type}`.endsWith('reversal');

/**
 * Refuses an edit that leaves something of the former state behind, once the whole transaction is applied: postings, stock
 * or lines of a record, or an opening balance that would count beside the new one. The device then knew another state than
 * the one on file: one that somebody else has changed, or one that was sent back. A record's revision alone does not tell,
 * since two devices may have counted up to the same one.
 */
export function checkTakenBack(
  store: Store,
  companyId: string,
  changes: readonly Change[],
  rowOf: (change: Change) => RowData,
): void {
  const isLeft = (sql: string, id: string) => {
    const written = changes.filter((one) => isNew(one) && (one.data.source_id === id || one.data.invoice_id === id));
    return store.get(sql, companyId, id, JSON.stringify(written.map((one) => one.id))) !== undefined;
  };
  const edits = changes.filter((change) => change.op === 'PATCH' && changesBooks(change) && !isDraft(rowOf(change)));
  const booked = changes.filter(
    ({ op, table }) => op === 'PUT' && (table === 'journal_entries' || table === 'stock_movements'),
  );
  const sources = new Set([...edits.map(({ id }) => id), ...booked.map(({ data }) => `${data.source_id}`)]);
  const left =
    [...sources].some((id) => isLeft(POSTED_SQL, id) || isLeft(MOVED_SQL, id)) ||
    edits.some(({ id, data }) => 'revision' in data && isLeft(LINES_SQL, id)) ||
    edits.some((change) => isEnded(rowOf(change)) && store.get(TIED_SQL, companyId, change.id) !== undefined);
  if (left) throw new Refusal('validation_failed', 'It was changed or settled on another device first.');
}
