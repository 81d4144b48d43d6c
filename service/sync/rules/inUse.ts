import { v7 } from 'uuid';
import { BankOpeningSource } from '@/data/cashbank/bankRepository';
import { minor } from '@/data/store/rowReaders';
import { type CompanyRow, type RowData, readRowsWith, writeRows } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { AppliedChange, Upload } from '../upload';

interface Guard {
  readonly table: 'parties' | 'bank_accounts' | 'accounts';
  /** The column by which a bill or a journal line names such a record. */
  readonly column: string;
  /** What makes a device refuse to delete it. */
  isInUse(upload: Upload, id: string, row: RowData): boolean;
}

const hasBalance = (lines: readonly CompanyRow[]) =>
  lines.reduce((sum, { data }) => sum + minor(data, 'debit_minor') - minor(data, 'credit_minor'), 0n) !== 0n;

const guards: readonly Guard[] = [
  {
    table: 'parties',
    column: 'party_id',
    isInUse: (upload, id) =>
      readRowsWith(upload.store, upload.sender.companyId, 'invoices', 'party_id', id).length > 0 ||
      hasBalance(upload.rowsWith('journal_lines', 'party_id', id)),
  },
  {
    table: 'bank_accounts',
    column: 'bank_account_id',
    isInUse(upload, id) {
      const lines = upload.rowsWith('journal_lines', 'bank_account_id', id);
      return (
        hasBalance(lines) || lines.some(({ data }) => upload.row('journal_entries', data.entry_id)?.source_id !== id)
      );
    },
  },
  {
    table: 'accounts',
    // The code of a company's own account is its id.
    column: 'account_code',
    isInUse: (upload, _id, { code }) => upload.rowsWith('journal_lines', 'account_code', code).length > 0,
  },
];

/**
 * A deleted party, bank or ledger would hide the money that stands on it. A deletion that comes second is refused; one that
 * came first is undone. Gives what was brought back.
 */
export function keepWhatIsInUse(upload: Upload): AppliedChange[] {
  const users = [...upload.saved('invoices'), ...upload.saved('journal_lines')];
  return guards.flatMap(({ table, column, isInUse }) => {
    const deleted = new Set(upload.saved(table).flatMap(({ id, data }) => (data.deleted_at ? [id] : [])));
    const named = users.flatMap(({ after }) => (after[column] ? [`${after[column]}`] : []));
    return [...new Set([...deleted, ...named])].flatMap((id) => {
      const before = upload.row(table, id);
      if (!before?.deleted_at || !isInUse(upload, id, before)) return [];
      if (deleted.has(id))
        throw new Refusal('validation_failed', 'It was used on another device, so it is not deleted.');
      const opening = table === 'bank_accounts' ? openingBefore(upload, id, before) : [];
      writeRows(upload.store, upload.sender.companyId, [{ table, id, data: { deleted_at: null } }, ...opening]);
      return { table, id, before, after: upload.row(table, id) };
    });
  });
}

/** A bank's opening balance was taken back when it was deleted, and comes back with it. */
function openingBefore(upload: Upload, bankId: string, bank: RowData): CompanyRow[] {
  const reversal = upload
    .rowsWith('journal_entries', 'source_id', bankId)
    .find(({ data }) => data.source_type === BankOpeningSource.reversal && data.created_at === bank.deleted_at);
  if (!reversal) return [];
  const id = v7();
  const entry = { ...reversal.data, source_type: BankOpeningSource.opening, narration: 'Opening balance' };
  const lines = upload.rowsWith('journal_lines', 'entry_id', reversal.id).map(({ table, data }) => {
    const turned = { debit_minor: data.credit_minor ?? 0, credit_minor: data.debit_minor ?? 0 };
    return { table, id: v7(), data: { ...data, ...turned, entry_id: id } };
  });
  return [{ table: 'journal_entries', id, data: entry }, ...lines];
}
