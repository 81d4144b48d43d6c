import type { BankAccount } from '@/data/cashbank/bankRepository';
import { BankPrint, type BankPrintRow } from '@/domain/company/bankPrint';

/** The bank accounts whose details and whose UPI QR code are printed on a firm's documents. */
export interface PrintedBanks {
  readonly details: BankAccount | null;
  readonly upiQr: BankAccount | null;
}

export function printedBanksFor(
  accounts: readonly BankAccount[],
  printRows: readonly BankPrintRow[],
  firmId: string | null | undefined,
): PrintedBanks {
  if (!firmId) return { details: null, upiQr: null };
  const { details, upiQr } = BankPrint.printedFor(accounts, printRows, firmId);
  return {
    details: accounts.find(({ id, accountNo }) => id === details && accountNo !== '') ?? null,
    upiQr: accounts.find(({ id, upiId }) => id === upiQr && upiId !== '') ?? null,
  };
}
