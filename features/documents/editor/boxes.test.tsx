/*
 * Checks that stock, quantities and prices stay exact when the same item is traded by the box and
 * by the piece. A helper opens a counter with one item per box size and returns it with functions
 * that build lines, read stock in pieces and split a document in two. The first test books on one
 * counter in sequence, so each expected stock figure builds on the steps before it. The second
 * edits a saved bill whose factor differs from the one on its item.
 */
import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { addRow } from '@/data/testing/company';
import { UnitConversion } from '@/domain/items/unitConversion';
import { toDecimal } from '@/domain/money/decimal';
import type { EditorTarget } from './editorTarget';
import { openCounter } from './testing';

/**
 * Price of one piece. A box costs this times its size, so a box of 7 is 17.5 and must come back as
 * 2.50 when its line is turned into pieces.
 */
const price = 2.5;
/**
 * Most of these sizes are hard to divide by: 1/7 has no last digit, and 1/32 ends in a 5 that may be rounded up or
 * down.
 */
const sizes = [2, 3, 7, 12, 32, 144, 999];

const goods = { kind: 'goods', track_stock: 1, track_batch: 0, track_serial: 0, is_active: 1, gst_rate: '0' };

/** A shop with one item for each box size. Its stock is counted in pieces or in boxes. */
async function openBoxes(counted: 'pcs' | 'box') {
  const counter = await openCounter({ settings: { 'item.units': true, 'txn.orders': true } });
  // Gives how many of the unit make up one stock unit, so stock moved is quantity divided by
  // factor. For a box of 7 counted in pieces, BOX gives 1/7 and 3 boxes are 21 pieces; counted in
  // boxes, PCS gives 7.
  const inBase = (n: number, unit: 'PCS' | 'BOX') => {
    const size = toDecimal(`${n}`);
    if (unit.toLowerCase() === counted) return toDecimal('1');
    return unit === 'PCS' ? size : UnitConversion.inverse(size);
  };
  const second = counted === 'pcs' ? 'BOX' : 'PCS';
  for (const n of sizes) {
    await addRow(counter.db, 'items', {
      ...{ ...goods, id: `of ${n}`, name: `Box of ${n}`, unit_id: counted, secondary_unit_id: second.toLowerCase() },
      ...{ conversion_factor: inBase(n, second).toFixed(), sale_price: `${counted === 'pcs' ? price : price * n}` },
    });
  }
  const each = (qty: string, unitCode: 'PCS' | 'BOX') => ({
    lines: sizes.map((n) => ({
      ...line('soap', qty, { unitPrice: `${unitCode === 'BOX' ? price * n : price}`, gstRate: toDecimal('0') }),
      ...{ itemId: `of ${n}`, description: `Box of ${n}`, unitCode, unitFactor: inBase(n, unitCode) },
    })),
  });
  const stockInPieces = async () => {
    const stocks = [];
    for (const n of sizes) {
      const stock = toDecimal(await counter.stockOf(`of ${n}`));
      // A stock of 13 pieces in boxes of 7 is 13/7, which has no exact decimal, so the product is
      // rounded to a whole piece.
      stocks.push(counted === 'pcs' ? stock.toNumber() : stock.times(n).toDecimalPlaces(0).toNumber());
    }
    return stocks;
  };
  /** Saves a document with one piece of each line, and then a second one with everything that the form still offers. */
  async function inTwoParts(target: Partial<EditorTarget>) {
    const first = await counter.open(target);
    for (const { key } of first.now().state.lines) {
      await first.work((e) => e.dispatch({ type: 'setLineUnit', key, unitCode: 'PCS' }));
      // Set after the unit, so that 1 means one piece whatever the line held before.
      await first.work((e) => e.dispatch({ type: 'setQty', key, qty: '1' }));
    }
    if (!(await first.save()).ok) await first.work((e) => e.answerPartial(true));
    const rest = await counter.open(target);
    expect(await rest.save()).toMatchObject({ ok: true });
    return rest.now().state.lines.map(({ qty, unitCode, unitPrice }) => `${qty} ${unitCode} ${unitPrice}`);
  }
  return { ...counter, each, stockInPieces, inTwoParts };
}

test.each(['pcs', 'box'] as const)(
  'boxes and pieces stay equal through sales, returns and orders if the stock unit is %s',
  async (unit) => {
    const { book, each, stockInPieces, inTwoParts } = await openBoxes(unit);
    await book('in', 'purchase', each('3', 'BOX'));
    await book('piece', 'sale', each('1', 'PCS'));
    await book('bill', 'sale', each('1', 'BOX'));
    // In pieces: 3n bought, less 1 and less n sold. For 7 that is 21 - 1 - 7 = 13.
    expect(await stockInPieces()).toEqual(sizes.map((n) => 2 * n - 1));
    const returned = await inTwoParts({ docType: 'credit_note', returnOf: 'bill' });
    expect(returned).toEqual(sizes.map((n) => `${n - 1} PCS 2.50`));
    expect(await stockInPieces()).toEqual(sizes.map((n) => 3 * n - 1));
    await book('order', 'sale_order', each('2', 'BOX'));
    const rest = await inTwoParts({ docType: 'sale', from: { sources: ['order'] } });
    // Two boxes of 7 are 14 pieces; one is already billed, so 13 remain, which is no whole number
    // of boxes.
    expect(rest).toEqual(sizes.map((n) => `${2 * n - 1} PCS 2.50`));
    expect(await stockInPieces()).toEqual(sizes.map((n) => n - 1));
  },
);

test('a bill keeps the unit factor that its item had when it was saved', async () => {
  const { book, each, stockInPieces, open } = await openBoxes('pcs');
  // At a factor of 12, 12 boxes are one piece, unlike the 1/n stored on each item.
  const turnedRound = each('12', 'BOX').lines.map((line) => ({ ...line, unitFactor: toDecimal('12') }));
  await book('bill', 'sale', { lines: turnedRound });
  const bill = await open({ id: 'bill' });
  await bill.patch(0, { qty: '24' });
  expect(await bill.save()).toMatchObject({ ok: true });
  // Only the first line became 24 / 12 = 2 pieces. The item's own factor of 1/2 would have given
  // 48.
  expect(await stockInPieces()).toEqual(sizes.map((_, at) => (at === 0 ? -2 : -1)));
});
