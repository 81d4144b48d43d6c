import { useCallback } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { PartyActions } from '@/features/parties/detail/usePartyActions';
import type { PartyTransactionList } from '@/features/parties/detail/usePartyTransactions';
import type { PartyListRow, PartyTxnRow } from '@/features/parties/partyRecords';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useDocRowSheets } from '../../documents/view/useDocRowSheets';
import { ListHead } from '../../shared/lists/ListHead';
import { TxnChips } from '../../shared/lists/TxnChips';
import { PartyParticulars } from './PartyParticulars';
import { PartySummary } from './PartySummary';
import { PartyTxnLine } from './PartyTxnLine';
import { StatementTools } from './StatementTools';

interface WithList {
  readonly list: PartyTransactionList;
}

const headingStyles = themed(({ space }) => ({
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space[2] },
  title: { flexGrow: 1 },
}));

function Filters({ list }: WithList) {
  const oldestFirst = list.sort?.column === 'date' && list.sort.dir === 'asc';
  function flip() {
    list.toggleSort('date');
    // The second call skips "newest first" and restores the default order: the latest day first, but each day from
    // morning to evening.
    if (oldestFirst) list.toggleSort('date');
  }
  return <TxnChips order={list.order} columns={list.columns} cf={list.cf} oldestFirst={oldestFirst} onFlip={flip} />;
}

function TxnEmpty({ list }: WithList) {
  const t = useT();
  if (list.error) return <ReadFailed error={list.error} retry={list.retry} />;
  if (list.isLoading || (list.isFetching && !list.anyActive)) return <Loading />;
  if (!list.anyActive) return <EmptyState icon="receipt" title={t('ptx_empty')} />;
  const clear = { label: t('items_clearFilters'), icon: 'x', onPress: list.clearAll } as const;
  return <EmptyState icon="search" title={t('ptx_noMatches')} action={clear} />;
}

interface PartyDetailListProps extends WithList {
  readonly party: PartyListRow;
  readonly actions: PartyActions;
}

/** A party's page as one list. The transactions are its rows, all else is in its header and footer. */
export function PartyDetailList({ party, actions, list }: PartyDetailListProps) {
  const heading = useStyles(headingStyles);
  const t = useT();
  const { open: openMenu, sheets } = useDocRowSheets();
  const { maySeePrices } = list;
  const renderRow = useCallback(
    (row: PartyTxnRow, { first, last }: RowPlace) => (
      <PartyTxnLine row={row} first={first} last={last} priced={maySeePrices(row.docType)} onMenu={openMenu} />
    ),
    [openMenu, maySeePrices],
  );
  const header = (
    <ListHead>
      <PartySummary party={party} actions={actions} />
      <View style={heading.line}>
        <Text variant="heading" accessibilityRole="header" aria-level={2} style={heading.title}>
          {t('ptx_title')}
        </Text>
        <StatementTools key={party.id} partyId={party.id} />
      </View>
      <SearchField value={list.search} onChangeText={list.setSearch} placeholder={t('ptx_search')} />
      <Filters list={list} />
    </ListHead>
  );
  return (
    <>
      <List
        total={list.error ? 0 : list.total}
        rowAt={list.rowAt}
        renderRow={renderRow}
        // The key does not depend on the search: otherwise the list would jump to its top at each key typed, and move
        // the search box out of sight.
        listKey={party.id}
        onVisible={list.onVisible}
        header={header}
        empty={<TxnEmpty list={list} />}
        footer={<PartyParticulars party={party} actions={actions} />}
      />
      {sheets}
    </>
  );
}
