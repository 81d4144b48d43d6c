/*
 * Offers the actions for one listed document and runs them through the shared sale commands. Each
 * action depends on the user's rights, and changing ones also on the document's status, its day
 * and the rules read for it. When a rule or a locked day stands in the way, a note in the sheet
 * tells why.
 */
import { useT } from '@/core/messages/useT';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { ListedDocument } from '@/features/documents/list/rowTexts';
import { useDocAccess } from '@/features/documents/useDocAccess';
import { useDocumentRules } from '@/features/documents/useDocumentRules';
import type { SaleCommands } from '@/features/documents/view/useSaleCommands';
import { isReturn } from '@/features/shared/documents/docFamily';
import { useLockedDay } from '@/features/shared/editing/lockedDay';
import { ReadFailed } from '@/ui/page/PageStates';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { Note } from '@/ui/text/Note';
import { LockedDayNote } from '../../shared/page/LockedDayNote';

export interface SaleRowActionsSheetProps {
  readonly row: ListedDocument;
  readonly onClose: () => void;
  readonly c: SaleCommands;
}

/** The menu of a row in a list of documents. */
export function SaleRowActionsSheet({ row, onClose, c }: SaleRowActionsSheetProps) {
  const t = useT();
  const { may, mayCopy, mayPrint } = useDocAccess();
  const isActive = row.status !== 'cancelled';
  // A cancelled document passes null, so its day is not checked and no lock is reported for it.
  const locked = useLockedDay()(isActive ? row.docDate : null);
  const rules = useDocumentRules(row.id);
  const canChange = isActive && !locked;
  const canEdit = canChange && rules.editable && may('amend', row.docType);
  // Unposted document types may be ended even on a locked day. The delete action asks for
  // canChange as well, so on such a day only cancelling is left, and returns, which have no cancel
  // action, get neither.
  const mayEnd = (canChange || (isActive && DocTypeSets.unposted.has(row.docType))) && may('cancel', row.docType);
  const { error, retry } = rules.read;
  // Kept apart from mayEnd, so that the note with the refusal appears only for users who could
  // otherwise end the document. A failed read of the rules also withholds both actions.
  const canEnd = mayEnd && !rules.endRefusal && !error;
  return (
    <ActionSheet
      // Opens once it is known which actions are allowed: an action that appeared later would move the others while the
      // user taps.
      open={!rules.read.isLoading}
      title={row.number}
      onClose={onClose}
      actions={[
        canEdit && { label: t('sc_edit'), icon: 'edit', onPress: () => c.edit(row) },
        mayPrint(row.docType) && { label: t('sales_print'), icon: 'printer', onPress: () => c.print(row) },
        mayCopy(row.docType) && { label: t('sales_copyToNew'), icon: 'copy', onPress: () => c.copy(row) },
        canEnd &&
          !isReturn(row.docType) && { label: t('sales_cancelBill', row), icon: 'ban', onPress: () => c.cancel(row) },
        canEnd &&
          canChange && { label: t('sales_deleteBill', row), icon: 'trash', danger: true, onPress: () => c.remove(row) },
      ]}
    >
      <LockedDayNote locked={locked} />
      {Boolean(error) && <ReadFailed error={error} retry={retry} />}
      {mayEnd && rules.endRefusal && <Note icon="lock">{t(rules.endRefusal)}</Note>}
    </ActionSheet>
  );
}
