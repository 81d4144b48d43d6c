import type { PlainMessageId } from '@/core/messages/useT';
import type { ItemListRow } from '@/data/items/item';
import type { OpeningStockInput } from '@/data/stock/stockRepository';
import { type Decimal, zero } from '@/domain/money/decimal';
import { amountOrZero, readAmount } from '../../shared/values/parseAmount';
import { bookedPrice, type GstScheme, noGst } from '../bookedPrice';
import { type ItemForm, keepsStock, namedOpening } from './itemForm';

export type OpeningStockRecord = Pick<OpeningStockInput, 'qty' | 'costPerUnit' | 'asOf' | 'batches' | 'serialNos'>;

interface OpeningOptions {
  readonly today?: string;
  readonly shop?: GstScheme;
  /** The opening stock in the database now. Another device may have changed it since the form was opened. */
  readonly stored?: ItemForm | null;
}

/** The quantity by which e.g. bills have changed the stock, apart from the opening stock. */
export const movedSince = ({ stock, openingQty }: ItemListRow): Decimal => stock.minus(openingQty ?? zero);

/**
 * The cost per unit of the opening stock if the user enters none: the purchase price, without the GST that the shop can
 * claim.
 */
export function usualCost(form: ItemForm, shop: GstScheme): Decimal | null {
  const price = readAmount(form.purchasePrice);
  const tax = { gstRate: readAmount(form.gstRate), cessRate: readAmount(form.cessRate) };
  return price && bookedPrice(price, { ...tax, inclusive: form.purchaseInclusive }, shop);
}

/**
 * Hints under the cost fields, e.g. that the cost is missing. `soldFirst` is true if the item may be sold before it is
 * purchased, while its cost is still unknown.
 */
export function costHints(
  form: ItemForm,
  shop: GstScheme,
  soldFirst: boolean,
): Partial<Record<'purchasePrice' | 'openingPrice', PlainMessageId>> {
  const { kind, openingQty, openingPrice, purchasePrice, salePrice } = form;
  if (kind !== 'goods') return {};
  // The usual cost differs from the purchase price only if the user entered this price with GST that the shop can claim
  // back. The opening price must be entered without GST, so the form shows a hint.
  if (usualCost(form, shop)?.eq(amountOrZero(purchasePrice)) === false)
    return { openingPrice: 'items_openingWithoutGst' };
  if (openingPrice.trim() || purchasePrice.trim()) return {};
  if (amountOrZero(openingQty).gt(0)) return { openingPrice: 'items_withoutCost' };
  return soldFirst && amountOrZero(salePrice).gt(0) ? { purchasePrice: 'items_withoutCost' } : {};
}

/** `allNames` also includes the batches or serial numbers of a tracking that is not chosen. */
function openingIn(form: ItemForm, shop: GstScheme, allNames = true) {
  const { tracking, openingBatches, openingSerials } = form;
  const [withBatches, withSerials] = [allNames || tracking === 'batch', allNames || tracking === 'serial'];
  return {
    goods: {
      qty: amountOrZero(form.openingQty),
      ...(withBatches &&
        openingBatches.length > 0 && {
          batches: openingBatches.map(({ batch, qty }) => ({ batch, qty: amountOrZero(qty) })),
        }),
      ...(withSerials && openingSerials.length > 0 && { serialNos: openingSerials }),
    },
    costPerUnit: readAmount(form.openingPrice) ?? usualCost(form, shop) ?? zero,
    day: form.openingAsOf.trim(),
  };
}

const isEqual = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * Whether there is no opening stock to save. Even if the opening quantity is 0, the user may have entered batches or
 * serial numbers for goods that came in later.
 */
const isEmpty = ({ goods }: ReturnType<typeof openingIn>) => goods.qty.isZero() && !goods.batches && !goods.serialNos;

/**
 * The opening stock that a save has to write, or null if there is nothing to write. `previous` is the form as it was
 * opened or last saved.
 */
export function openingStockToRecord(
  form: ItemForm,
  previous: ItemForm | null,
  { today = '', shop = noGst, stored = previous }: OpeningOptions = {},
): OpeningStockRecord | null {
  if (!keepsStock(form)) return null;
  // While the quantity stays the same, batches and serial numbers are kept even if the item's tracking is switched off.
  // Otherwise, they would be gone when it is switched on again.
  const isSameQty = previous !== null && amountOrZero(previous.openingQty).eq(amountOrZero(form.openingQty));
  const typed = openingIn(form, shop, isSameQty);
  const opened = previous && openingIn(previous, shop);
  if (isEmpty(typed) && (!opened || isEmpty(opened))) return null;
  const isTrackedAgain = !previous?.trackStock;
  if (!isTrackedAgain && isEqual(typed, opened)) return null;

  // Values that the user did not change are taken from the database: correcting the date must not restore a quantity
  // that another device has changed since.
  const current = isTrackedAgain || !stored ? typed : openingIn(stored, shop);
  const goods = isEqual(typed.goods, opened?.goods) ? current.goods : typed.goods;
  const costPerUnit = isEqual(typed.costPerUnit, opened?.costPerUnit) ? current.costPerUnit : typed.costPerUnit;
  const day = (typed.day === opened?.day && current.day) || typed.day;
  // If the date is empty, only a quantity of 0 is written, with the previous date or else with `today`.
  const asOf = day || (goods.qty.isZero() && (opened?.day || today));
  return asOf ? { ...goods, costPerUnit, asOf: new Date(`${asOf}T00:00:00Z`) } : null;
}

const isLockedStock = (form: ItemForm, lockBefore: string): boolean =>
  [amountOrZero(form.openingQty), namedOpening(form)].some((qty) => !qty.isZero()) &&
  form.openingAsOf.trim() < lockBefore;

const isOpeningChanged = (form: ItemForm, filled: ItemForm) => !isEqual(withOpeningOf(filled, form), filled);

/** Whether the user changed an opening stock that is dated before `lockBefore`, or gave it such a date. */
export const changesLockedStock = (form: ItemForm, filled: ItemForm, lockBefore: string): boolean =>
  keepsStock(form) && isOpeningChanged(form, filled) && [filled, form].some((one) => isLockedStock(one, lockBefore));

/**
 * Whether the opening stock is in a locked period and unchanged. A save must not write it again: a new purchase price,
 * for example, could change its cost.
 */
export const isLockedAndUnchanged = (form: ItemForm, filled: ItemForm, lockBefore: string): boolean =>
  isLockedStock(filled, lockBefore) && !isOpeningChanged(form, filled);

/**
 * Returns `form` with the opening stock of `other`, e.g. after a save that could write everything but the opening
 * stock.
 */
export function withOpeningOf(form: ItemForm, other: ItemForm): ItemForm {
  const { openingQty, openingPrice, openingAsOf, openingBatches, openingSerials, openingExcess } = other;
  return { ...form, openingQty, openingPrice, openingAsOf, openingBatches, openingSerials, openingExcess };
}
