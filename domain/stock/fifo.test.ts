import { describe, expect, test } from 'vitest';
import { toDecimal } from '../money/decimal';
import { seeded } from '../testing/seeded';
import { Fifo, type FifoEvent } from './fifo';

let seq = 0;

/** `id` is also the id of the document. `day` is a day of January 2025. */
function event(
  kind: string,
  id: string,
  day: number,
  qty: string,
  value = '0',
  more: Partial<FifoEvent> = {},
): FifoEvent {
  const date = `2025-01-${String(day).padStart(2, '0')}`;
  return { id, docId: id, kind, date, seq: seq++, itemId: 'i', qty: toDecimal(qty), value: toDecimal(value), ...more };
}

/** Gives the cost of each event, and the quantity and value of the stock at the end of `day`. */
function replay(events: FifoEvent[], { fallback = '0', day = 31 } = {}) {
  const date = `2025-01-${String(day).padStart(2, '0')}`;
  const { cost, at } = Fifo.run(events, new Map([['i', toDecimal(fallback)]]), [date]);
  const stock = at.get(date)?.get('i');
  return {
    cost: Object.fromEntries(Array.from(cost, ([id, value]) => [id, value.toFixed(2)])),
    stock: stock && `${stock.qty} worth ${stock.value}`,
  };
}

const fiveAndFive = () => [event('purchase', 'P1', 1, '5', '50'), event('purchase', 'P2', 2, '5', '60')];

describe('cost of stock', () => {
  test.each([
    [1, '10'],
    [4, '10'],
    [9, '12'],
  ])('the last unit cost on day %i is %s: free receipts and issues do not count', (day, cost) => {
    const free = [event('purchase', 'P0', 1, '1'), event('adjustment', 'A', 8, '45'), event('sale', 'S', 8, '3')];
    const bought = [event('purchase', 'P2', 5, '5', '60'), event('purchase', 'P1', 3, '5', '50')];
    const last = (events: FifoEvent[]) => Fifo.lastCost(events, `2025-01-0${day}`, toDecimal('8')).toFixed();
    expect([last([...free, ...bought]), last(free)]).toEqual([cost, '8']);
  });

  test('the oldest stock is used first, and returned goods keep their cost', () => {
    const sale = event('sale', 'S', 3, '7');
    expect(replay([...fiveAndFive(), sale])).toEqual({ cost: { S: '74.00' }, stock: '3 worth 36' });
    const back = event('credit_note', 'R', 4, '3', '0', { refDocId: 'S' });
    expect(replay([...fiveAndFive(), sale, back])).toEqual({ cost: { S: '74.00', R: '34.00' }, stock: '6 worth 70' });
  });

  test('opening stock comes before the sales of its day', () => {
    const events = [event('sale', 'S', 1, '4', '0', { time: '09:00:00' }), event('opening', 'O', 1, '10', '100')];
    expect(replay(events)).toEqual({ cost: { S: '40.00' }, stock: '6 worth 60' });
  });

  test('goods sold before they were received have the fallback cost until a receipt covers them', () => {
    const short = [event('purchase', 'P', 1, '3', '30'), event('sale', 'S', 2, '5')];
    expect(replay(short, { fallback: '8' })).toEqual({ cost: { S: '46.00' }, stock: '-2 worth -16' });
    const one = [...short, event('purchase', 'P2', 3, '1', '9')];
    expect(replay(one, { fallback: '8' })).toEqual({ cost: { S: '47.00' }, stock: '-1 worth -8' });
    const both = [...one, event('purchase', 'P3', 4, '9', '90')];
    expect(replay(both, { fallback: '8' })).toEqual({ cost: { S: '49.00' }, stock: '8 worth 80' });
  });

  test('a return without a sale has the last cost, or the fallback', () => {
    const events = [...fiveAndFive(), event('sale', 'S', 3, '6'), event('credit_note', 'R', 4, '2')];
    expect(replay(events)).toEqual({ cost: { S: '62.00', R: '24.00' }, stock: '6 worth 72' });
    expect(replay([event('credit_note', 'R', 4, '2')], { fallback: '8' }).stock).toBe('2 worth 16');
  });

  test('goods returned to a supplier are taken from their own purchase, even if older stock is left', () => {
    const events = [...fiveAndFive(), event('debit_note', 'D', 3, '6', '0', { refDocId: 'P2' })];
    expect(replay(events)).toEqual({ cost: { D: '70.00' }, stock: '4 worth 40' });
  });

  test('if a purchase has an item at two prices, returned goods have the cost of their own line', () => {
    const batches = [event('purchase', 'A', 1, '5', '50'), event('purchase', 'B', 1, '5', '45')];
    const bought = batches.map((batch, lineNo) => ({ ...batch, docId: 'P', lineNo }));
    const back = event('debit_note', 'D', 2, '5', '45', { refDocId: 'P' });
    expect(replay([...bought, back])).toEqual({ cost: { D: '45.00' }, stock: '5 worth 50' });
    expect(replay([...bought, { ...back, qty: toDecimal('6') }]).cost).toEqual({ D: '55.00' });
    // Free units lower the cost per unit below the billed price. The returned units are still found by their billed
    // price.
    const [dear, cheap] = [event('purchase', 'A', 1, '6', '50', { freeQty: toDecimal('1') }), bought[1]];
    const paid = event('debit_note', 'D', 2, '3', '30', { refDocId: 'P' });
    expect(replay([{ ...dear, docId: 'P' }, ...(cheap ? [cheap] : []), paid]).cost).toEqual({ D: '25.00' });
  });

  test('a return counts from its own day, at the cost of its sale', () => {
    const events = [
      ...['4000', '4400', '5000'].map((value, index) => event('purchase', `P${index}`, 1 + index, '100', value)),
      event('sale', 'S', 4, '100'),
      event('sale', 'T', 5, '80'),
      event('credit_note', 'R', 9, '50', '0', { refDocId: 'S' }),
    ];
    expect(replay(events, { day: 8 })).toEqual({
      cost: { S: '4000.00', T: '3520.00', R: '2000.00' },
      stock: '120 worth 5880',
    });
    expect(replay(events).stock).toBe('170 worth 7880');
  });

  test('if a bill has two lines of an item, the units sold last are returned first', () => {
    const lines = ['3', '4'].map((qty, lineNo) => event('sale', `L${lineNo}`, 3, qty, '0', { docId: 'S', lineNo }));
    const back = event('credit_note', 'R', 4, '3', '0', { refDocId: 'S' });
    expect(replay([...fiveAndFive(), ...lines, back]).cost).toEqual({ L0: '30.00', L1: '44.00', R: '34.00' });
  });

  test('returned goods reduce a shortage', () => {
    const sold = [event('purchase', 'P', 1, '1', '10'), event('sale', 'S', 2, '4'), event('sale', 'T', 3, '2')];
    const back = [...sold, event('credit_note', 'R', 4, '2', '0', { refDocId: 'S' })];
    expect(replay(back, { fallback: '8' })).toEqual({
      cost: { S: '34.00', T: '16.00', R: '16.00' },
      stock: '-3 worth -24',
    });
    const bought = [...back, event('purchase', 'P2', 5, '3', '27')];
    expect(replay(bought, { fallback: '8' })).toEqual({
      cost: { S: '35.00', T: '18.00', R: '16.00' },
      stock: '0 worth 0',
    });
    // Only one of the four returned units had ever been in stock. It now covers one of the two units that sale T lacks.
    const all = [...sold, event('credit_note', 'R', 4, '4', '0', { refDocId: 'S' })];
    expect(replay(all, { fallback: '8' })).toEqual({
      cost: { S: '34.00', T: '18.00', R: '34.00' },
      stock: '-1 worth -8',
    });
  });

  test('an adjustment adds stock at its own value, or removes the oldest', () => {
    const events = [event('adjustment', 'A', 1, '2', '-8'), ...fiveAndFive(), event('adjustment', 'B', 4, '-3')];
    expect(replay(events)).toEqual({ cost: { B: '18.00' }, stock: '9 worth 100' });
  });

  test('a cost that cannot be divided evenly keeps its total', () => {
    expect(replay([event('purchase', 'P', 1, '3', '10'), event('sale', 'S', 2, '3')]).cost).toEqual({ S: '10.00' });
  });

  test('events without an item or a quantity are ignored', () => {
    const nothing = [event('purchase', 'P', 1, '5', '50', { itemId: '' }), event('sale', 'S', 1, '0')];
    expect(replay(nothing)).toEqual({ cost: {}, stock: undefined });
    expect(replay([event('purchase', 'P', 5, '5', '50')], { day: 4 }).stock).toBeUndefined();
  });
});

test.each([1, 2, 3, 4, 5])('the stock is what was received less what was issued (seed %d)', (seed) => {
  const next = seeded(seed);
  const kinds = ['purchase', 'purchase', 'sale', 'sale', 'credit_note', 'debit_note', 'adjustment'];
  const events = Array.from({ length: 400 }, (_, index) => {
    const kind = kinds[next(kinds.length)] ?? '';
    const qty = 1 + next(9);
    const refDocId = next(3) ? `E${next(400)}` : '';
    const signed = kind === 'adjustment' && next(2) ? -qty : qty;
    return event(kind, `E${index}`, 1 + next(31), `${signed}`, `${qty * next(20)}`, { refDocId });
  });
  const days = Array.from({ length: 31 }, (_, day) => `2025-01-${String(day + 1).padStart(2, '0')}`);
  const { cost, at } = Fifo.run(events, new Map([['i', toDecimal('7')]]), days);

  let qty = toDecimal('0');
  let value = toDecimal('0');
  for (const { id, kind, qty: moved, value: received } of events) {
    const out = kind === 'sale' || kind === 'debit_note' || moved.lt(0);
    qty = out ? qty.minus(moved.abs()) : qty.plus(moved);
    value = out ? value.minus(cost.get(id) ?? 0) : value.plus(cost.get(id) ?? received);
  }
  const stock = at.get('2025-01-31')?.get('i');
  expect([stock?.qty.toString(), stock?.value.toString()]).toEqual([qty.toString(), value.toString()]);
  // Stock above 0 never has a negative value. A shortage has the fallback cost of 7 per unit, and a quantity of 0 has
  // no value.
  for (const day of at.values()) {
    const { qty = toDecimal('0'), value = toDecimal('0') } = day.get('i') ?? {};
    expect(qty.gt(0) ? value.gte(0) : value.eq(qty.times(7))).toBe(true);
  }
});

test('the value of a godown is in proportion to its quantity', () => {
  const stock = { qty: toDecimal('3'), value: toDecimal('10') };
  expect(Fifo.godownValue(stock, toDecimal('1')).toString()).toBe('3.33');
  expect(Fifo.godownValue({ ...stock, qty: toDecimal('0') }, toDecimal('1')).toString()).toBe('0');
  expect(Fifo.godownValue(null, toDecimal('1')).toString()).toBe('0');
});
