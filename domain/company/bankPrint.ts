/** What documents can show of a bank account: its UPI QR code, and its details, such as account number and IFSC. */
export const BankPrintKind = { upiQr: 'upi_qr', details: 'details' } as const;
export type BankPrintKind = (typeof BankPrintKind)[keyof typeof BankPrintKind];

export const bankPrintKinds: readonly BankPrintKind[] = Object.values(BankPrintKind);

/** The bank account that was chosen for a firm's documents: for the UPI QR code or for the account details (`kind`). */
export interface BankPrintRow {
  readonly bankId: string;
  readonly firmId: string;
  readonly kind: BankPrintKind;
}

export interface BankPrintFlags {
  readonly printUpiQr: boolean;
  readonly printDetails: boolean;
}

type PrintingBank = BankPrintFlags & { readonly id: string };

const prints = (bank: BankPrintFlags, kind: BankPrintKind) => (kind === 'upi_qr' ? bank.printUpiQr : bank.printDetails);

function needsIfscOrUpi(bank: BankPrintFlags & { readonly ifsc: string; readonly upiId: string }): boolean {
  return (bank.printUpiQr || bank.printDetails) && !bank.ifsc.trim() && !bank.upiId.trim();
}

/**
 * Finds the firms for which two accounts are chosen for the same kind of print. This can happen when two devices choose
 * an account while offline.
 */
function conflicts(rows: readonly BankPrintRow[]): { firmId: string; kind: BankPrintKind }[] {
  const seen = new Map<string, { bankId: string; reported: boolean }>();
  const found: { firmId: string; kind: BankPrintKind }[] = [];
  for (const { bankId, firmId, kind } of rows) {
    const first = seen.get(`${kind} ${firmId}`);
    if (!first) seen.set(`${kind} ${firmId}`, { bankId, reported: false });
    else if (first.bankId !== bankId && !first.reported) {
      first.reported = true;
      found.push({ firmId, kind });
    }
  }
  return found;
}

interface BankPrintSelection<Row extends BankPrintRow = BankPrintRow> {
  /**
   * All rows after the change. The rows of this account and kind are new objects. All other rows are the objects that
   * were passed in, so they keep any additional fields.
   */
  readonly rows: (Row | BankPrintRow)[];
  /** Firms that now print this account instead of the account `fromBankId`. */
  readonly moves: { firmId: string; kind: BankPrintKind; fromBankId: string }[];
  /** Print flags to turn off, since no firm prints this part of the account any more. */
  readonly cleared: { bankId: string; kind: BankPrintKind }[];
}

/**
 * Sets the firms whose documents show an account's UPI QR code or its details (`kind`). A firm shows only one account
 * of each kind, so the firm is removed from the account that it showed before.
 */
function select<Row extends BankPrintRow>(
  rows: readonly Row[],
  banks: readonly PrintingBank[],
  bankId: string,
  kind: BankPrintKind,
  firmIds: readonly string[],
): BankPrintSelection<Row> {
  const kept: (Row | BankPrintRow)[] = [];
  const moves: BankPrintSelection['moves'] = [];
  for (const row of rows) {
    if (row.kind !== kind || (row.bankId !== bankId && !firmIds.includes(row.firmId))) kept.push(row);
    else if (row.bankId !== bankId) moves.push({ firmId: row.firmId, kind, fromBankId: row.bankId });
  }
  for (const firmId of new Set(firmIds)) kept.push({ bankId, firmId, kind });

  const cleared: BankPrintSelection['cleared'] = [];
  for (const losingBankId of new Set(moves.map((move) => move.fromBankId))) {
    const bank = banks.find(({ id }) => id === losingBankId);
    const remaining = kept.filter((row) => row.bankId === losingBankId);
    if (!bank || remaining.some((row) => row.kind === kind)) continue;
    const unusedKinds = remaining.length === 0 ? bankPrintKinds : [kind];
    cleared.push(
      ...unusedKinds.filter((each) => prints(bank, each)).map((each) => ({ bankId: losingBankId, kind: each })),
    );
  }
  return { rows: kept, moves, cleared };
}

/** The ids of the accounts that are printed on a firm's documents. */
function printedFor(
  banks: readonly PrintingBank[],
  rows: readonly BankPrintRow[],
  firmId: string,
): { upiQr: string | null; details: string | null } {
  const accountFor = (kind: BankPrintKind) => {
    const printing = new Set(banks.filter((bank) => prints(bank, kind)).map((bank) => bank.id));
    return rows.find((row) => row.kind === kind && row.firmId === firmId && printing.has(row.bankId))?.bankId ?? null;
  };
  return { upiQr: accountFor('upi_qr'), details: accountFor('details') };
}

export const BankPrint = { needsIfscOrUpi, conflicts, select, printedFor };
