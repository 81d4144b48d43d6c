/*
 * Shows the activity log as one flat list with headings for the days. The model from
 * useActivityScreen owns the filters, paging and loading state; the chips and buttons here just
 * call its setters. Days are flattened to pairs of day and entry, and Line uses the pair to tell
 * where a day starts and ends. When the log is offline or has failed, the list is emptied on
 * purpose, so that its empty slot can explain why.
 */
import { useMemo } from 'react';
import { View } from 'react-native';
import type { ActivityDay } from '@/core/activity/activityDays';
import type { ActivityView } from '@/core/activity/describeActivity';
import type { ActivityScreenModel } from '@/core/activity/useActivityScreen';
import { useFormatter, useT } from '@/core/messages/useT';
import { useActivityScreen } from '@/features/activity/billingActivity';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List } from '@/ui/lists/List';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading } from '@/ui/page/PageStates';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { GroupTitle } from '../settings/blocks/Group';
import { RetryNote } from '../shared/page/RetryNote';
import { ActivityRow } from './ActivityRow';

const logStyles = themed(({ colors, space }) => ({
  filters: { gap: space[2], paddingTop: space[1], paddingBottom: space[2] },
  day: { paddingTop: space[4], paddingBottom: space[2] },
  entry: { backgroundColor: colors.surface },
  apart: { paddingTop: space[4] },
}));

interface LogProps {
  readonly log: ActivityScreenModel;
}

/**
 * Two radio groups that narrow the log by kind and by person at the same time. A person of null
 * stands for everyone, and the second group is left out while no people are known.
 */
function Filters({ log }: LogProps) {
  const t = useT();
  return (
    <View style={useStyles(logStyles).filters}>
      <ChipRow>
        {log.kinds.map(({ id, label }) => (
          <Chip key={id} radio on={log.kind === id} label={t(label)} onPress={() => log.setKind(id)} />
        ))}
      </ChipRow>
      {log.people.length > 0 && (
        <ChipRow>
          <Chip
            radio
            on={log.person === null}
            icon="users"
            label={t('activity_everyone')}
            onPress={() => log.setPerson(null)}
          />
          {log.people.map(({ id, name }) => (
            <Chip key={id} radio on={log.person === id} icon="user" label={name} onPress={() => log.setPerson(id)} />
          ))}
        </ChipRow>
      )}
    </View>
  );
}

/**
 * `when` is either a word that completes a message key or the date of the day. Entries with an
 * unreadable time can lead to an invalid date here, which is shown as a dash instead of being
 * formatted.
 */
function DayTitle({ when }: Pick<ActivityDay, 'when'>) {
  const { t, date } = useFormatter();
  const dayText = (at: Date) =>
    Number.isNaN(at.getTime()) ? '—' : date(at, { weekday: 'short', day: 'numeric', month: 'short' });
  return (
    <View style={useStyles(logStyles).day}>
      <GroupTitle title={typeof when === 'string' ? t(`activity_${when}`) : dayText(when)} />
    </View>
  );
}

interface LineProps {
  /**
   * Must be the day that contains `v`, as the very same object: Line compares by reference, and a
   * copied entry would lose its heading and its edges.
   */
  readonly day: ActivityDay;
  readonly v: ActivityView;
}

/** An entry in the log's list. The first entry of a day also shows the day's heading. */
function Line({ day, v }: LineProps) {
  // In a day with a single entry, that entry is both first and last, so it gets the heading and
  // both edges.
  const first = v === day.items[0];
  return (
    <View>
      {first && <DayTitle when={day.when} />}
      <View style={[useRowEdge(first, v === day.items.at(-1)), useStyles(logStyles).entry]}>
        <ActivityRow v={v} />
      </View>
    </View>
  );
}

/**
 * The order of the checks matters. A failure comes before loading, and loading before the empty
 * text, so "no entries" is not claimed while the answer is still unknown.
 */
function NoEntries({ log }: LogProps) {
  const t = useT();
  if (log.offline || log.error) return <RetryNote error={log.error} offline={t('activity_online')} retry={log.retry} />;
  if (log.isLoading) return <Loading />;
  return <EmptyState icon="history" title={t('activity_emptyTitle')} body={t('activity_emptyBody')} />;
}

/**
 * The company's activity log, day by day. Users without the permission for the whole log see only their own entries.
 */
export function ActivityScreen() {
  const styles = useStyles(logStyles);
  const t = useT();
  const log = useActivityScreen();
  const { days } = log;
  // Entries loaded earlier may still be in `days` at this point; this flag hides them, and the
  // "load more" button with them.
  const failed = log.offline || log.error !== null;
  // Two days with two and three entries give five lines. The memo keeps the same line objects
  // until the days or the failure state change.
  const lines = useMemo(
    () => (failed ? [] : days.flatMap((day) => day.items.map((v) => ({ day, v })))),
    [days, failed],
  );
  const subtitle = t(log.canViewAll ? 'activity_subtitleAll' : 'activity_subtitleMine', { company: log.companyName });
  const loadMoreButton = (
    <View style={styles.apart}>
      <Button
        variant="secondary"
        icon="chevron-down"
        label={t('activity_loadMore')}
        busy={log.loadingMore}
        onPress={log.loadMore}
      />
    </View>
  );
  // The list key contains both filters, so choosing another kind or person gives the list a new
  // key. For an index past the end, `rowAt` returns null. useGoBack is a hook called inside the
  // JSX, which is fine as long as no early return or condition is put before it.
  return (
    <Page header={<PageHeader title={t('activity_title')} subtitle={subtitle} onBack={useGoBack()} />}>
      <List
        listKey={`${log.kind} ${log.person}`}
        total={lines.length}
        rowAt={(index) => lines[index] ?? null}
        keyOf={({ v }) => v.id}
        renderRow={(line) => <Line {...line} />}
        header={<Filters log={log} />}
        footer={log.hasMore && !failed ? loadMoreButton : null}
        empty={
          <View style={styles.apart}>
            <NoEntries log={log} />
          </View>
        }
      />
    </Page>
  );
}
