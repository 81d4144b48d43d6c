import { useT } from '@/core/messages/useT';
import { Note } from '@/ui/text/Note';

/** On which day money counts that is added to what is stored. `whole`: it is paid at once, and takes no payments. */
export function AddedMoneyNote({ on, whole = false }: { readonly on: string | null; readonly whole?: boolean }) {
  const t = useT();
  return (
    on && (
      <Note icon="calendar" tone="info">
        {t(whole ? 'sales_totalCountsOn' : 'sales_countsOn', { date: on })}
      </Note>
    )
  );
}
