import { useCallback, useState } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { lockedRowMenu, txnRowMenu } from '@/features/cashbank/transactions/txnRowMenu';
import type { BankTxnRow } from '@/features/cashbank/transactions/txnText';
import { type TxnScope, txnRowText } from '@/features/cashbank/transactions/txnText';
import { useTransferAccess } from '@/features/cashbank/transfers/transferAccess';
import type { TransferTarget } from '@/features/cashbank/transfers/transferForm';
import { dialogKindOf } from '@/features/cashbank/transfers/transferKinds';
import { useDeleteTransfer } from '@/features/cashbank/transfers/useDeleteTransfer';
import { useDocumentRules } from '@/features/documents/useDocumentRules';
import { useSaleCommands } from '@/features/documents/view/useSaleCommands';
import { useLockedDay } from '@/features/shared/editing/lockedDay';
import { showResult } from '@/features/shared/editing/useAction';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet, type ActionSheetProps } from '@/ui/sheets/ActionSheet';
import { snackbar } from '@/ui/sheets/snackbar';
import { Note } from '@/ui/text/Note';
import { HistorySheetById } from '../../activity/HistorySheetById';
import { BillRecordSheet } from '../../documents/view/BillRecordSheet';
import { SaleActionSheets } from '../../documents/view/SaleActionSheets';
import { PaymentDeleteSheet, type PaymentDeleteSheetProps } from '../../payments/view/PaymentActionSheets';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { AskToDeleteSheet } from '../AskToDeleteSheet';

const refuse = (text: string) => snackbar.show(text, { tone: 'danger' });

/**
 * For the transactions of a bank account or of the cash in hand: the menu of a row, and the sheets that its actions
 * open.
 */
export function useTxnRowActions(scope: TxnScope, onEditTransfer: (target: TransferTarget) => void) {
  const t = useT();
  const navigate = useNavigate();
  const access = useTransferAccess();
  const deleteTransfer = useDeleteTransfer();
  const [menuRow, setMenuRow] = useState<BankTxnRow | null>(null);
  const [transferToDelete, setTransferToDelete] = useState<string | null>(null);
  const [billHistoryId, setBillHistoryId] = useState<string | null>(null);
  const [recordHistoryId, setRecordHistoryId] = useState<string | null>(null);
  const [paymentToDelete, setPaymentToDelete] = useState<PaymentDeleteSheetProps['target'] | null>(null);
  const commands = useSaleCommands();

  const lockedDay = useLockedDay();
  const menuOf = useCallback(
    (row: BankTxnRow) => {
      const menu = txnRowMenu(row, scope, access);
      return lockedDay(row.date) ? lockedRowMenu(menu) : menu;
    },
    [scope, access, lockedDay],
  );

  const rules = useDocumentRules(menuRow && menuOf(menuRow).delete === 'bill' ? menuRow.sourceId : null);
  const { error, retry } = rules.read;

  /** Whether the row has any actions. Otherwise it can't be tapped. */
  const hasActions = useCallback(
    (row: BankTxnRow) => {
      const { edit, print, history } = menuOf(row);
      return edit !== null || print !== null || history !== null;
    },
    [menuOf],
  );

  const refuseForCheque = (message: PlainMessageId, about: string) => showResult(t, { ok: false, message, about });

  function actionsOf(row: BankTxnRow): ActionSheetProps['actions'] {
    const menu = menuOf(row);
    const { edit, print, open } = menu;
    const edits = {
      refused: () => refuse(`${t('xfer_editRefused')}. ${t('xfer_editRefusedHint')}`),
      chequeRefused: () => refuseForCheque('chq_reopenToEdit', row.sourceId),
      transfer: () => onEditTransfer({ kind: dialogKindOf(row.kind), id: row.sourceId }),
      document: () => open && navigate(open),
    };
    const deletes: Partial<Record<string, () => void>> = {
      transfer: () => setTransferToDelete(row.sourceId),
      chequeRefused: () => refuseForCheque('chq_cannotDelete', row.sourceId),
      payment: () => setPaymentToDelete({ id: row.sourceId, kind: row.kind, number: row.number }),
      bill: () => commands.remove({ id: row.sourceId, docType: row.kind, number: row.number }),
    };
    const remove = menu.delete && !rules.endRefusal && !error && deletes[menu.delete];
    return [
      edit && { label: t('xfer_open'), icon: 'edit', onPress: edits[edit] },
      print !== null && {
        label: t('xfer_print'),
        icon: 'printer',
        onPress: () => (print === 'refused' ? refuse(t('xfer_printRefused')) : navigate(print)),
      },
      menu.history && {
        label: t('exp_viewHistory'),
        icon: 'history',
        onPress: () => (menu.history === 'bill' ? setBillHistoryId : setRecordHistoryId)(row.sourceId),
      },
      remove && { label: t('delete'), icon: 'trash', danger: true, onPress: remove },
    ];
  }

  const sheets = (
    <>
      {menuRow && (
        <ActionSheet
          // Opens once it is known which actions are allowed: an action that appeared later would move the others while
          // the user taps.
          open={!rules.read.isLoading}
          title={txnRowText(menuRow, scope, t).type}
          actions={actionsOf(menuRow)}
          onClose={() => setMenuRow(null)}
        >
          <LockedDayNote locked={lockedDay(menuRow.date)} />
          {Boolean(error) && <ReadFailed error={error} retry={retry} />}
          {rules.endRefusal && <Note icon="lock">{t(rules.endRefusal)}</Note>}
        </ActionSheet>
      )}
      <AskToDeleteSheet
        title="xfer_deleteTitle"
        body="xfer_deleteBody"
        confirm="ok"
        deleted="xfer_deleted"
        recordId={transferToDelete}
        remove={transferToDelete === null ? null : () => deleteTransfer(transferToDelete)}
        onClose={() => setTransferToDelete(null)}
      />
      <BillRecordSheet
        target={billHistoryId ? { id: billHistoryId, view: 'history' } : null}
        onClose={() => setBillHistoryId(null)}
      />
      <HistorySheetById id={recordHistoryId} onClose={() => setRecordHistoryId(null)} />
      <SaleActionSheets c={commands} />
      {paymentToDelete && <PaymentDeleteSheet target={paymentToDelete} onClose={() => setPaymentToDelete(null)} />}
    </>
  );
  const open = useCallback((row: BankTxnRow) => setMenuRow(hasActions(row) ? row : null), [hasActions]);
  return { open, hasActions, sheets };
}
