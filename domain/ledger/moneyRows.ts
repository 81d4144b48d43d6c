import { accountOfMode } from '../payments/receiptModes';
import { Accounts } from './accounts';
import {
  ADVANCE_MODE,
  type CompleteTotals,
  type PaymentMode,
  PostingError,
  type PostingRefusal,
  type ReceiptSplit,
} from './posting';

/** Accounts for cheques that the bank has not processed yet: received and not deposited, or issued and not cleared. */
export type ChequeAccount = typeof Accounts.chqUndeposited | typeof Accounts.chqUnwithdrawn;

export interface MoneyRow {
  readonly accountCode: string;
  readonly bankAccountId: string;
  readonly amountMinor: bigint;
}

/** Ledger account of money that was paid by the given mode. */
export function receiptAccount(mode: string, chequeAccount: string): string {
  if (mode === ADVANCE_MODE) {
    return chequeAccount === Accounts.chqUndeposited ? Accounts.orderAdvIn : Accounts.orderAdvOut;
  }
  return { cash: Accounts.cash, cheque: chequeAccount, bank: Accounts.bank }[accountOfMode(mode)];
}

/**
 * Adds up the parts of an amount by ledger account and bank account. Throws if they do not add up to `expectedMinor`.
 */
export function groupRows(
  splits: readonly ReceiptSplit[],
  expectedMinor: bigint,
  chequeAccount: ChequeAccount,
): MoneyRow[] {
  const rows = new Map<string, MoneyRow>();
  let sum = 0n;
  for (const split of splits) {
    if (split.amountMinor < 0n) throw new PostingError('received_negative');
    const accountCode = receiptAccount(split.mode, chequeAccount);
    const bankAccountId = accountCode === Accounts.bank ? (split.bankAccountId ?? '') : '';
    const key = `${accountCode} ${bankAccountId}`;
    const amountMinor = (rows.get(key)?.amountMinor ?? 0n) + split.amountMinor;
    rows.set(key, { accountCode, bankAccountId, amountMinor });
    sum += split.amountMinor;
  }
  if (sum !== expectedMinor) throw new PostingError('received_split_mismatch');
  return [...rows.values()];
}

function receivedSplits({
  receipts,
  receivedMinor,
  receivedMode,
  bankAccountId,
}: CompleteTotals): readonly ReceiptSplit[] {
  if (receipts.length > 0 || receivedMinor === 0n) return receipts;
  return [{ mode: receivedMode || 'cash', amountMinor: receivedMinor, bankAccountId }];
}

/** The money that was received or paid on the document itself, by account. Throws if it is more than `capMinor`. */
export function settledOnBill(
  totals: CompleteTotals,
  paymentMode: PaymentMode,
  capMinor: bigint,
  chequeAccount: ChequeAccount,
): MoneyRow[] {
  if (totals.receivedMinor < 0n) throw new PostingError('received_negative');
  const rows = groupRows(receivedSplits(totals), totals.receivedMinor, chequeAccount);
  if (totals.receivedMinor === 0n) return [];
  if (paymentMode !== 'credit') throw new PostingError('received_on_paid_sale');
  if (totals.receivedMinor > capMinor) throw new PostingError('received_exceeds_total');
  return rows;
}

export function paymentRows(
  { receipts, amountMinor, bankAccountId }: CompleteTotals,
  paymentMode: PaymentMode,
  chequeAccount: ChequeAccount,
): MoneyRow[] {
  if (receipts.length > 0) return groupRows(receipts, amountMinor, chequeAccount);
  return paymentMode === 'cash'
    ? [{ accountCode: Accounts.cash, bankAccountId: '', amountMinor }]
    : [{ accountCode: Accounts.bank, bankAccountId, amountMinor }];
}

/**
 * Refuses the payment mode "advance" on returns and orders. This mode stands for the advance of an order, which only a
 * bill can use.
 */
export function noAdvance({ receipts, receivedMode, receivedMinor }: CompleteTotals, code: PostingRefusal): void {
  const unsplit = receivedMode === ADVANCE_MODE && receivedMinor !== 0n;
  if (unsplit || receipts.some(({ mode }) => mode === ADVANCE_MODE)) throw new PostingError(code);
}
