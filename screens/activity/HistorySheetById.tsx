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

/** The history of a record that shows only as a row. Null keeps the sheet closed. */
export function HistorySheetById({ id, onClose }: { readonly id: string | null; readonly onClose: () => void }) {
  const t = useT();
  return (
    <Sheet open={id !== null} title={t('xfer_historyTitle')} onClose={onClose}>
      <Entries id={id} />
    </Sheet>
  );
}
