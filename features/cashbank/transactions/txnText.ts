import type { PlainMessageId, T } from '@/core/messages/useT';
import type { BankTxnRow } from '@/data/cashbank/bankTransactions';
import { Transfer, type TransferKind } from '@/domain/ledger/transfer';
import { dmyDate } from '../../shared/values/dmyDate';

export type { BankTxnRow };

/**
 * Whether a row is in the list of a bank account or in the list of cash. A transfer can have a different text in each
 * list.
 */
export type TxnScope = 'bank' | 'cash';

export const transferRowLabel: Readonly<Record<TransferKind, PlainMessageId>> = {
  cash_to_bank: 'xfer_rowDeposit',
  bank_to_cash: 'xfer_rowWithdraw',
  bank_to_bank: 'xfer_rowBankToBank',
  bank_adjust_add: 'xfer_rowBankAdjAdd',
  bank_adjust_reduce: 'xfer_rowBankAdjReduce',
  cash_adjust_add: 'xfer_rowCashAdd',
  cash_adjust_reduce: 'xfer_rowCashReduce',
  cheque_deposit: 'xfer_rowChequeDeposit',
  cheque_withdraw: 'xfer_rowChequeWithdraw',
};

export const bankTxnLabel: Readonly<Partial<Record<string, PlainMessageId>>> = {
  opening: 'bank_txnOpening',
  sale: 'bank_txnSale',
  purchase: 'bank_txnPurchase',
  expense: 'bank_txnExpense',
  credit_note: 'bank_txnCreditNote',
  debit_note: 'bank_txnDebitNote',
  payment_in: 'bank_txnPaymentIn',
  payment_out: 'bank_txnPaymentOut',
};

/** Labels of orders. An order is listed because of its advance, and moves no other money. */
export const orderLabel: typeof bankTxnLabel = {
  sale_order: 'ptx_typeSaleOrder',
  purchase_order: 'ptx_typePurchaseOrder',
};

export const isTransferRow = ({ kind }: Pick<BankTxnRow, 'kind'>): boolean => Transfer.isKind(kind);

export const txnKindLabel = (kind: string): PlainMessageId | null =>
  Transfer.isKind(kind) ? transferRowLabel[kind] : (bankTxnLabel[kind] ?? orderLabel[kind] ?? null);

export function bankTxnName({
  kind,
  partyName,
  category,
}: Pick<BankTxnRow, 'kind' | 'partyName' | 'category'>): string {
  if (kind === 'opening') return '';
  return partyName && category ? `${partyName} (${category})` : partyName || category;
}

export function transferRowName(row: BankTxnRow, scope: TxnScope, t: T): string {
  const { kind, description, fromBank, toBank } = row;
  if (Transfer.isCheque(kind)) return row.partyName;
  if (kind === 'bank_to_bank') {
    const other = row.amountMinor < 0n ? t('xfer_nameTo', { bank: toBank }) : t('xfer_nameFrom', { bank: fromBank });
    return description ? `${other} ( ${description} )` : other;
  }
  if (scope === 'cash' && kind === 'cash_to_bank') return toBank;
  if (scope === 'cash' && kind === 'bank_to_cash') return fromBank;
  return description;
}

export function txnRowText(row: BankTxnRow, scope: TxnScope, t: T): { type: string; name: string } {
  const label = txnKindLabel(row.kind);
  const type = label ? t(label) : row.kind;
  if (isTransferRow(row)) return { type, name: transferRowName(row, scope, t) };
  if (row.kind === 'opening') return { type, name: type };
  const paidAtCounter = scope === 'cash' && row.category !== '' && row.partyName === '';
  return { type, name: bankTxnName(paidAtCounter ? { ...row, partyName: t('xfer_cash') } : row) };
}

export const txnWhen = ({ date, time }: Pick<BankTxnRow, 'date' | 'time'>): string => `${dmyDate(date)} ${time}`.trim();
