import { expect, test } from 'vitest';
import { checkStockTransfer, type TransferCheckInput, type TransferCheckLine } from './stockTransferCheck';

const line = (more: Partial<TransferCheckLine> = {}) => ({
  itemId: 'rice',
  qty: '5',
  isService: false,
  available: '5',
  ...more,
});
const check = (input: Partial<TransferCheckInput>) => {
  const { problems, short } = checkStockTransfer({
    fromGodownId: 'A',
    toGodownId: 'B',
    qtyDecimals: 2,
    lines: [line()],
    ...input,
  });
  return { problems: problems.map((problem) => `${problem.code} ${problem.line}`), short };
};

test.each<[string, Partial<TransferCheckInput>, string[], number[]]>([
  ['the whole stock', {}, [], []],
  [
    'an empty transfer',
    { fromGodownId: ' ', toGodownId: '', lines: [] },
    ['from_required null', 'to_required null', 'lines_required null'],
    [],
  ],
  ['the same godown on both sides', { toGodownId: ' A ' }, ['same_godown null'], []],
  ['more than the stock', { lines: [line({ qty: '5.01' })] }, [], [0]],
  ['an invalid stock quantity', { lines: [line({ available: 'abc' })] }, [], [0]],
  ['a service', { lines: [line({ isService: true, qty: '9' })] }, ['service_item 0'], []],
  ['an item twice', { lines: [line({ qty: '6' }), line({ qty: '6' })] }, ['duplicate_item 1'], [0]],
  ['trailing zeros do not count as decimals', { qtyDecimals: 0, lines: [line({ qty: ' 5.00 ' })] }, [], []],
  ['too many decimals', { qtyDecimals: 1, lines: [line({ qty: '4.25' })] }, ['qty_decimals 0'], []],
  ['125 grams', { lines: [line({ qty: '0.125', unitDecimals: 3 })] }, [], []],
  ['four decimals at most', { qtyDecimals: 9, lines: [line({ qty: '1.00001' })] }, ['qty_decimals 0'], []],
])('%s', (_, input, problems, short) => {
  expect(check(input)).toEqual({ problems, short });
});

test.each(['', '0', '-2', '.5', '5.', '1e3', '+1', '1,000'])('%j is no quantity', (qty) => {
  expect(check({ lines: [line({ qty })] })).toEqual({ problems: ['qty_invalid 0'], short: [] });
});
