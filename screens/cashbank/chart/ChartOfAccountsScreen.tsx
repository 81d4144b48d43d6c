import { useCallback, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { type ChartFilter, type ChartRow, sectionLabel } from '@/features/cashbank/chart/chartRows';
import { useChartOfAccounts } from '@/features/cashbank/chart/useChartOfAccounts';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { Page } from '@/ui/page/Page';
import { PageHeader } from '@/ui/page/PageHeader';
import { Loading, NotAllowed, ReadFailed } from '@/ui/page/PageStates';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Text } from '@/ui/text/Text';
import { ListHead } from '../../shared/lists/ListHead';
import { AccountEditorSheet } from './AccountEditorSheet';
import { ChartLine } from './ChartLine';

/**
 * The chart of accounts: all accounts with their balances, in the sections assets, equity and liabilities, incomes, and
 * expenses.
 */
export function ChartOfAccountsScreen() {
  const t = useT();
  const back = useGoBack();
  const chart = useChartOfAccounts();
  const { rows, filter, search, canManage, toggle, idForCode, error } = chart;
  const [filtering, setFiltering] = useState(false);
  const [edited, setEdited] = useState<{ id: string | null } | null>(null);

  const rowAt = useCallback((index: number) => rows[index] ?? null, [rows]);
  const renderRow = useCallback(
    (row: ChartRow, place: RowPlace) => {
      const edit = (code: string) => {
        const id = idForCode(code);
        if (id) setEdited({ id });
      };
      return <ChartLine row={row} place={place} canManage={canManage} onToggle={toggle} onEdit={edit} />;
    },
    [canManage, toggle, idForCode],
  );

  const title = <PageHeader title={t('acc_chartTitle')} onBack={back} />;
  if (!chart.allowed) {
    return (
      <Page header={title}>
        <NotAllowed />
      </Page>
    );
  }
  const header = (
    <ListHead>
      <Text variant="caption">{t('acc_chartHelp')}</Text>
      <SearchField value={search} onChangeText={chart.setSearch} placeholder={t('acc_search')} />
      <ChipRow>
        <Chip
          on={filter !== 'all'}
          opens
          label={`${t('acc_show')}: ${t(sectionLabel(filter))}`}
          onPress={() => setFiltering(true)}
        />
        <Chip on={false} icon="chevron-down" label={t('acc_expandAll')} onPress={chart.expandAll} />
        <Chip on={false} icon="chevron-right" label={t('acc_collapseAll')} onPress={chart.collapseAll} />
      </ChipRow>
    </ListHead>
  );
  const none = chart.isLoading ? (
    <Loading />
  ) : (
    <EmptyState icon="search" title={t('acc_noMatch', { q: search.trim() })} />
  );

  return (
    <Page header={title} fab={canManage && { label: t('acc_newAccount'), onPress: () => setEdited({ id: null }) }}>
      <List
        listKey={`${filter} ${search}`}
        total={rows.length}
        rowAt={rowAt}
        renderRow={renderRow}
        header={header}
        empty={error ? <ReadFailed error={error} retry={chart.retry} /> : none}
        bottom={FAB_ROOM}
      />
      <OptionSheet
        open={filtering}
        title={t('acc_show')}
        options={chart.filters.map(({ id, label }) => ({ value: id, label: t(label) }))}
        value={filter}
        onPick={(id) => chart.setFilter(id as ChartFilter)}
        onClose={() => setFiltering(false)}
      />
      <AccountEditorSheet target={edited} onClose={() => setEdited(null)} />
    </Page>
  );
}
