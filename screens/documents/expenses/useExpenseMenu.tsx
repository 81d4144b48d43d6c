/*
 * Builds the action menu of one expense as a hook: the caller gets open, to choose the expense by
 * id, and sheets, to render somewhere in its own tree. The chosen id drives both the menu and the
 * document rules that are read for it. Some actions leave for another screen, some open a second
 * sheet from state held here, and deleting goes through the shared sale commands. The sheets must
 * be rendered by the caller, otherwise calling open shows nothing.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { Expenses } from '@/features/cashbank/expenses/useExpenses';
import { useDocAccess } from '@/features/documents/useDocAccess';
import { useDocumentRules } from '@/features/documents/useDocumentRules';
import { useSaleCommands } from '@/features/documents/view/useSaleCommands';
import { useOutcome } from '@/features/printing/output/useOutcome';
import { useQuickPrint } from '@/features/printing/useQuickPrint';
import { useLockedDay } from '@/features/shared/editing/lockedDay';
import { ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { Note } from '@/ui/text/Note';
import { LockedDayNote } from '../../shared/page/LockedDayNote';
import { BillRecordSheet, type BillRecordTarget } from '../view/BillRecordSheet';
import { SaleActionSheets } from '../view/SaleActionSheets';

/** The menu of one expense, and the sheets that its actions open. `onLeave` is called before another screen opens. */
export function useExpenseMenu(x: Expenses, onLeave: () => void) {
  const t = useT();
  const quick = useQuickPrint(useOutcome(t));
  // The state setter is itself handed out as open: an id shows the menu of that expense, and null
  // closes it.
  const [id, open] = useState<string | null>(null);
  const [record, setRecord] = useState<BillRecordTarget | null>(null);
  const { canManage } = x;
  const lockedDay = useLockedDay();
  const mayPrint = useDocAccess().mayPrint('expense');
  const rules = useDocumentRules(id);
  const commands = useSaleCommands();

  function menuOf(id: string) {
    // Wraps an action that opens another screen, so that onLeave runs first and the caller can
    // close what it has open.
    const leaveFor = (screen: (id: string) => void) => () => {
      onLeave();
      screen(id);
    };
    // The expense may be absent from the loaded transactions. It then counts as not cancelled, has
    // no date to check for a lock, and is deleted with an empty number.
    const bill = x.transactions.find((each) => each.id === id);
    const cancelled = bill?.status.status === 'cancelled';
    // A cancelled expense passes null instead of its date, so its day is not checked for a lock.
    const locked = lockedDay(cancelled ? null : bill?.date);
    const { error, retry } = rules.read;
    // Editing and deleting need all three conditions. Duplicating asks only for canManage, so a
    // cancelled expense or one on a locked day can still be copied.
    const canChange = canManage && !cancelled && !locked;
    return (
      <ActionSheet
        // Opens once it is known which actions are allowed: an action that appeared later would move the others while
        // the user taps.
        open={!rules.read.isLoading}
        title={t('doc_expense')}
        onClose={() => open(null)}
        actions={[
          canChange && { label: t('exp_viewEdit'), icon: 'edit', onPress: leaveFor(x.openEdit) },
          { label: t('exp_paymentHistory'), icon: 'wallet', onPress: () => setRecord({ id, view: 'payments' }) },
          canChange &&
            !rules.endRefusal &&
            !error && {
              label: t('exp_deleteExpense'),
              icon: 'trash',
              danger: true,
              onPress: () => commands.remove({ id, docType: 'expense', number: bill?.number ?? '' }),
            },
          canManage && { label: t('exp_duplicate'), icon: 'copy', onPress: leaveFor(x.duplicate) },
          mayPrint && { label: t('exp_openPdf'), icon: 'file-text', onPress: () => quick.start(id, 'pdf') },
          mayPrint && { label: t('exp_preview'), icon: 'eye', onPress: leaveFor(x.openPrint) },
          mayPrint && { label: t('exp_print'), icon: 'printer', onPress: () => quick.start(id, 'print') },
          { label: t('exp_viewHistory'), icon: 'history', onPress: () => setRecord({ id, view: 'history' }) },
        ]}
      >
        <LockedDayNote locked={locked} />
        {Boolean(error) && <ReadFailed error={error} retry={retry} />}
        {canChange && rules.endRefusal && <Note icon="lock">{t(rules.endRefusal)}</Note>}
      </ActionSheet>
    );
  }

  // The record sheet and the sale sheets sit beside the menu and do not depend on id, so they can
  // stay open after the menu has closed.
  const sheets = (
    <>
      {id && menuOf(id)}
      <SaleActionSheets c={commands} />
      <BillRecordSheet target={record} onClose={() => setRecord(null)} onLeave={onLeave} />
    </>
  );
  return { open, sheets };
}
