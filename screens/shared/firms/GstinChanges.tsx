import type { gstinChange } from '@/core/company/firms';
import { useT } from '@/core/messages/useT';
import { useSaleSettings } from '@/features/shared/documents/saleSettings';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Note } from '@/ui/text/Note';

/** Shown while a GSTIN is added to a firm. Tells that the firm's new bills will have GST, or how to turn GST on. */
export function GstinNote({ change }: { readonly change: ReturnType<typeof gstinChange> }) {
  const t = useT();
  const { gst } = useSaleSettings();
  return change === 'added' && <Note icon="info">{t(gst ? 'firm_gstinComes' : 'firm_gstinComesGstOff')}</Note>;
}

interface Question {
  readonly asking: boolean;
  readonly cancelAsk: () => void;
}

/** Asks before a firm's GSTIN is removed, since the firm's new sale bills would have no GST. */
export function RemoveGstinSheet({ of, onConfirm }: { readonly of: Question; readonly onConfirm: () => void }) {
  const t = useT();
  return (
    <ConfirmSheet
      danger
      open={of.asking}
      title={t('firm_gstinGoes')}
      body={t('firm_gstinGoesBody')}
      confirmLabel={t('firm_gstinGoesYes')}
      onConfirm={onConfirm}
      onClose={of.cancelAsk}
    />
  );
}
