import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { ConfirmSheet } from '@/ui/sheets/ConfirmSheet';

export interface ClockSheetProps {
  readonly days: DocumentEditor['clockPrompt'];
  readonly onAnswer: (save: boolean) => void;
}

/** Asks before a document gets its date from a device clock that is behind. */
export function ClockSheet({ days, onAnswer }: ClockSheetProps) {
  const t = useT();
  if (!days) return null;
  return (
    <ConfirmSheet
      open
      title={t('sales_clockTitle')}
      body={t('sales_clockBody', { today: dmyDate(days.today), synced: dmyDate(days.synced) })}
      cancelLabel={t('stk_lowStockNo')}
      confirmLabel={t('stk_lowStockYes')}
      onConfirm={() => onAnswer(true)}
      onClose={() => onAnswer(false)}
    />
  );
}
