import { type PlainMessageId, useT } from '@/core/messages/useT';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { SaleCommands } from '@/features/documents/view/useSaleCommands';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { EndNotes } from '../../shared/page/EndNotes';
import { CancelSheet } from './CancelSheet';

/** Asks before a document is cancelled or deleted. */
export function SaleActionSheets({ c }: { readonly c: SaleCommands }) {
  const t = useT();
  const { cancel, remove } = c.a;
  // The type of document is part of the name. A shop without prefixes would otherwise be asked whether to delete "2".
  function nameOf({ target }: Pick<typeof cancel, 'target'>): string {
    if (!target) return '';
    const kind = t(DocTypeSpecs.of(target.docType).titleId as PlainMessageId);
    // An expense without a number has its type as `number`, which must not appear twice.
    return target.number === kind ? kind : `${kind} ${target.number}`.trim();
  }
  return (
    <>
      <CancelSheet
        cancel={cancel}
        title={t('sales_cancelTitle', { number: nameOf(cancel) })}
        confirmLabel={t('sales_cancelBill', { docType: cancel.target?.docType ?? '' })}
        onConfirm={() => void c.submitCancel()}
      />
      <ConfirmSheet
        open={remove.open && !remove.effects.isLoading}
        title={t('sales_deleteTitle', { number: nameOf(remove) })}
        body={t(remove.notice)}
        confirmLabel={t('delete')}
        danger
        busy={remove.busy}
        onConfirm={() => void c.submitDelete()}
        onClose={remove.close}
      >
        <EndNotes effects={remove.effects} />
      </ConfirmSheet>
    </>
  );
}
