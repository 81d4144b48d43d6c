import { expect, test } from 'vitest';
import { toDecimal } from '../money/decimal';
import { type GoodsLine, goodsLeft, nothingLeft } from './goodsLeft';

/**
 * Reads a line such as "box*12 5+1": an item, its line units per base unit (twelve pieces per box), a quantity, and a
 * free quantity.
 */
function goods(id: string, text: string, sourceLineId: string | null = null): GoodsLine {
  const [item = '', qty = '', freeQty = '0'] = text.split(/[ +]/);
  const [name = '', unitFactor = '1'] = item.split('*');
  const itemId = name === name.toUpperCase() ? null : name;
  const [of, free, factor] = [toDecimal(qty), toDecimal(freeQty), toDecimal(unitFactor)];
  return { id, itemId, name, sourceLineId, qty: of, freeQty: free, unitFactor: factor, unitPrice: toDecimal('100') };
}

// Names in capitals are goods that were typed by hand, and have no item.
test.each<[string, string, readonly [string, string | null][], string, readonly number[]]>([
  [
    'a box returned in two parts',
    'box 1',
    [
      ['box*12 5', 'sold'],
      ['box*12 7', 'sold'],
    ],
    '0+0',
    [],
  ],
  [
    'one piece too many',
    'box 1',
    [
      ['box*12 12', 'sold'],
      ['box*12 1', 'sold'],
    ],
    '0+0',
    [1],
  ],
  [
    'the last kilos returned as a part of a bag, rounded up',
    'rice*0.04 3',
    [
      ['rice 54.273', 'sold'],
      ['rice*0.04 0.8291', 'sold'],
    ],
    '0+0',
    [],
  ],
  ['an older return is matched by its item', 'soap 10', [['soap 4', null]], '6+0', []],
  ['goods without an item are matched by name', 'REPAIR 1', [['REPAIR 1', 'of an earlier edit']], '0+0', []],
  ['an item that is not on the bill', 'soap 10', [['cup 1', null]], '10+0', [0]],
  ['an item returned on the line of another one', 'soap 10', [['cup 1', 'sold']], '10+0', [0]],
  ['goods typed by hand that are not on the bill are accepted', 'soap 10', [['DAMAGE 1', null]], '10+0', []],
  ['the customer can keep free goods', 'soap 10+2', [['soap 10', 'sold']], '0+2', []],
])('%s', (_, bill, returned, remaining, above) => {
  const back = returned.map(([text, source], at) => goods(`${at}`, text, source));
  const result = goodsLeft([goods('sold', bill)], back);
  const open = result.left.get('sold');
  expect([`${open?.qty}+${open?.freeQty}`, [...result.above]]).toEqual([remaining, above.map(String)]);
  expect(nothingLeft(result.left)).toBe(remaining.startsWith('0'));
});

test('if an item is on several lines, a return without a line is matched to the most similar one', () => {
  const cheap = { ...goods('cheap', 'soap 5'), unitPrice: toDecimal('80') };
  const torn = { ...goods('torn', 'soap 5'), batchId: 'B2' };
  const bill = [goods('dear', 'soap 5'), cheap, torn];
  const remaining = (...returned: GoodsLine[]) =>
    [...goodsLeft(bill, returned).left].map(([id, { qty }]) => `${id} ${qty}`).join(', ');
  expect(remaining({ ...cheap, sourceLineId: 'gone' })).toBe('dear 5, cheap 0, torn 5');
  expect(remaining({ ...torn, unitPrice: toDecimal('80') })).toBe('dear 5, cheap 5, torn 0');
  expect(remaining(goods('old', 'soap 5'), goods('new', 'soap 5', 'dear'))).toBe('dear 0, cheap 5, torn 0');

  const lessOff = { ...goods('lessOff', 'soap 3'), discount: toDecimal('10') };
  const part = { ...goods('part', 'soap 2', 'gone'), discount: toDecimal('6.6667') };
  const { left: rest } = goodsLeft([goods('dear', 'soap 5'), lessOff], [part]);
  expect([...rest].map(([id, { qty }]) => `${id} ${qty}`)).toEqual(['dear 5', 'lessOff 1']);

  // The returned cups belong to the line "off". Its discount was rounded: a cup costs 14.58375 on the bill and 14.58374
  // on the return. So the price of a box of 12 differs by a paisa.
  const off = (id: string, qty: string, discount: string) => ({
    ...goods(id, `cup*12 ${qty}`, 'gone'),
    unitPrice: toDecimal('15'),
    discount: toDecimal(discount),
  });
  const cups = goodsLeft([off('dear', '9', '0'), off('off', '10', '4.1625')], [off('seven', '7', '2.9138')]);
  expect([...cups.left].map(([id, { qty }]) => `${id} ${qty}`)).toEqual(['dear 9', 'off 3']);

  const withFree = goodsLeft([goods('free', 'soap 3+1'), goods('plain', 'soap 9')], [goods('some', 'soap 3', 'gone')]);
  expect([...withFree.left].map(([id, { qty, freeQty }]) => `${id} ${qty}+${freeQty}`)).toEqual([
    'free 3+1',
    'plain 6+0',
  ]);

  // The bill line to which the two returns refer ("gone") no longer exists, so both pieces are taken from the line
  // "two". It then has only its two free pieces left. Free goods cannot be returned on their own, so they are moved to
  // the line "three".
  const bothFree = [goods('two', 'soap 2+2'), goods('three', 'soap 3+2')];
  const split = goodsLeft(bothFree, [goods('one', 'soap 1', 'gone'), goods('other', 'soap 1', 'gone')]);
  expect([...split.left].map(([id, { qty, freeQty }]) => `${id} ${qty}+${freeQty}`)).toEqual(['two 0+0', 'three 3+4']);
});
