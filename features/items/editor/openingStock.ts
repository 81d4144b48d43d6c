import type { OpeningStockInput } from '@/data/stock/stockRepository';
import { type Decimal, zero } from '@/domain/money/decimal';
import { readAmount } from '../../shared/values/parseAmount';
import { bookedPrice, type GstScheme, noGst } from '../bookedPrice';
import { type ItemForm, keepsStock } from './itemForm';

export type OpeningStockRecord = Pick<OpeningStockInput, 'qty' | 'costPerUnit' | 'asOf' | 'batches' | 'serialNos'>;

const quantityOf = (text: string) => readAmount(text) ?? zero;

/** What a unit of the opening stock cost when the form does not say. */
export function usualCost(form: ItemForm, shop: GstScheme): Decimal | null {
  const price = readAmount(form.purchasePrice);
  const tax = { gstRate: readAmount(form.gstRate), cessRate: readAmount(form.cessRate) };
  return price && bookedPrice(price, { ...tax, inclusive: form.purchaseInclusive }, shop);
}

function statedIn(form: ItemForm, shop: GstScheme) {
  const { tracking, openingBatches, openingSerials } = form;
  return {
    qty: quantityOf(form.openingQty),
    costPerUnit: readAmount(form.openingPrice) ?? usualCost(form, shop) ?? zero,
    day: form.openingAsOf.trim(),
    ...(tracking === 'batch' &&
      openingBatches.length > 0 && {
        batches: openingBatches.map(({ batch, qty }) => ({ batch, qty: quantityOf(qty) })),
      }),
    ...(tracking === 'serial' && openingSerials.length > 0 && { serialNos: openingSerials }),
  };
}

/**
 * The opening stock that a save has to write, or null when what is stored holds. `previous` is the form as it is stored,
 * null for a new item. A quantity of 0 takes the former opening stock away: without a date, under the one that it had,
 * or under `today` when it came without one.
 */
export function openingStockToRecord(
  form: ItemForm,
  previous: ItemForm | null,
  { today = '', shop = noGst } = {},
): OpeningStockRecord | null {
  if (!keepsStock(form)) return null;
  const stated = statedIn(form, shop);
  const former = previous && statedIn(previous, shop);
  if (stated.qty.isZero() && (former?.qty.isZero() ?? true)) return null;
  if (previous?.trackStock && JSON.stringify(stated) === JSON.stringify(former)) return null;
  const { day, ...record } = stated;
  const asOf = day || (stated.qty.isZero() && (former?.day || today));
  return asOf ? { ...record, asOf: new Date(`${asOf}T00:00:00Z`) } : null;
}

/** The form with the opening stock of another: what is stored when all but the opening stock was written. */
export function withOpeningOf(form: ItemForm, other: ItemForm): ItemForm {
  const { openingQty, openingPrice, openingAsOf, openingBatches, openingSerials } = other;
  return { ...form, openingQty, openingPrice, openingAsOf, openingBatches, openingSerials };
}
