import { expect, test } from 'vitest';
import { Allocation } from './allocation';

const share = (invoiceId: string, amountMinor: bigint) => ({ invoiceId, amountMinor });

test('a payment settles the oldest bills first', () => {
  const bills = [
    { invoiceId: 'A', docDate: '2024-04-01', number: 'S-2', balanceMinor: 600n },
    { invoiceId: 'B', docDate: '2024-04-01', number: 'S-10', balanceMinor: 700n },
    { invoiceId: 'C', docDate: '2024-03-15', number: 'S-5', balanceMinor: 0n },
  ];
  expect(Allocation.auto(1000n, bills)).toEqual({ rows: [share('B', 700n), share('A', 300n)], unusedMinor: 0n });
  expect(Allocation.auto(1500n, bills)).toEqual({ rows: [share('B', 700n), share('A', 600n)], unusedMinor: 200n });
  expect(Allocation.auto(0n, bills)).toEqual({ rows: [], unusedMinor: 0n });
  expect(bills[0]?.invoiceId).toBe('A');
});

test.each([
  [0n, [share('A', 0n)], 'amount_not_positive'],
  [1000n, [share('A', 0n), share('A', 2000n)], 'row_not_positive'],
  [1000n, [share('A', 600n), share('A', 900n)], 'duplicate_bill'],
  [1000n, [share('A', 600n), share('B', 401n)], 'over_allocated'],
  [1000n, [share('A', 600n), share('B', 400n)], null],
  [1000n, [], null],
])('allocating %i as %o: %s', (amount, rows, problem) => {
  expect(Allocation.check(amount, rows)).toBe(problem);
});

test('a lower total reduces the latest payment first, and the money received on the bill last', () => {
  const link = (paymentId: string, payDate: string, amountMinor: bigint) => ({
    paymentId,
    payDate,
    amountMinor,
    row: 1,
  });
  const [first, second, third] = [
    link('P1', '2024-04-01', 600n),
    link('P2', '2024-04-05', 700n),
    link('P3', '2024-04-05', 50n),
  ];
  expect(Allocation.trim(1000n, 0n, [second, first])).toEqual({
    receivedOnBillMinor: 0n,
    links: [{ ...second, amountMinor: 400n }, first],
  });
  expect(Allocation.trim(1300n, 0n, [first, second, third]).links).toEqual([
    first,
    second,
    { ...third, amountMinor: 0n },
  ]);
  expect(Allocation.trim(200n, 500n, [first])).toEqual({
    receivedOnBillMinor: 200n,
    links: [{ ...first, amountMinor: 0n }],
  });
  expect(Allocation.trim(2000n, 500n, [first])).toEqual({ receivedOnBillMinor: 500n, links: [first] });
  const again = { ...first, amountMinor: 500n };
  expect(Allocation.trim(400n, 0n, [first, again]).links).toEqual([
    { ...first, amountMinor: 0n },
    { ...again, amountMinor: 400n },
  ]);
});

test.each([
  [[1000n, 400n, 0n], { receivedMinor: 400n, balanceMinor: 600n, overMinor: 0n, status: 'partial' }],
  [[1000n, 800n, 300n], { receivedMinor: 1000n, balanceMinor: 0n, overMinor: 100n, status: 'paid' }],
  [[1000n, 0n, 0n], { receivedMinor: 0n, balanceMinor: 1000n, overMinor: 0n, status: 'unpaid' }],
  [[0n, 0n, 0n], { receivedMinor: 0n, balanceMinor: 0n, overMinor: 0n, status: 'paid' }],
  [[1000n, 800n, 300n, true], { receivedMinor: 0n, balanceMinor: 0n, overMinor: 300n, status: 'unpaid' }],
] as [Parameters<typeof Allocation.settle>, unknown][])('settling %o', (given, settlement) => {
  expect(Allocation.settle(...given)).toEqual(settlement);
});
