import { BankPrint, BankPrintKind, type BankPrintRow, bankPrintKinds } from '@/domain/company/bankPrint';
import { mergedList } from '@/domain/shared/mergedList';
import type { WriteContext } from '../ledger/journalWriter';
import type { DbTransaction, Row } from '../store/database';
import { bool, text } from '../store/rowReaders';
import { insertStamp, type RowOwner, updateRow, updateRows } from '../store/rowStamp';
import { insertRows, type SqlQuery, sql } from '../store/sql';

/** The firms on whose documents a bank account is printed: one list for its UPI QR code, one for its details. */
export type BankPrintFirms = Readonly<Record<BankPrintKind, readonly string[]>>;

export interface StoredBankPrintRow extends BankPrintRow {
  readonly id: string;
}

/**
 * Reads which bank account is printed on which firm's documents. If two accounts are chosen for a firm, the fixed order
 * makes all devices print the same one.
 */
export function printFirmsQuery(companyId: string): SqlQuery {
  return sql`SELECT r.id, r.bank_account_id, r.firm_id, r.kind
    FROM bank_account_print_firms r JOIN bank_accounts b ON b.id = r.bank_account_id AND b.deleted_at IS NULL
    WHERE r.company_id = ${companyId} AND r.deleted_at IS NULL ORDER BY r.created_at, r.id`;
}

export function mapPrintFirms(rows: readonly Row[]): StoredBankPrintRow[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    bankId: text(row, 'bank_account_id'),
    firmId: text(row, 'firm_id'),
    kind: text(row, 'kind') as BankPrintKind,
  }));
}

const enabledColumns = { [BankPrintKind.upiQr]: 'print_upi_qr', [BankPrintKind.details]: 'print_details' } as const;

/**
 * Merges the chosen firms with the stored ones, which another device may have changed meanwhile. `filled` holds the
 * firms that the form showed when it was opened. Without `filled`, the chosen firms replace the stored ones.
 */
export async function editedPrintFirms(
  tx: DbTransaction,
  companyId: string,
  bankId: string,
  chosen: BankPrintFirms,
  filled: BankPrintFirms | null = null,
): Promise<BankPrintFirms> {
  const query = printFirmsQuery(companyId);
  const stored = mapPrintFirms(await tx.getAll(query.sql, query.params)).filter((row) => row.bankId === bankId);
  const bank = await tx.get('SELECT print_upi_qr, print_details FROM bank_accounts WHERE id = ?', [bankId]);
  const firms = (kind: BankPrintKind) => {
    if (!bool(bank, enabledColumns[kind])) return [];
    const storedFirmIds = stored.filter((row) => row.kind === kind).map((row) => row.firmId);
    return filled ? mergedList(filled[kind], chosen[kind], storedFirmIds, (firmId) => firmId) : chosen[kind];
  };
  return { upi_qr: firms('upi_qr'), details: firms('details') };
}

/**
 * Sets the firms on whose documents a bank account is printed. It replaces the bank account that was printed for these
 * firms before.
 */
export async function writePrintFirms(
  tx: DbTransaction,
  owner: RowOwner,
  bankId: string,
  firms: BankPrintFirms,
  ctx: Omit<WriteContext, 'deviceId'>,
): Promise<void> {
  const query = printFirmsQuery(owner.companyId);
  const stored = mapPrintFirms(await tx.getAll(query.sql, query.params));
  const banks = await tx.getAll(
    'SELECT id, print_upi_qr, print_details FROM bank_accounts WHERE company_id = ? AND deleted_at IS NULL',
    [owner.companyId],
  );
  const printing = banks.map((row) => ({
    id: text(row, 'id'),
    printUpiQr: bool(row, 'print_upi_qr'),
    printDetails: bool(row, 'print_details'),
  }));

  let wanted: readonly BankPrintRow[] = stored;
  const cleared = [];
  for (const kind of bankPrintKinds) {
    const selection = BankPrint.select(wanted, printing, bankId, kind, firms[kind]);
    wanted = selection.rows;
    cleared.push(...selection.cleared);
  }

  const keyOf = (row: BankPrintRow) => JSON.stringify([row.bankId, row.firmId, row.kind]);
  const [before, after] = [new Set(stored.map(keyOf)), new Set(wanted.map(keyOf))];
  const dropped = stored.filter((row) => !after.has(keyOf(row))).map((row) => row.id);
  await updateRows(tx, 'bank_account_print_firms', dropped, { deleted_at: ctx.now }, ctx);
  const added = wanted
    .filter((row) => !before.has(keyOf(row)))
    .map((row) => ({
      id: ctx.uuid(),
      bank_account_id: row.bankId,
      firm_id: row.firmId,
      kind: row.kind,
      ...insertStamp(owner, ctx),
    }));
  await insertRows(tx, 'bank_account_print_firms', added);
  for (const { bankId: clearedBankId, kind } of cleared) {
    await updateRow(tx, 'bank_accounts', clearedBankId, { [enabledColumns[kind]]: 0 }, ctx);
  }
}
