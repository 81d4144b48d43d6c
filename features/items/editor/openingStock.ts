import type { OpeningStockInput } from '@/data/stock/stockRepository';
import { zero } from '@/domain/money/decimal';
import { readAmount } from '../../shared/values/parseAmount';
import { type ItemForm, keepsStock } from './itemForm';

export type OpeningStockRecord = Pick<OpeningStockInput, 'qty' | 'costPerUnit' | 'asOf' | 'batches' | 'serialNos'>;

const quantityOf = (text: string) => readAmount(text) ?? zero;

function statedIn(form: ItemForm) {
  const { tracking, openingBatches, openingSerials } = form;
  return {
    qty: quantityOf(form.openingQty),
    costPerUnit: readAmount(form.openingPrice) ?? readAmount(form.purchasePrice) ?? zero,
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
export function openingStockToRecord(form: ItemForm, previous: ItemForm | null, today = ''): OpeningStockRecord | null {
  if (!keepsStock(form)) return null;
  const stated = statedIn(form);
  const former = previous && statedIn(previous);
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
