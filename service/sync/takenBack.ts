import type { RowData } from '../companyRows';
import type { Store } from '../store';
import { changesBooks, isDraft, isEnded } from './checks';
import { Refusal } from './refusals';
import type { Change } from './uploadBody';

const POSTED_SQL = `SELECT SUM(line.data ->> 'debit_minor') - SUM(line.data ->> 'credit_minor') AS net
  FROM company_rows AS entry
  JOIN company_rows AS line ON line.name = 'journal_lines' AND line.company_id = entry.company_id
    AND line.data ->> 'entry_id' = entry.row_id
  WHERE entry.name = 'journal_entries' AND entry.company_id = ? AND entry.data ->> 'source_id' = ?
    AND entry.data ->> 'source_type' IN ('invoice', 'payment', 'transfer', 'reversal')
    AND entry.row_id NOT IN (SELECT value FROM json_each(?))
  GROUP BY line.data ->> 'account_code', line.data ->> 'party_id', line.data ->> 'bank_account_id'
  HAVING net <> 0 LIMIT 1`;

const MOVED_SQL = `SELECT ROUND(SUM(CAST(data ->> 'qty_delta' AS REAL)), 4) AS net FROM company_rows
  WHERE name = 'stock_movements' AND company_id = ? AND data ->> 'source_id' = ?
    AND data ->> 'source_type' IN ('invoice', 'reversal') AND row_id NOT IN (SELECT value FROM json_each(?))
  GROUP BY data ->> 'item_id', data ->> 'branch_id', data ->> 'batch_id' HAVING net <> 0 LIMIT 1`;

const LINES_SQL = `SELECT 1 FROM company_rows WHERE name = 'invoice_lines' AND company_id = ? AND data ->> 'invoice_id' = ?
  AND row_id NOT IN (SELECT value FROM json_each(?)) LIMIT 1`;

const TIED_SQL = `SELECT 1 FROM company_rows
  WHERE name = 'payment_allocations' AND company_id = ? AND ? IN (data ->> 'invoice_id', data ->> 'payment_id')
    AND data ->> 'deleted_at' IS NULL LIMIT 1`;

/**
 * Refuses an edit that leaves something of the record's former state behind, once the whole transaction is applied. The
 * device then knew another state than the one on file: one that somebody else has changed, or one that was sent back. Its
 * revision alone does not tell, since two devices may have counted up to the same one.
 */
export function checkTakenBack(
  store: Store,
  companyId: string,
  change: Change,
  row: RowData,
  changes: readonly Change[],
): void {
  if (change.op !== 'PATCH' || !changesBooks(change) || isDraft(row)) return;
  const { id, data } = change;
  const written = changes.filter((one) => one.op === 'PUT' && one.data.source_type !== 'reversal');
  const writtenIds = JSON.stringify(written.map((one) => one.id));
  const isLeft = (sql: string) => store.get(sql, companyId, id, writtenIds) !== undefined;
  const left =
    isLeft(POSTED_SQL) ||
    isLeft(MOVED_SQL) ||
    ('revision' in data && isLeft(LINES_SQL)) ||
    (isEnded(row) && store.get(TIED_SQL, companyId, id) !== undefined);
  if (left) throw new Refusal('validation_failed', 'It was changed or settled on another device first.');
}
