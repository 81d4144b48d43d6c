import type { gstinTurn } from '@/core/company/firms';
import { useT } from '@/core/messages/useT';
import { useSaleSettings } from '@/features/shared/documents/saleSettings';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';
import { Note } from '@/ui/text/Note';

/** Nothing else on the way tells a shop that its bills change with its GSTIN. */
export function GstinNote({ turn }: { readonly turn: ReturnType<typeof gstinTurn> }) {
  const t = useT();
  const { gst } = useSaleSettings();
  return turn === 'comes' && <Note icon="info">{t(gst ? 'firm_gstinComes' : 'firm_gstinComesGstOff')}</Note>;
}

interface Question {
  readonly asking: boolean;
  readonly cancelAsk: () => void;
}

/** Bills without GST cannot be mended later: the shop would owe their tax itself. */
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
