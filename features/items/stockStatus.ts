import type { ItemListRow } from '@/data/items/item';
import type { StatusView } from '../shared/documents/saleStatus';

type StockStatus = 'untracked' | 'out' | 'low' | 'ok';

export function stockStatus(item: Pick<ItemListRow, 'kind' | 'trackStock' | 'stock' | 'minStock'>): StockStatus {
  if (item.kind === 'service' || !item.trackStock) return 'untracked';
  if (item.stock.lte(0)) return 'out';
  return item.minStock?.gte(item.stock) ? 'low' : 'ok';
}

/** Marks an item as not tracked, for shops without stock tracking. It could otherwise show as out of stock. */
export const withoutStock = <Kept extends Pick<ItemListRow, 'trackStock'>>(item: Kept): Kept => ({
  ...item,
  trackStock: false,
});

const badges = {
  untracked: null,
  ok: { status: 'ok', tone: 'success', label: 'items_inStock', icon: 'check' },
  low: { status: 'low', tone: 'warning', label: 'lowStock', icon: 'alert' },
  out: { status: 'out', tone: 'danger', label: 'items_outOfStock', icon: 'x' },
} as const satisfies Record<StockStatus, StatusView | null>;

export const stockStatusBadge = (status: StockStatus): StatusView<StockStatus> | null => badges[status];
