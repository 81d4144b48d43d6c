import { useT } from '@/core/messages/useT';
import { Note } from '@/ui/text/Note';

interface AddedMoneyNoteProps {
  /** The date on which the added money will be recorded. Null if none was added to the stored record. */
  readonly on: string | null;
  /** The kind of record to create for money from another date. */
  readonly record?: 'payment' | 'bill' | 'expense';
}

export function AddedMoneyNote({ on, record = 'payment' }: AddedMoneyNoteProps) {
  const t = useT();
  return (
    on && (
      <Note icon="calendar" tone="info">
        {t('sales_countsOn', { date: on, record })}
      </Note>
    )
  );
}
