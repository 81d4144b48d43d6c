import { useT } from '@/core/messages/useT';
import type { ListedDocument } from '@/features/documents/list/rowTexts';
import type { SaleCommands } from '@/features/documents/view/useSaleCommands';
import { ActionSheet } from '@/ui/sheets/ActionSheet';

export interface SaleRowActionsSheetProps {
  /** Null keeps the sheet closed. */
  readonly row: ListedDocument | null;
  readonly onClose: () => void;
  readonly c: SaleCommands;
  readonly canEdit: boolean;
  readonly canCopy: boolean;
  readonly canCancel: boolean;
}

/** The menu of a row in a list of documents. */
export function SaleRowActionsSheet({ row, onClose, c, canEdit, canCopy, canCancel }: SaleRowActionsSheetProps) {
  const t = useT();
  if (!row) return null;
  const standing = row.status !== 'cancelled';
  const ends = canCancel && standing;
  return (
    <ActionSheet
      open
      title={row.number}
      onClose={onClose}
      actions={[
        canEdit && standing && row.linkCount === 0 && { label: t('sc_edit'), icon: 'edit', onPress: () => c.edit(row) },
        { label: t('sales_print'), icon: 'printer', onPress: () => c.print(row) },
        canCopy && { label: t('sales_copyToNew'), icon: 'copy', onPress: () => c.copy(row) },
        ends && { label: t('sales_cancelBill'), icon: 'ban', onPress: () => c.cancel(row) },
        ends && { label: t('sales_deleteBill'), icon: 'trash', danger: true, onPress: () => c.remove(row) },
      ]}
    />
  );
}
