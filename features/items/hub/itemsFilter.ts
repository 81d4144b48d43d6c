import type { PlainMessageId } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { ItemKind } from '../sellKind';

export const itemsTabs = [
  { id: 'products', label: 'items_tabProducts', icon: 'package' },
  { id: 'services', label: 'items_tabServices', icon: 'wrench' },
  { id: 'categories', label: 'items_tabCategories', icon: 'tags' },
  { id: 'units', label: 'items_tabUnits', icon: 'ruler' },
] as const;

export type ItemsTab = (typeof itemsTabs)[number]['id'];

export const isItemListTab = (tab: ItemsTab): boolean => tab === 'products' || tab === 'services';

export const kindForTab = (tab: ItemsTab): ItemKind => (tab === 'services' ? 'service' : 'goods');

const sorts = [
  { id: 'name', label: 'items_sortNameAsc' },
  { id: 'nameDesc', label: 'items_sortNameDesc' },
  { id: 'priceAsc', label: 'items_sortPriceAsc' },
  { id: 'priceDesc', label: 'items_sortPriceDesc' },
  { id: 'stockAsc', label: 'items_sortStockAsc' },
  { id: 'stockDesc', label: 'items_sortStockDesc' },
  { id: 'recent', label: 'items_sortRecent' },
] as const;

type SortOption = (typeof sorts)[number];

const serviceSorts = sorts.filter(({ id }) => id !== 'stockAsc' && id !== 'stockDesc');

export interface ItemsFilter {
  readonly search: string;
  readonly categoryId: string | null;
  readonly stock: 'all' | 'lowStock' | 'outOfStock' | 'inStock';
  readonly sort: SortOption['id'];
}

export const defaultItemsFilter: ItemsFilter = { search: '', categoryId: null, stock: 'all', sort: 'name' };

/** Sorting by stock is offered for products only, and only if the shop tracks stock. */
export const sortOptions = (tab: ItemsTab, keepsStock = true): readonly SortOption[] =>
  tab === 'services' || !keepsStock ? serviceSorts : sorts;

export const effectiveSort = (tab: ItemsTab, sort: ItemsFilter['sort'], keepsStock = true): ItemsFilter['sort'] =>
  sortOptions(tab, keepsStock).some(({ id }) => id === sort) ? sort : 'name';

interface StockFilterOption {
  readonly id: ItemsFilter['stock'];
  readonly label: PlainMessageId;
  readonly icon?: IconName;
}

const stockFilters: readonly StockFilterOption[] = [
  { id: 'all', label: 'items_filterAll' },
  { id: 'lowStock', label: 'lowStock', icon: 'alert' },
  { id: 'outOfStock', label: 'items_outOfStock', icon: 'x' },
  { id: 'inStock', label: 'items_inStock', icon: 'check' },
];

export const stockFilterOptions = (tab: ItemsTab, keepsStock = true): readonly StockFilterOption[] =>
  tab === 'products' && keepsStock ? stockFilters : [];

/**
 * The filter without the parts that the tab does not offer, e.g. the stock filter on the services tab. The stored
 * filter keeps these parts for the products tab.
 */
export const effectiveItemsFilter = (tab: ItemsTab, filter: ItemsFilter, keepsStock = true): ItemsFilter => ({
  ...filter,
  sort: effectiveSort(tab, filter.sort, keepsStock),
  stock: tab === 'products' && keepsStock ? filter.stock : 'all',
});

export const isFilterActive = ({ search, categoryId, stock }: ItemsFilter): boolean =>
  search.trim() !== '' || categoryId !== null || stock !== 'all';
