import { batchFields, type LineBatch } from '@/data/stock/batches';
import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import { Decimal, quotient, sum, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { batchDetails } from '@/domain/stock/batchSerial';
import { fold } from '@/domain/stock/fold';
import { type NamedGoods, openingChange } from '@/domain/stock/openingChange';
import { amountFieldText, amountOrZero } from '../../shared/values/parseAmount';
import { numberedUnits } from '../../stock/tracking/missingSerials';
import { type ItemForm, namedOpening, serialFactorOf, withOpeningExcess, withRoomForNames } from './itemForm';

/**
 * The item's stock once the typed opening quantity is saved, in pieces and not in boxes. `otherMoves` is the stock
 * without the opening stock.
 */
export const piecesInStock = (form: ItemForm, otherMoves: Decimal): Decimal =>
  numberedUnits(otherMoves.plus(amountOrZero(form.openingQty)), serialFactorOf(form));

/**
 * Replaces the batches or serial numbers of the opening stock, and adapts the opening quantity to them. `known` are the
 * item's batches or serial numbers, with their stock apart from the opening stock.
 */
export function withOpeningNames(
  last: ItemForm,
  names: Partial<ItemForm>,
  otherMoves: Decimal,
  known: readonly (BatchStock | SerialStock)[],
): ItemForm {
  const form = withRoomForNames(last);
  const factor = serialFactorOf(form);
  // Counted in pieces, because rounded boxes do not add up: 5 + 5 bottles of a dozen are 0.8334 boxes, but 10 bottles
  // are 0.8333.
  const ofBatch = (batch: LineBatch, qty: string): NamedGoods => ({
    id: JSON.stringify(batchDetails({ itemId: '', ...batchFields(batch) })),
    qty: numberedUnits(amountOrZero(qty), factor),
  });
  const ofSerial = (serialNo: string, count = 1): NamedGoods => ({ id: fold(serialNo), qty: toDecimal(`${count}`) });
  const namesIn = ({ tracking, openingBatches, openingSerials }: ItemForm) =>
    tracking === 'serial'
      ? openingSerials.map((serialNo) => ofSerial(serialNo))
      : openingBatches.map(({ batch, qty }) => ofBatch(batch, qty));

  const next = { ...form, ...names };
  const [before, after] = [namesIn(form), namesIn(next)];
  const knownGoods = known.map((each) =>
    'serialNo' in each ? ofSerial(each.serialNo, each.stock) : ofBatch(each, each.stock),
  );
  const change = openingChange({ stock: piecesInStock(form, otherMoves), besides: knownGoods }, before, after);
  const total = (goods: readonly NamedGoods[]) => sum(goods.map(({ qty }) => qty));
  const opening = amountOrZero(form.openingQty);
  const isAllNamed = numberedUnits(opening, factor).plus(change).eq(total(after));
  const growth = Rounding.round(quotient(change, Decimal.max(factor ?? 1, 1)), Rounding.line);
  const qty = isAllNamed ? namedOpening(next) : Decimal.max(opening.plus(growth), zero);
  return withOpeningExcess({ ...next, openingQty: amountFieldText(qty) });
}
