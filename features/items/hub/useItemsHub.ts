import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { paths } from '@/core/navigation/paths';
import type { ItemListRow } from '@/data/items/item';
import { ItemRepository } from '@/data/items/itemRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import type { Row } from '@/data/store/database';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { itemEditorTabs, useTabOpener } from '../../shared/editorTabs/appEditorTabs';
import { useRowSelection } from '../../shared/lists/useRowSelection';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import type { ItemEditorTarget } from '../editor/useItemForm';
import { itemEditorPath } from '../itemEditorPath';
import { canCreateKind, type ItemKind, newItemKind } from '../sellKind';
import { withoutStock } from '../stockStatus';
import { useQtyFormat } from '../useQtyFormat';
import {
  effectiveItemsFilter,
  type ItemsFilter,
  type ItemsTab,
  isFilterActive,
  isItemListTab,
  itemsTabs,
  kindForTab,
  sortOptions,
  stockFilterOptions,
} from './itemsFilter';
import { itemsHubCommands, itemsHubShortcuts, itemsHubStore, useItemsHubState } from './itemsHubStore';
import { useItemsGodown } from './useItemsGodown';

const { openEditor, closeEditor } = itemsHubCommands;
const setFilter = (change: Partial<ItemsFilter>) =>
  itemsHubStore.setState(({ filter }) => ({ filter: { ...filter, ...change } }));
const clearFilters = () => setFilter({ search: '', categoryId: null, stock: 'all' });

const openTab = (limit: number, _: unknown, target: ItemEditorTarget) => itemEditorTabs.open({ ...target }, limit);

function mapWithoutStock(rows: readonly Row[]) {
  const window = ItemRepository.mapWindow(rows);
  return { ...window, rows: window.rows.map(withoutStock) };
}

export type ListedItem = ItemListRow;
export type ItemsHub = ReturnType<typeof useItemsHub>;

/** The items tab: its lists, filter and selection, and the functions that open the editor. */
export function useItemsHub({ navigate }: { readonly navigate: (path: string) => void }) {
  const { companyId } = useCompanyData();
  const { can } = usePermissions();
  const { sellKind, stock: keepsStock } = useSaleSettings();
  const godown = useItemsGodown();
  const openInTab = useTabOpener(openTab);
  const state = useItemsHubState();
  const { tab: chosenTab, filter: storedFilter, editor } = state;
  // Shops that sell only services start on the services tab, since they usually have no products.
  const tab = chosenTab ?? (sellKind === 'service' ? 'services' : 'products');
  const { data: categories, isLoading: categoriesLoading } = useRepoQuery(
    MasterRepository.categoriesQuery(companyId),
    MasterRepository.mapCategories,
  );

  const isListTab = isItemListTab(tab);
  const kind = kindForTab(tab);
  // A deleted category no longer filters the list, since its button is gone.
  const categoryExists = categoriesLoading || categories.some(({ id }) => id === storedFilter.categoryId);
  const filter = effectiveItemsFilter(
    tab,
    categoryExists ? storedFilter : { ...storedFilter, categoryId: null },
    keepsStock,
  );
  const { search, categoryId, sort, stock } = filter;
  const scope = { companyId, branchId: godown.branchId, includeInactive: true };
  const listed = { ...scope, kind, search, categoryId, sort, stockFilter: stock === 'all' ? null : stock };
  const list = useWindowedList({
    listKey: [companyId, tab, search, categoryId, sort, stock, godown.branchId].join('|'),
    windowQuery: (limit, offset) => ItemRepository.itemsQuery({ ...listed, limit, offset }),
    mapWindow: keepsStock ? ItemRepository.mapWindow : mapWithoutStock,
    countQuery: isListTab ? ItemRepository.itemsCountQuery(listed) : null,
  });
  const filterActive = isFilterActive(filter);
  const selection = useRowSelection(state, itemsHubStore.setState, {
    ...list,
    // While another tab loads, `list.rows` still holds the rows of the previous tab. None of them may be selected.
    selectsFirst: isListTab && !list.isLoading && list.rows[0]?.kind === kind,
    filterActive,
    clearFilters,
  });
  const { layout, presentation, selectedId, select } = selection;
  const unlistedSelection = useRecordQuery(
    selectedId && !selection.selected ? ItemRepository.itemsQuery({ ...scope, id: selectedId, limit: 1 }) : null,
    ItemRepository.mapItems,
  );

  const canManage = can(Perm.itemsWrite);
  const editorPresentation = openInTab ? 'tabs' : layout === 'compact' ? 'page' : 'overlay';
  function edit(target: ItemEditorTarget) {
    if (!canManage) return;
    if (openInTab) openInTab(target);
    else if (editorPresentation === 'page') navigate(itemEditorPath(target));
    else openEditor(target);
  }

  return {
    ...list,
    tabs: itemsTabs,
    tab,
    setTab: (next: ItemsTab) => itemsHubStore.setState({ tab: next, selectedId: null, cleared: false }),
    isListTab,
    kind,
    fmtQty: useQtyFormat(),
    canManage,
    canAdjust: can(Perm.stockAdjust) && keepsStock,
    canCreate: canManage && isListTab && canCreateKind(sellKind, kind),
    filter,
    setSearch: (text: string) => setFilter({ search: text }),
    setCategory: (id: string | null) => setFilter({ categoryId: id }),
    setStockFilter: (id: ItemsFilter['stock']) => setFilter({ stock: id }),
    setSort: (id: ItemsFilter['sort']) => setFilter({ sort: id }),
    clearFilters,
    filterActive,
    stockFilters: stockFilterOptions(tab, keepsStock),
    sortOptions: sortOptions(tab, keepsStock),
    categories,
    godown,
    ...selection,
    selected: selection.selected ?? unlistedSelection.data[0] ?? null,
    open(id: string) {
      select(id);
      if (presentation === 'page') navigate(paths.itemEdit(id));
    },
    editor,
    openNew: (asked: ItemKind = kind) => edit({ id: null, kind: newItemKind(sellKind, asked) }),
    openEdit(id = selectedId) {
      if (id) edit({ id });
    },
    closeEditor,
    onSaved: select,
    editorPresentation,
    shortcutIds: itemsHubShortcuts,
  };
}
