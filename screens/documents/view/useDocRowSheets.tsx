import { useState } from 'react';
import { codeId } from '@/core/messages/codeId';
import { useT } from '@/core/messages/useT';
import { storedPrintPath } from '@/features/documents/view/storedPaths';
import { type DocRowAction, useDocRowMenu } from '@/features/documents/view/useDocRowMenu';
import { useSaleCommands } from '@/features/documents/view/useSaleCommands';
import type { DocRowTarget } from '@/features/shared/documents/docRowTarget';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { Note } from '@/ui/text/Note';
import { HistorySheetById } from '../../activity/HistorySheetById';
import { PaymentDeleteSheet } from '../../payments/view/PaymentActionSheets';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { BillMissing } from './BillMissing';
import { BillRecordSheet } from './BillRecordSheet';
import { SaleActionSheets } from './SaleActionSheets';

interface RowMenuProps {
  readonly target: DocRowTarget;
  readonly onClose: () => void;
  /** Called for actions that the menu does not perform itself. */
  readonly onAction: (action: DocRowAction, target: DocRowTarget) => void;
}

function RowMenu({ target, onClose, onAction }: RowMenuProps) {
  const t = useT();
  const menu = useDocRowMenu(target, { navigate: useNavigate() });
  const actions = menu.items.map(({ action, label, icon, tone }) => ({
    label: t(label, { docType: target.docType }),
    icon,
    danger: tone === 'danger',
    onPress: () => menu.run(action) || onAction(action, target),
  }));
  return (
    <ActionSheet
      open={!menu.isLoading}
      title={target.number || t(codeId('docType', target.docType))}
      actions={menu.ready ? actions : []}
      onClose={onClose}
    >
      <LockedDayNote locked={menu.locked} />
      {menu.endRefusal && <Note icon="lock">{t(menu.endRefusal)}</Note>}
      {!menu.ready && <BillMissing id={target.id} read={menu} />}
    </ActionSheet>
  );
}

const printQueries: Partial<Record<DocRowAction, string>> = {
  openPdf: '?run=pdf',
  print: '?run=print',
  preview: '?run=view',
  previewChallan: '?as=challan&run=view',
};

/** The menu for rows in an item's or a party's list of transactions. Call `open` for a row, and render `sheets`. */
export function useDocRowSheets() {
  const navigate = useNavigate();
  const commands = useSaleCommands();
  const [target, open] = useState<DocRowTarget | null>(null);
  const [history, setHistory] = useState<DocRowTarget | null>(null);
  const [paymentToDelete, setPaymentToDelete] = useState<DocRowTarget | null>(null);

  function perform(action: DocRowAction, row: DocRowTarget) {
    const query = printQueries[action];
    if (query !== undefined) navigate(storedPrintPath(row.docType, row.id) + query);
    else if (action === 'cancel') commands.cancel(row);
    else if (action === 'delete' && row.source === 'payment') setPaymentToDelete(row);
    else if (action === 'delete') commands.remove(row);
    else if (action === 'history') setHistory(row);
  }

  const sheets = (
    <>
      {target && <RowMenu target={target} onClose={() => open(null)} onAction={perform} />}
      <SaleActionSheets c={commands} />
      {paymentToDelete && (
        <PaymentDeleteSheet
          target={{ ...paymentToDelete, kind: paymentToDelete.docType }}
          onClose={() => setPaymentToDelete(null)}
        />
      )}
      {history?.source === 'payment' ? (
        <HistorySheetById id={history.id} onClose={() => setHistory(null)} />
      ) : (
        <BillRecordSheet target={history && { id: history.id, view: 'history' }} onClose={() => setHistory(null)} />
      )}
    </>
  );
  return { open, sheets };
}
