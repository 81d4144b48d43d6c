import { useCallback, useLayoutEffect, useRef } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useLayoutClass } from '@/core/theme/accessors';
import type { ItemsHub, ListedItem } from '@/features/items/hub/useItemsHub';
import { useSaleSettings } from '@/features/shared/documents/saleSettings';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { ReadFailed } from '@/ui/page/PageStates';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { NothingMatches } from '../../shared/lists/NothingMatches';
import { ItemRow } from './ItemRow';

interface ItemsListProps {
  readonly hub: ItemsHub;
  readonly sortLabel: string;
  readonly newLabel: string;
  readonly onSort: () => void;
  readonly onGodown: () => void;
  readonly onOpen: (id: string) => void;
  readonly onLongPress?: (item: ListedItem) => void;
}

const listStyles = themed(({ space }) => ({
  header: { gap: space[3], paddingBottom: space[2] },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  rest: { flex: 1 },
  // Negative margins, so that the button keeps its full touch size without making its line higher.
  godowns: { marginVertical: -space[3], paddingHorizontal: space[1] },
}));

function Filters({ hub, onGodown }: ItemsListProps) {
  const t = useT();
  const { filter, godown, stockFilters, categories } = hub;
  if (stockFilters.length + categories.length === 0) return null;
  return (
    <ChipRow>
      {godown.enabled && hub.tab === 'products' && (
        <Chip
          opens
          on={godown.branchId !== null}
          icon="warehouse"
          label={t('items_godownIs', { name: godown.name ?? t('items_allGodowns') })}
          onPress={onGodown}
        />
      )}
      {stockFilters.map(({ id, label, icon }) => (
        <Chip key={id} on={id === filter.stock} label={t(label)} icon={icon} onPress={() => hub.setStockFilter(id)} />
      ))}
      {categories.map(({ id, name }) => (
        <Chip
          key={id}
          on={id === filter.categoryId}
          label={name}
          icon="tags"
          onPress={() => hub.setCategory(id === filter.categoryId ? null : id)}
        />
      ))}
    </ChipRow>
  );
}

function Header(props: ItemsListProps) {
  const { hub, sortLabel, onSort } = props;
  const styles = useStyles(listStyles);
  const t = useT();
  const navigate = useNavigate();
  const narrow = useLayoutClass() === 'compact';
  const { godowns } = useSaleSettings();
  return (
    <View style={styles.header}>
      <View style={styles.line}>
        <View style={styles.rest}>
          <SearchField
            value={hub.filter.search}
            onChangeText={hub.setSearch}
            placeholder={t(hub.kind === 'goods' ? 'searchItems' : 'items_searchServices')}
          />
        </View>
        <Button
          variant="secondary"
          icon="filter"
          accessibilityLabel={`${t('items_sort')}: ${sortLabel}`}
          onPress={onSort}
        />
      </View>
      <Filters {...props} />
      <View style={styles.line}>
        <Text variant="caption" style={styles.rest}>
          {hub.isLoading || hub.error ? ' ' : t('items_showing', { count: hub.total })}
        </Text>
        {/* On a phone, the chip for the godowns comes after the tabs, outside the screen. */}
        {godowns && narrow && (
          <Button
            variant="ghost"
            icon="warehouse"
            label={t('godown_manage')}
            style={styles.godowns}
            onPress={() => navigate(paths.godowns)}
          />
        )}
        <Text variant="caption">{sortLabel}</Text>
      </View>
    </View>
  );
}

function Empty({ hub, newLabel }: ItemsListProps) {
  const t = useT();
  if (hub.error) return <ReadFailed error={hub.error} retry={hub.retry} />;
  if (!hub.isEmpty) return null;
  if (hub.filterActive) return <NothingMatches onClear={hub.clearFilters} />;
  const add = hub.canCreate ? ({ label: newLabel, icon: 'plus', onPress: () => hub.openNew() } as const) : undefined;
  return hub.kind === 'goods' ? (
    <EmptyState
      icon="package"
      title={t('noItemsYet')}
      body={t(hub.canManage ? 'noItemsYetMessage' : 'addsNone')}
      action={add}
    />
  ) : (
    <EmptyState
      icon="wrench"
      title={t('items_noServices')}
      body={t(hub.canManage ? 'items_noServicesBody' : 'addsNone')}
      action={add}
    />
  );
}

/** The list of products or services, with its search and filters. */
export function ItemsList(props: ItemsListProps) {
  const { hub } = props;
  const { fmtQty } = hub;
  // The callbacks stay the same, so that typing into the search does not render all rows again.
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const open = useCallback((id: string) => latest.current.onOpen(id), []);
  const menu = useCallback((item: ListedItem) => latest.current.onLongPress?.(item), []);
  const onLongPress = props.onLongPress && menu;
  const renderRow = useCallback(
    (row: ListedItem, { first, last }: RowPlace) => (
      <ItemRow row={row} fmtQty={fmtQty} first={first} last={last} onPress={open} onLongPress={onLongPress} />
    ),
    [fmtQty, open, onLongPress],
  );
  return (
    <List
      listKey={hub.listKey}
      total={hub.error ? 0 : hub.total}
      rowAt={hub.rowAt}
      renderRow={renderRow}
      onVisible={hub.setVisibleRange}
      header={<Header {...props} />}
      empty={<Empty {...props} />}
      bottom={FAB_ROOM}
    />
  );
}
