import { v7 } from 'uuid';
import { BankOpeningSource } from '@/data/cashbank/bankRepository';
import type { CompanyRow, RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { AppliedChange, Upload } from '../upload';

interface Guard {
  readonly table: 'parties' | 'bank_accounts' | 'accounts';
  /** The column of bills and journal lines that refers to a record of `table`. */
  readonly column: string;
  /**
   * Whether this column has the id or the code of the record. An account that the company has created has its id as its
   * code.
   */
  readonly key: 'id' | 'code';
  /**
   * Finds which of the deleted records are in use, all in one query. Returns their ids or codes (see `key`). The app
   * itself refuses to delete records that are in use, but does not know yet what other devices have entered offline.
   */
  readonly sql: string;
}

const keysIn = (column: string) => `data ->> '${column}' IN (SELECT value FROM json_each((SELECT keys FROM asked)))`;
const netIn = (column: string) => `SELECT data ->> '${column}' AS key FROM company_rows
  WHERE company_id = (SELECT company FROM asked) AND name = 'journal_lines' AND data ->> 'deleted_at' IS NULL AND ${keysIn(column)}
  GROUP BY 1 HAVING SUM(data ->> 'debit_minor') <> SUM(data ->> 'credit_minor')`;

const guards: readonly Guard[] = [
  {
    table: 'parties',
    column: 'party_id',
    key: 'id',
    sql: `SELECT DISTINCT data ->> 'party_id' AS key FROM company_rows
      WHERE company_id = (SELECT company FROM asked) AND name = 'invoices' AND ${keysIn('party_id')} UNION ${netIn('party_id')}`,
  },
  {
    table: 'bank_accounts',
    column: 'bank_account_id',
    key: 'id',
    // A bank account is in use if its balance is not 0, or if it has entries besides its own opening balance and the
    // reversal of that balance.
    sql: `${netIn('bank_account_id')} UNION SELECT line.data ->> 'bank_account_id' FROM company_rows AS line
      WHERE line.company_id = (SELECT company FROM asked) AND line.name = 'journal_lines' AND line.data ->> 'deleted_at' IS NULL
        AND line.${keysIn('bank_account_id')} AND line.data ->> 'bank_account_id' IS NOT (
          SELECT entry.data ->> 'source_id' FROM company_rows AS entry
          WHERE entry.company_id = (SELECT company FROM asked) AND entry.name = 'journal_entries' AND entry.row_id = line.data ->> 'entry_id')`,
  },
  {
    table: 'accounts',
    column: 'account_code',
    key: 'code',
    sql: `SELECT DISTINCT data ->> 'account_code' AS key FROM company_rows
      WHERE company_id = (SELECT company FROM asked) AND name = 'journal_lines' AND data ->> 'deleted_at' IS NULL AND ${keysIn('account_code')}`,
  },
];

/**
 * Refuses to delete a party, bank account or ledger that is in use, since the money posted to it would be hidden. If
 * the upload uses a deleted party, bank account or ledger, undoes its deletion.
 */
export function keepWhatIsInUse(upload: Upload): AppliedChange[] {
  const { store, sender } = upload;
  const users = [...upload.saved('invoices'), ...upload.saved('journal_lines')];
  return guards.flatMap(({ table, column, key, sql }) => {
    const deleted = new Set(upload.saved(table).flatMap(({ id, data }) => (data.deleted_at ? [id] : [])));
    const named = users.flatMap(({ after }) => (after[column] ? [`${after[column]}`] : []));
    const deletedRows = [...new Set([...deleted, ...named])].flatMap((id) => {
      const before = upload.row(table, id);
      return before?.deleted_at ? [{ id, before, key: key === 'id' ? id : `${before.code}` }] : [];
    });
    if (deletedRows.length === 0) return [];
    const keys = JSON.stringify(deletedRows.map((row) => row.key));
    const used = new Set(
      store
        .all<{ key: string }>(`WITH asked AS (SELECT ? AS company, ? AS keys) ${sql}`, sender.companyId, keys)
        .map((row) => row.key),
    );
    return deletedRows.flatMap(({ id, before, key }) => {
      if (!used.has(key)) return [];
      if (deleted.has(id))
        throw new Refusal('changed_elsewhere', 'It was used on another device, so it is not deleted.');
      const opening = table === 'bank_accounts' ? openingBefore(upload, id, before) : [];
      upload.write([{ table, id, data: { deleted_at: null } }, ...opening]);
      return { table, id, before, after: upload.row(table, id) };
    });
  });
}

/**
 * The rows that post a bank's opening balance again when the bank's deletion is undone. The deletion had reversed the
 * balance.
 */
function openingBefore(upload: Upload, bankId: string, bank: RowData): CompanyRow[] {
  const reversal = upload
    .rowsWith('journal_entries', 'source_id', bankId)
    .find(({ data }) => data.source_type === BankOpeningSource.reversal && data.created_at === bank.deleted_at);
  if (!reversal) return [];
  const id = v7();
  const entry = { ...reversal.data, source_type: BankOpeningSource.opening, narration: 'Opening balance' };
  const lines = upload.rowsWith('journal_lines', 'entry_id', reversal.id).map(({ table, data }) => {
    const swapped = { debit_minor: data.credit_minor ?? 0, credit_minor: data.debit_minor ?? 0 };
    return { table, id: v7(), data: { ...data, ...swapped, entry_id: id } };
  });
  return [{ table: 'journal_entries', id, data: entry }, ...lines];
}
