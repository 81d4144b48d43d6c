/*
 * Shows what the shop spent as one list that switches between categories and items, and opens a
 * sheet for the entry that is tapped. A single useExpenses call in ExpensesScreen supplies the
 * data, the search texts and the selection, and its result is passed down, so the list and the
 * sheets work on the same state. A tap in the list calls select or selectItem, and the screen
 * mounts a sheet while selected or selectedItem is set. Only the item that is open in the item
 * editor is kept in local state here.
 */
import { type ReactNode, useCallback, useMemo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type Expenses, useExpenses } from '@/features/cashbank/expenses/useExpenses';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { FAB_ROOM } from '@/ui/controls/Fab';
import { Segmented } from '@/ui/controls/Segmented';
import { SearchField } from '@/ui/fields/SearchField';
import { EmptyState } from '@/ui/lists/EmptyState';
import { List, type RowPlace } from '@/ui/lists/List';
import { ListRow } from '@/ui/lists/ListRow';
import { useRowEdge } from '@/ui/lists/useRowEdge';
import { Page } from '@/ui/page/Page';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Sheet } from '@/ui/sheets/Sheet';
import { AmountText } from '@/ui/text/AmountText';
import { Icon } from '@/ui/theme/Icon';
import { ListHead } from '../../shared/lists/ListHead';
import { CategoryBillsSheet, ExpenseFirmChip } from './CategoryBillsSheet';
import { ExpenseItemSheet } from './ExpenseItemSheet';
import { ExpenseRows } from './ExpenseRows';

/** A category or an item, with the total that was spent on it. */
interface Spending {
  readonly key: string;
  readonly name: string;
  readonly amount: string;
  readonly system?: boolean;
}

/**
 * The zero test compares text, so an amount is muted only when it is written exactly as 0.00. The
 * lock icon depends on system, which only category rows can carry, because item rows are built
 * without it.
 */
function SpendingRow({ row, place, onPress }: { row: Spending; place: RowPlace; onPress: (key: string) => void }) {
  const right = (
    <>
      {row.system && <Icon name="lock" size={16} />}
      <AmountText value={row.amount} tone={row.amount === '0.00' ? 'muted' : 'plain'} />
    </>
  );
  return (
    <View style={useRowEdge(place.first, place.last)}>
      <ListRow title={row.name} titleLines={2} right={right} onPress={() => onPress(row.key)} />
    </View>
  );
}

function SpendingList({ x }: { readonly x: Expenses }) {
  const t = useT();
  const { categories, items } = x;
  const onItems = x.tab === 'items';
  // Each tab has its own search text, setter, loading flag and tap handler. The items tab maps the
  // item fields of x to the common names. The category tab spreads x, whose search, setSearch and
  // isLoading already have those names, and only adds select as choose.
  const { search, setSearch, choose, isLoading } = onItems
    ? { search: x.itemSearch, setSearch: x.setItemSearch, choose: x.selectItem, isLoading: x.itemsLoading }
    : { ...x, choose: x.select };
  // Brings both sources to one row shape. The key is what a tap hands to choose: the id of an
  // item, or the code of a category. An item's amount is unwrapped from its value, while a
  // category's amount is used as it is.
  const rows = useMemo<Spending[]>(
    () =>
      onItems
        ? items.map(({ id, name, amount }) => ({ key: id, name, amount: amount.value }))
        : categories.map((category) => ({ ...category, key: category.code })),
    [onItems, items, categories],
  );
  const rowAt = useCallback((index: number) => rows[index] ?? null, [rows]);
  const renderRow = useCallback(
    (row: Spending, place: RowPlace) => <SpendingRow row={row} place={place} onPress={choose} />,
    [choose],
  );

  // The order of the checks matters. Error and loading come before the search text, so that a
  // failed or unfinished read is not reported as a search without matches. A search of only spaces
  // is trimmed to nothing and gets the message for an empty list.
  function empty() {
    if (x.error) return <ReadFailed error={x.error} retry={x.retry} />;
    if (isLoading) return <Loading />;
    const q = search.trim();
    if (q) return <EmptyState icon="search" title={t('exp_noMatch', { q })} />;
    return <EmptyState icon="banknote" title={t(onItems ? 'exp_noItems' : 'exp_noTransactions')} />;
  }
  const header = (
    <ListHead>
      <Segmented
        label={t('purchase_tabExpenses')}
        value={x.tab}
        options={[
          { id: 'category', label: t('exp_tabCategory') },
          { id: 'items', label: t('exp_tabItems') },
        ]}
        onChange={x.setTab}
      />
      <SearchField
        value={search}
        onChangeText={setSearch}
        placeholder={t(onItems ? 'exp_searchItems' : 'exp_search')}
      />
    </ListHead>
  );
  // The total is 0 while loading or after an error even if rows still holds entries, so that the
  // content from empty() stands in for them.
  return (
    <List
      listKey={x.tab}
      total={isLoading || x.error ? 0 : rows.length}
      rowAt={rowAt}
      renderRow={renderRow}
      header={header}
      empty={empty()}
      bottom={FAB_ROOM}
    />
  );
}

/** The shop's expenses, by category or by item. */
export function ExpensesScreen({ top }: { readonly top: ReactNode }) {
  const t = useT();
  const x = useExpenses({ navigate: useNavigate(), choosesFirst: false });
  const { selected, selectedItem } = x;
  const [editedItem, setEditedItem] = useState<string | null>(null);
  // Clears the selection before the editor opens, so that the item's sheet does not stay mounted
  // over it.
  function edit(id: string) {
    x.selectItem(null);
    x.openEdit(id);
  }
  return (
    <Page header={top} fab={x.canManage && { label: t('exp_addExpense'), onPress: x.openNew }}>
      <SpendingList x={x} />
      {selected && <CategoryBillsSheet x={x} category={selected} />}
      {selectedItem && (
        <Sheet
          open
          snackbar
          title={selectedItem.name}
          footer={
            x.canManage && (
              <Button
                variant="secondary"
                icon="edit"
                label={t('sc_edit')}
                onPress={() => setEditedItem(selectedItem.id)}
              />
            )
          }
          onClose={() => x.selectItem(null)}
        >
          <ExpenseFirmChip x={x} />
          <ExpenseRows x={x} onPress={edit} />
        </Sheet>
      )}
      {/* Stays open even if the item gets a name that the search does not find, which closes the sheet above. */}
      <ExpenseItemSheet target={editedItem ? { id: editedItem } : null} onClose={() => setEditedItem(null)} />
    </Page>
  );
}
