import { useT } from '@/core/messages/useT';
import type { DocType } from '@/domain/documents/documentTypes';
import { Note } from '@/ui/text/Note';

interface RefundDateNoteProps {
  /** Date of the stored document. Money that is paid back counts on this date, too. Null hides the note. */
  readonly on: string | null;
  readonly docType: DocType;
  /** Whether the document is an expense without a party. */
  readonly plainExpense: boolean;
}

/** Notes on which date a refund counts if a stored document of an earlier day is made smaller. */
export function RefundDateNote({ on, docType, plainExpense }: RefundDateNoteProps) {
  const t = useT();
  const isBill = docType === 'sale' || docType === 'purchase';
  const record = isBill ? 'bill' : plainExpense ? 'expense' : 'payment';
  return (
    on && (
      <Note icon="calendar" tone="info">
        {t('sales_refundCountsOn', { date: on, record })}
      </Note>
    )
  );
}
