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
  /** The opening stock that is stored by now, where another device may have stated it since `previous` was read. */
  readonly stored?: ItemForm | null;
}

/** What bills, transfers and adjustments have made of an item's opening stock. */
export const movedSince = ({ stock, openingQty }: ItemListRow): Decimal => stock.minus(openingQty ?? zero);

/** What a unit of the opening stock cost when the form does not say. */
export function usualCost(form: ItemForm, shop: GstScheme): Decimal | null {
  const price = readAmount(form.purchasePrice);
  const tax = { gstRate: readAmount(form.gstRate), cessRate: readAmount(form.cessRate) };
  return price && bookedPrice(price, { ...tax, inclusive: form.purchaseInclusive }, shop);
}

/** What is said beside the prices that make the profit. `soldFirst`: no purchase has said yet what the goods cost. */
export function costHints(
  form: ItemForm,
  shop: GstScheme,
  soldFirst: boolean,
): Partial<Record<'purchasePrice' | 'openingPrice', PlainMessageId>> {
  const { kind, openingQty, openingPrice, purchasePrice, salePrice } = form;
  if (kind !== 'goods') return {};
  // Who has typed there what he paid with GST would type the same here.
  if (usualCost(form, shop)?.eq(amountOrZero(purchasePrice)) === false)
    return { openingPrice: 'items_openingWithoutGst' };
  if (openingPrice.trim() || purchasePrice.trim()) return {};
  if (amountOrZero(openingQty).gt(0)) return { openingPrice: 'items_withoutCost' };
  return soldFirst && amountOrZero(salePrice).gt(0) ? { purchasePrice: 'items_withoutCost' } : {};
}

function statedIn(form: ItemForm, shop: GstScheme) {
  const { tracking, openingBatches, openingSerials } = form;
  return {
    goods: {
      qty: amountOrZero(form.openingQty),
      ...(tracking === 'batch' &&
        openingBatches.length > 0 && {
          batches: openingBatches.map(({ batch, qty }) => ({ batch, qty: amountOrZero(qty) })),
        }),
      ...(tracking === 'serial' && openingSerials.length > 0 && { serialNos: openingSerials }),
    },
    costPerUnit: readAmount(form.openingPrice) ?? usualCost(form, shop) ?? zero,
    day: form.openingAsOf.trim(),
  };
}

const same = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** Where nothing was there on the first day, batches and serial numbers may still name what came in later. */
const isNone = ({ goods }: ReturnType<typeof statedIn>) => goods.qty.isZero() && !goods.batches && !goods.serialNos;

/**
 * The opening stock that a save has to write, or null when its user left it alone. `previous` is the form as it was
 * filled, null for a new item. A quantity of 0 takes the former opening stock away: without a date, under the one that it
 * had, or under `today` when it came without one.
 */
export function openingStockToRecord(
  form: ItemForm,
  previous: ItemForm | null,
  { today = '', shop = noGst, stored = previous }: OpeningOptions = {},
): OpeningStockRecord | null {
  if (!keepsStock(form)) return null;
  const typed = statedIn(form, shop);
  const former = previous && statedIn(previous, shop);
  if (isNone(typed) && (!former || isNone(former))) return null;
  const keptAgain = !previous?.trackStock;
  if (!keptAgain && same(typed, former)) return null;

  // What the user left alone stays as it is by now: a date that is put right must not bring back an old quantity.
  const now = keptAgain || !stored ? typed : statedIn(stored, shop);
  const goods = same(typed.goods, former?.goods) ? now.goods : typed.goods;
  const costPerUnit = same(typed.costPerUnit, former?.costPerUnit) ? now.costPerUnit : typed.costPerUnit;
  const day = (typed.day === former?.day && now.day) || typed.day;
  const asOf = day || (goods.qty.isZero() && (former?.day || today));
  return asOf ? { ...goods, costPerUnit, asOf: new Date(`${asOf}T00:00:00Z`) } : null;
}

const isLockedStock = (form: ItemForm, lockBefore: string): boolean =>
  [amountOrZero(form.openingQty), namedOpening(form)].some((qty) => !qty.isZero()) &&
  form.openingAsOf.trim() < lockBefore;

const isTyped = (form: ItemForm, filled: ItemForm) => !same(withOpeningOf(filled, form), filled);

/** Whether its user has changed an opening stock that lies before the given day, or would. */
export const changesLockedStock = (form: ItemForm, filled: ItemForm, lockBefore: string): boolean =>
  keepsStock(form) && isTyped(form, filled) && [filled, form].some((one) => isLockedStock(one, lockBefore));

/**
 * Whether an opening stock lies in closed books and its user left it alone. Entered without a price it would cost what is
 * typed as the purchase price years later, and that of goods which are counted again would be stated anew.
 */
export const restsInClosedBooks = (form: ItemForm, filled: ItemForm, lockBefore: string): boolean =>
  isLockedStock(filled, lockBefore) && !isTyped(form, filled);

/** The form with the opening stock of another: what is stored when all but the opening stock was written. */
export function withOpeningOf(form: ItemForm, other: ItemForm): ItemForm {
  const { openingQty, openingPrice, openingAsOf, openingBatches, openingSerials, openingBeside } = other;
  return { ...form, openingQty, openingPrice, openingAsOf, openingBatches, openingSerials, openingBeside };
}
