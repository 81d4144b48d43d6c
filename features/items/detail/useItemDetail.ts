import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { ItemRepository } from '@/data/items/itemRepository';
import { branchStockQuery, mapBranchStock } from '@/data/stock/godownStock';
import { ItemCost } from '@/data/stock/itemCost';
import { StockRepository } from '@/data/stock/stockRepository';
import { Perm } from '@/domain/company/permissions';
import { type Decimal, zero } from '@/domain/money/decimal';
import { useFilledCustomFields } from '../../shared/customFields/useCustomFields';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useItemsGodown } from '../hub/useItemsGodown';
import { stockStatus } from '../stockStatus';
import { useQtyFormat } from '../useQtyFormat';
import { customFieldDisplay } from './customFieldDisplay';
import { fifoStockValue, godownsInUse, reservedIn, valuationDay } from './itemStock';
import { marginOfItem } from './margin';

export type ItemDetail = ReturnType<typeof useItemDetail>;

/** The data of an item's page. Stock is that of the godown chosen on the items tab. */
export function useItemDetail(id: string | null) {
  const t = useT();
  const { companyId } = useCompanyData();
  const { can } = usePermissions();
  const shop = useSaleSettings();
  const { godowns } = shop;
  const godown = useItemsGodown();
  const { branchId } = godown;
  const fmtQty = useQtyFormat();
  const showCost = can(Perm.costView);

  // Without an id the query would give the company's first item.
  const row = useRecordQuery(
    id ? ItemRepository.itemsQuery({ companyId, id, branchId, includeInactive: true, limit: 1 }) : null,
    ItemRepository.mapItems,
  );
  const item = row.data[0] ?? null;
  const status = item && shop.stock ? stockStatus(item) : 'untracked';
  const tracksStock = status !== 'untracked';
  const itemId = tracksStock ? id : null;
  const custom = useFilledCustomFields('item', id);
  const perGodown = useRecordQuery(itemId && godowns ? branchStockQuery(companyId, itemId) : null, mapBranchStock);
  const reservedStock = useRecordQuery(
    itemId ? StockRepository.reservedQuery({ companyId, itemId }) : null,
    StockRepository.mapReserved,
  );
  const valuedId = showCost ? itemId : null;
  const cost = useRecordQuery(valuedId ? ItemCost.query(companyId, valuedId) : null, ItemCost.map);

  const today = valuationDay(new Date());
  const costData = cost.isLoading || cost.error ? null : cost.data;
  const stockValue = useMemo(
    () => (valuedId && costData ? fifoStockValue(costData, valuedId, today, branchId) : null),
    [valuedId, costData, today, branchId],
  );
  const { total, lines: reservedLines } = reservedIn(reservedStock.data.lines, branchId);
  const { error, retry } = allReads(row, custom, perGodown, reservedStock, cost);

  return {
    item,
    isLoading: row.isLoading,
    error,
    retry,
    fmtQty,
    withUnit: (qty: Decimal) => `${fmtQty(qty, item?.unitDecimals)} ${item?.unitCode ?? ''}`.trim(),
    status,
    isService: item?.kind === 'service',
    /** Whether the shop tracks stock at all. */
    keepsStock: shop.stock,
    tracksStock,
    showCost,
    canEdit: can(Perm.itemsWrite),
    canAdjust: can(Perm.stockAdjust),
    margin: showCost && item ? marginOfItem(item, shop) : null,
    /** Null until it is loaded, for items without stock tracking, and for users who may not see costs. */
    stockValue,
    godown,
    customFields: customFieldDisplay(custom.defs, custom.values, t),
    branchStock: godownsInUse(perGodown.data, reservedStock.data.lines),
    branchCount: godowns ? godown.options.length : 1,
    reserved: total.isZero() ? null : { qty: total, available: (item?.stock ?? zero).minus(total) },
    reservedLines,
  };
}
