import { useT } from '@/core/messages/useT';
import { Note } from '@/ui/text/Note';

interface AddedMoneyNoteProps {
  /** Date of the stored record. Money added to the record counts on this date, too. Null hides the note. */
  readonly on: string | null;
  /** The kind of new record that the note suggests for money that was paid on another day. */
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
