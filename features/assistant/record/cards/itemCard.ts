/*
 * Builds the card of one item. The item is read first, and only if it exists do the queries for
 * godown stock, custom fields and their values run side by side. Stock heads the card of an item
 * whose stock is kept; for the rest the sale price does, which may be null. Figures that do not
 * apply end up as null or false, and `foundCard` drops them.
 */
import { paths } from '@/core/navigation/paths';
import { ItemRepository } from '@/data/items/itemRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { branchStockQuery, mapBranchStock } from '@/data/stock/godownStock';
import type { Decimal } from '@/domain/money/decimal';
import { customFieldDisplay } from '../../../items/detail/customFieldDisplay';
import { qtyText } from '../../../reports/model/cellView';
import type { RecordAsk } from '../recordOpenSchema';
import { askedFigure, askLabels, moneyFigure } from './figures';
import { foundCard, type RecordLoadContext, type RecordLoadResult, recordGone } from './recordCard';

export async function loadItemCard(context: RecordLoadContext, id: string): Promise<RecordLoadResult> {
  const { get, companyId, costView, t } = context;
  const [item] = ItemRepository.mapItems(
    await get(ItemRepository.itemsQuery({ companyId, id, includeInactive: true, limit: 1 })),
  );
  if (!item) return recordGone(t);

  const isStocked = context.stock && item.kind !== 'service' && item.trackStock;
  const [godowns, fields, values] = await Promise.all([
    isStocked && context.godowns ? get(branchStockQuery(companyId, id)).then(mapBranchStock) : [],
    get(MasterRepository.customFieldsQuery({ companyId, entity: 'item' })).then(MasterRepository.mapCustomFields),
    get(MasterRepository.customValuesQuery(id)).then(MasterRepository.mapCustomValues),
  ]);

  const quantity = (qty: Decimal) => [qtyText(qty.toFixed()), item.unitCode].filter(Boolean).join(' ');
  // A price of zero counts as not set, so an MRP of 0 adds no figure to the card.
  const price = (ask: RecordAsk, amount: Decimal | null) =>
    amount && !amount.isZero() ? moneyFigure(ask, t(askLabels[ask]), amount) : null;
  const rack = isStocked ? item.location?.trim() : null;
  const keptAt = [
    ...customFieldDisplay(fields, values, t).map(({ label, value }) => `${label}: ${value}`),
    ...(rack ? [`${t('record_rack')}: ${rack}`] : []),
    ...godowns.filter(({ qty }) => !qty.isZero()).map(({ name, qty }) => `${name}: ${quantity(qty)}`),
  ];
  // The default godown stays in even at zero. With Main at 0 and Store at 3, both get a row. With
  // all stock in Main there is one entry, which is left out below because it would only repeat the
  // total.
  const perGodown = godowns
    .filter(({ isDefault, qty }) => isDefault || !qty.isZero())
    .map(({ branchId, name, qty }) => ({ id: `godown:${branchId}`, label: name, text: quantity(qty) }));
  const salePrice = price('sale_price', item.salePrice);
  const main = isStocked ? askedFigure('stock', quantity(item.stock), t) : salePrice;

  // The sale price is listed here only if stock is the main figure. Otherwise it already heads the
  // card and would appear twice.
  return foundCard({ title: item.name, subtitle: item.categoryName ?? '', main, link: paths.itemEdit(id) }, [
    keptAt.length > 0 && askedFigure('location', keptAt.join(', '), t),
    isStocked && salePrice,
    price('mrp', item.mrp),
    costView && price('purchase_price', item.purchasePrice),
    ...(perGodown.length > 1 ? perGodown : []),
  ]);
}
