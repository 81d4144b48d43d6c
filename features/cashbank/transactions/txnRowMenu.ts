import type { BankTxnRow } from '@/data/cashbank/bankTransactions';
import { Transfer } from '@/domain/ledger/transfer';
import { documentPath, documentPrintPath } from '../../shared/documents/documentPath';
import type { TransferAccess } from '../transfers/transferAccess';
import type { TxnScope } from './txnText';

/** What a row of a bank or cash list offers; null for what it does not. */
export interface TxnRowMenu {
  readonly edit: 'document' | 'transfer' | 'refused' | 'chequeRefused' | null;
  readonly delete: 'bill' | 'payment' | 'transfer' | 'chequeRefused' | null;
  /** A document's own revisions, or the service's log. */
  readonly history: 'bill' | 'activity' | null;
  /** "refused", or the path that prints it. */
  readonly print: string | null;
  readonly open: string | null;
}

const nothing: TxnRowMenu = { edit: null, delete: null, history: null, print: null, open: null };

type Access = Pick<TransferAccess, 'transfer' | 'adjust' | 'deleteDoc'>;

function transferMenu(kind: string, scope: TxnScope, access: Access): TxnRowMenu {
  const shown: TxnRowMenu = { ...nothing, history: 'activity', print: scope === 'cash' ? 'refused' : null };
  if (Transfer.isCheque(kind)) return { ...shown, edit: 'chequeRefused', delete: 'chequeRefused' };
  const adjustment = Transfer.isAdjustment(kind);
  if (!(adjustment ? access.adjust : access.transfer)) return shown;
  return { ...shown, edit: scope === 'cash' && !adjustment ? 'refused' : 'transfer', delete: 'transfer' };
}

/** What a row offers in a closed month: its document's page can still be read. */
export const lockedRowMenu = (menu: TxnRowMenu): TxnRowMenu => ({
  ...menu,
  edit: menu.edit === 'document' ? menu.edit : null,
  delete: null,
});

export function txnRowMenu(
  row: Pick<BankTxnRow, 'kind' | 'sourceId' | 'ended'>,
  scope: TxnScope,
  access: Access,
): TxnRowMenu {
  const { kind, sourceId, ended } = row;
  if (Transfer.isKind(kind)) return transferMenu(kind, scope, access);
  const open = documentPath(kind, sourceId);
  if (open === null) return nothing;
  const payment = kind === 'payment_in' || kind === 'payment_out';
  return {
    edit: 'document',
    delete: !ended && access.deleteDoc(kind) ? (payment ? 'payment' : 'bill') : null,
    history: payment ? 'activity' : 'bill',
    print: documentPrintPath(kind, sourceId),
    open,
  };
}
