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

/**
 * Whether the app advises to correct the balance of a bounced cheque instead of re-opening it. A re-opened cheque could
 * not be removed from its record if the record is in a locked period, or is an order that was already billed. Whether an
 * order was billed is not checked here, so the advice is the same for all orders.
 */
const isCorrectedInstead = ({ kind }: Cheque, locked: boolean) => locked || kind in orderLabel;

const correctionOf = ({ partyName, direction }: Cheque) => ({ direction: partyName ? direction : 'none' });

/**
 * Tells to delete the payment that was entered for a bounced cheque, if the cheque is re-opened after all, e.g. because
 * the order's bill is cancelled. Null if no such payment was advised.
 */
export const undoCorrectionText = (cheque: Cheque, locked: boolean, t: T): string | null =>
  isCorrectedInstead(cheque, locked) ? t('chq_reopenUndo', correctionOf(cheque)) : null;

/** The text of the dialog that re-opens a cheque. It says what to do if the cheque bounced. */
export function reopenText(cheque: Cheque, locked: boolean, t: T): string {
  const { kind, number, amountMinor, paidMinor } = cheque;
  if (isCorrectedInstead(cheque, locked)) return t('chq_reopenNot', correctionOf(cheque));
  // If a payment consists only of this cheque, the text suggests to cancel the payment, since a payment without an
  // amount cannot be saved.
  const isWholePayment = kind.startsWith('payment') && amountMinor === paidMinor;
  const record = isWholePayment ? 'payment' : 'other';
  return t('chq_reopenBody', { record, name: `${t(chequeTypeLabel(cheque))} ${number}`.trim() });
}
