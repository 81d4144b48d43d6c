import { useT } from '@/core/messages/useT';
import { useRecordHistory } from '@/features/activity/billingActivity';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { HistoryEntries } from './RecordHistory';

const ENTRIES = 20;

function Entries({ id }: { readonly id: string | null }) {
  const t = useT();
  const history = useRecordHistory(id, ENTRIES);
  return history.offline ? (
    <Text variant="muted">{t('xfer_historyOnline')}</Text>
  ) : (
    <HistoryEntries history={history} />
  );
}

/**
 * Shows a record's history from within a list, e.g. the history of a cheque. The sheet is closed while `id` is null.
 */
export function HistorySheetById({ id, onClose }: { readonly id: string | null; readonly onClose: () => void }) {
  const t = useT();
  return (
    <Sheet open={id !== null} title={t('xfer_historyTitle')} onClose={onClose}>
      <Entries id={id} />
    </Sheet>
  );
}
