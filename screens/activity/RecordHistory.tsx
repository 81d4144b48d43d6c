/*
 * Shows the latest changes of one record as compact activity rows. RecordHistory loads the model,
 * HistoryCard decides whether a card appears at all, and HistoryEntries draws the error, the
 * placeholder or the rows.
 */
import type { RecordHistoryModel } from '@/core/activity/useRecordHistory';
import { useT } from '@/core/messages/useT';
import { useRecordHistory } from '@/features/activity/billingActivity';
import { Card } from '@/ui/page/Card';
import { Section } from '@/ui/page/Section';
import { Text } from '@/ui/text/Text';
import { RetryNote } from '../shared/page/RetryNote';
import { ActivityRow } from './ActivityRow';

interface HistoryProps {
  readonly history: RecordHistoryModel;
}

/**
 * Does not look at `offline`, so callers handle that first. Loading matters just while there are
 * no items: during a reload, the rows already there stay visible.
 */
export function HistoryEntries({ history: { items, isLoading, error, retry } }: HistoryProps) {
  const t = useT();
  if (error) return <RetryNote error={error} retry={retry} />;
  if (items.length === 0) return <Text variant="muted">{isLoading ? '…' : t('activity_historyEmpty')}</Text>;
  return items.map((v) => <ActivityRow key={v.id} v={v} compact />);
}

export function HistoryCard({ history }: HistoryProps) {
  const t = useT();
  // Returns nothing at all, so the page has no empty card or heading.
  if (!history.enabled || history.offline) return null;
  return (
    <Card>
      <Section title={t('activity_history')}>
        <HistoryEntries history={history} />
      </Section>
    </Card>
  );
}

/** The latest changes of a record, as a card on its page. Hidden offline, since the service keeps the log. */
export function RecordHistory({ id }: { readonly id: string | null }) {
  return <HistoryCard history={useRecordHistory(id)} />;
}
