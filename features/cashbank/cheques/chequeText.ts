import type { PlainMessageId, T } from '@/core/messages/useT';
import type { Cheque } from '@/data/cashbank/chequeRepository';
import type { ChequeKey } from '@/data/finalizer/transfers/transferInput';
import { orderLabel, txnKindLabel } from '../transactions/txnText';

export const keyOf = ({ sourceId, rowId }: ChequeKey): string => `${sourceId}:${rowId}`;

export const chequeTypeLabel = ({ kind }: Pick<Cheque, 'kind'>): PlainMessageId =>
  txnKindLabel(kind) ?? 'bank_txnPaymentIn';

export function chequeStatus(cheque: Pick<Cheque, 'transferId' | 'direction' | 'bankName'>, t: T): string {
  const { transferId, direction, bankName: bank } = cheque;
  if (transferId === null) return t('chq_statusOpen');
  if (direction === 'in') return bank ? t('chq_statusDeposited', { bank }) : t('chq_statusAddedCash');
  return bank ? t('chq_statusWithdrawn', { bank }) : t('chq_statusRemovedCash');
}

/** Opened again, a cheque still counts as paid: what to do about one that bounced. `locked` is a record of a closed month. */
export function reopenText(cheque: Cheque, locked: boolean, t: T): string {
  const { kind, number, direction, amountMinor, paidMinor } = cheque;
  // Neither a locked record nor a billed order can do without it any more. Money back through the bank is owed again.
  if (locked || kind in orderLabel) return t('chq_reopenNot', { direction });
  // A payment cannot do without an amount, nor an expense without a way in which it was paid.
  const alone = kind.startsWith('payment') && amountMinor === paidMinor;
  const record = alone ? 'payment' : kind === 'expense' ? 'expense' : 'other';
  return t('chq_reopenBody', { record, name: `${t(chequeTypeLabel(cheque))} ${number}`.trim() });
}
