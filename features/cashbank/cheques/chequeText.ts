import type { PlainMessageId, T } from '@/core/messages/useT';
import type { Cheque } from '@/data/cashbank/chequeRepository';
import type { ChequeKey } from '@/data/finalizer/transfers/transferInput';
import { txnKindLabel } from '../transactions/txnText';

export const keyOf = ({ sourceId, rowId }: ChequeKey): string => `${sourceId}:${rowId}`;

export const chequeTypeLabel = ({ kind }: Pick<Cheque, 'kind'>): PlainMessageId =>
  txnKindLabel(kind) ?? 'bank_txnPaymentIn';

export function chequeStatus(cheque: Pick<Cheque, 'transferId' | 'direction' | 'bankName'>, t: T): string {
  const { transferId, direction, bankName: bank } = cheque;
  if (transferId === null) return t('chq_statusOpen');
  if (direction === 'in') return bank ? t('chq_statusDeposited', { bank }) : t('chq_statusAddedCash');
  return bank ? t('chq_statusWithdrawn', { bank }) : t('chq_statusRemovedCash');
}
