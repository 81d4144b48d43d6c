import type { BankTxnRow } from '@/data/cashbank/bankTransactions';
import { Transfer } from '@/domain/ledger/transfer';
import { documentPath, documentPrintPath } from '../../shared/documents/documentPath';
import type { TransferAccess } from '../transfers/transferAccess';
import type { TxnScope } from './txnText';

/** The menu of a row in a list of bank or cash transactions. A menu entry that is null is not shown. */
export interface TxnRowMenu {
  readonly edit: 'document' | 'transfer' | 'refused' | 'chequeRefused' | null;
  readonly delete: 'bill' | 'payment' | 'transfer' | 'chequeRefused' | null;
  /** "bill" shows the revisions of a document, "activity" the service's activity log. */
  readonly history: 'bill' | 'activity' | null;
  /** The path of the print page, or "refused" if the entry only shows a message. */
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

/** The menu of a row in a locked period. "Edit" stays for documents, since it opens a page where they can be read. */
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
