import { useT } from '@/core/messages/useT';
import type { TransferDeletion } from '@/features/stock/transfers/useTransferDeletion';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

/** Asks before a stock transfer is deleted. */
export function DeleteTransferSheet({ deletion }: { readonly deletion: TransferDeletion }) {
  const t = useT();
  return (
    <ConfirmSheet
      open={deletion.isAsking}
      title={t('xferStock_deleteTitle')}
      body={t('xferStock_deleteBody')}
      cancelLabel={t('xferStock_noCancel')}
      confirmLabel={t('xferStock_yesDelete')}
      danger
      busy={deletion.busy}
      onConfirm={() => void deletion.confirm()}
      onClose={deletion.cancel}
    />
  );
}
