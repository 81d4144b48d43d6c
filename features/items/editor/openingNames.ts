import { batchFields, type LineBatch } from '@/data/stock/batches';
import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import { Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { batchDetails } from '@/domain/stock/batchSerial';
import { fold } from '@/domain/stock/fold';
import { type NamedGoods, openingChange } from '@/domain/stock/openingChange';
import { amountFieldText, readAmount } from '../../shared/values/parseAmount';
import { numberedUnits } from '../../stock/tracking/missingSerials';
import { type ItemForm, numberedQty, serialFactorOf, withOpeningBeside } from './itemForm';

const ofBatch = (batch: LineBatch, qty: string): NamedGoods => ({
  id: JSON.stringify(batchDetails({ itemId: '', ...batchFields(batch) })),
  qty: readAmount(qty) ?? zero,
});
const ofSerial = (serialNo: string, count = 1): NamedGoods => ({ id: fold(serialNo), qty: toDecimal(`${count}`) });

const namesIn = ({ tracking, openingBatches, openingSerials }: ItemForm): NamedGoods[] =>
  tracking === 'serial'
    ? openingSerials.map((serialNo) => ofSerial(serialNo))
    : openingBatches.map(({ batch, qty }) => ofBatch(batch, qty));

/** How much there is of an item, counted as its batches or serial numbers are. `others` is what all but its opening stock moved. */
export function countThere(form: ItemForm, others: Decimal): Decimal {
  const stock = others.plus(readAmount(form.openingQty) ?? zero);
  return form.tracking === 'serial' ? numberedUnits(stock, serialFactorOf(form)) : stock;
}

/**
 * The form with other batches or serial numbers of its opening stock, and the quantity that they make of it. `known` are those of
 * the item without its opening stock.
 */
export function withOpeningNames(
  form: ItemForm,
  names: Partial<ItemForm>,
  others: Decimal,
  known: readonly (BatchStock | SerialStock)[],
): ItemForm {
  const next = { ...form, ...names };
  const besides = known.map((each) =>
    'serialNo' in each ? ofSerial(each.serialNo, each.stock) : ofBatch(each, each.stock),
  );
  const change = openingChange({ stock: countThere(form, others), besides }, namesIn(form), namesIn(next));
  if (change.isZero()) return withOpeningBeside(next);
  const { length } = form.openingSerials;
  const grown =
    form.tracking === 'serial'
      ? numberedQty(form, length + change.toNumber()).minus(numberedQty(form, length))
      : change;
  const qty = Decimal.max((readAmount(form.openingQty) ?? zero).plus(grown), zero);
  return withOpeningBeside({ ...next, openingQty: amountFieldText(qty) });
}
