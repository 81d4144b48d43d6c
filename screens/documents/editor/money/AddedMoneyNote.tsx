import { useT } from '@/core/messages/useT';
import { Note } from '@/ui/text/Note';

interface AddedMoneyNoteProps {
  /** If money was added to a stored record: the date on which this money will be recorded. Otherwise null. */
  readonly on: string | null;
  /** For money from another day, the note tells the user to create a new record of this kind. */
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
