import { useT } from '@/core/messages/useT';
import { Note } from '@/ui/text/Note';

interface AddedMoneyNoteProps {
  /** The day on which money counts that is added to what is stored. Null where none is. */
  readonly on: string | null;
  /** Where it belongs if it came on another day. */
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
