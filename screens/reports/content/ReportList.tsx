import { type ReactElement, useCallback, useMemo } from 'react';
import { View } from 'react-native';
import type { ReportRow } from '@/core/api/reports';
import { useT } from '@/core/messages/useT';
import type { StatementRowView } from '@/features/reports/model/statementRow';
import type { ReportModel } from '@/features/reports/run/useReport';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { Loading } from '@/ui/page/PageStates';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { outdatedLook } from './cellLook';
import { FoldBar } from './FoldBar';
import { ReportRowCard, TotalCard } from './ReportRowCard';
import { RowsShown } from './RowsShown';
import { StatementLine } from './StatementLine';

type Entry =
  | { readonly row: ReportRow }
  | { readonly line: StatementRowView }
  | { readonly group: NonNullable<ReportModel['groups']>[number] };

const listStyles = themed(({ space }) => ({
  spaced: { paddingBottom: space[2] },
  footer: { gap: space[3], paddingTop: space[2] },
}));

/**
 * The entries of the list. Ungrouped rows are not copied into a new array, since this would happen again each time more
 * rows are loaded.
 */
function useEntries({ rows, groups, statement, statementRows }: ReportModel) {
  return useMemo(() => {
    const entries = statement
      ? statementRows.map((line): Entry => ({ line }))
      : groups?.flatMap((group): Entry[] => [{ group }, ...(group.open ? group.rows.map((row) => ({ row })) : [])]);
    const entryAt = (at: number): Entry | null => (entries ? entries[at] : rows[at] && { row: rows[at] }) ?? null;
    return { total: (entries ?? rows).length, entryAt };
  }, [rows, groups, statement, statementRows]);
}

function NoRows({ report }: { readonly report: ReportModel }) {
  const t = useT();
  const body = t('report_noRowsBody');
  // The new period or filter is still loading, so it may have rows.
  if (report.outdated) return <Loading />;
  if (report.filtersActive === 0) {
    // Reports such as "Low stock" have no period, so the advice to choose another one would make no sense.
    return report.dated ? (
      <EmptyState icon="inbox" title={t('report_noRows')} body={body} />
    ) : (
      <EmptyState icon="inbox" title={t('activity_emptyTitle')} />
    );
  }
  const action = { label: t('items_clearFilters'), icon: 'x', onPress: report.clearColumnFilters } as const;
  return <EmptyState icon="filter" title={t('cf_noMatches')} body={body} action={action} />;
}

/** The rows of a report below `head`, which scrolls with them. */
export function ReportList({ report, head }: { readonly report: ReportModel; readonly head: ReactElement }) {
  const styles = useStyles(listStyles);
  const { shownColumns: columns, cell, open, toggleGroup, outdated, totals } = report;
  const { total, entryAt } = useEntries(report);
  const hasResult = !report.unanswered && !report.sectioned && report.missing.length === 0;

  const renderRow = useCallback(
    (entry: Entry, { first, last }: RowPlace) => (
      <View style={[!('line' in entry) && styles.spaced, outdated && outdatedLook]}>
        {'row' in entry && <ReportRowCard row={entry.row} columns={columns} cell={cell} open={open} />}
        {'line' in entry && <StatementLine line={entry.line} first={first} last={last} />}
        {'group' in entry && (
          <FoldBar
            title={entry.group.key}
            count={entry.group.rows.length}
            open={entry.group.open}
            onPress={() => toggleGroup(entry.group.key)}
          />
        )}
      </View>
    ),
    [styles, outdated, columns, cell, open, toggleGroup],
  );

  const footer = (
    <View style={[styles.footer, outdated && outdatedLook]}>
      {totals && !report.statement && <TotalCard row={totals} columns={columns} cell={cell} />}
      <RowsShown
        shown={report.rows.length}
        total={report.totalRows}
        onMore={report.hasMore && report.loadMore}
        busy={report.loadingMore}
      />
    </View>
  );
  return (
    <List
      // Scrolls to the top when the user switches to another view of the report.
      listKey={report.view ?? ''}
      total={hasResult ? total : 0}
      rowAt={entryAt}
      renderRow={renderRow}
      onNearEnd={hasResult && !report.offline ? report.loadMore : undefined}
      header={head}
      empty={hasResult ? <NoRows report={report} /> : null}
      footer={hasResult && total > 0 ? footer : null}
    />
  );
}
