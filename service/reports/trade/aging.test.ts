import { afterEach, describe, expect, test, vi } from 'vitest';
import { shop } from '@/data/testing/company';
import { tradeWith } from '@/data/testing/oneParty';
import { cellsIn, openReportShop } from '../testing/reportShop';

afterEach(() => vi.useRealTimers());

const to = '2026-05-20';
type Party = ReturnType<typeof tradeWith>;

/**
 * A test case: its name, what is booked, and the expected amounts (not due, up to 30, 60 and 90 days, older,
 * unadjusted, net, and overdue if it is not 0). The amounts are null if the report does not list the party. Bills and
 * payments without another date are booked on 20 May.
 */
type Case = readonly [name: string, done: (party: Party) => Promise<unknown>, aged: readonly number[] | null];
const cases: readonly Case[] = [
  [
    'the open part of an old balance is owed from its day',
    (p) => p.opensWith(25000, '2026-04-01').then(() => p.pays(16468)),
    [0, 0, 8532, 0, 0, 0, 8532],
  ],
  [
    'a bill without a due date ages from its own',
    (p) => p.bill('old', 500, { docDate: '2024-05-20' }),
    [0, 0, 0, 0, 500, 0, 500],
  ],
  [
    'and only one with a due date is ever overdue',
    async (p) => {
      await p.bill('old', 500, { docDate: '2026-02-01', dueDate: '2026-05-01' });
      await p.bill('later', 200, { docDate: '2026-02-01', dueDate: '2026-06-01' });
    },
    [200, 500, 0, 0, 0, 0, 700, 500],
  ],
  [
    'money that was paid back is no credit',
    async (p) => {
      await p.pays(2000);
      await p.refund(1500);
      await p.bill('new', 2124);
    },
    [2124, 0, 0, 0, 0, 500, 1624],
  ],
  [
    'and is owed again where it had settled a bill',
    async (p) => {
      await p.bill('paid', 1000, { docDate: '2026-01-01' });
      await p.pays(1000, { billId: 'paid', payDate: '2026-01-01' });
      await p.refund(1000, { payDate: '2026-05-10' });
    },
    [0, 1000, 0, 0, 0, 0, 1000],
  ],
  [
    'an old balance the other way lowers what is due',
    (p) => p.opensWith(-300).then(() => p.bill('new', 1000)),
    [1000, 0, 0, 0, 0, 300, 700],
  ],
  [
    'as does a bill of theirs',
    (p) => p.oppositeBill(400).then(() => p.bill('new', 1000)),
    [1000, 0, 0, 0, 0, 400, 600],
  ],
  ['an advance alone', (p) => p.pays(50), [0, 0, 0, 0, 0, 50, -50]],
  ['a party that has only bills of the other side is listed in the other report', (p) => p.oppositeBill(400), null],
];

describe.each(['in', 'out'] as const)('open amounts of a party, %s', (way) => {
  test.each(cases)('%s', async (_, done, aged) => {
    vi.useFakeTimers({ now: new Date(`${to}T09:00:00Z`), toFake: ['Date'] });
    const books = await openReportShop();
    await done(tradeWith(books, way, to));
    const page = await books.run(way === 'in' ? 'sale_aging' : 'purchase_aging', { date: to });
    const columns = ['current', 'd1_30', 'd31_60', 'd61_90', 'd90_plus', 'unadjusted', 'net'];
    const rows = cellsIn(page.rows, ...columns).map((cells) => cells.map(Number));
    expect(rows).toEqual(aged ? [aged.slice(0, 7)] : []);
    const { current, overdue, total } = page.figures;
    expect(Number(overdue)).toBe(aged?.[7] ?? 0);
    expect(Number(current) + Number(overdue)).toBe(Number(total));
  });
});

test('if a firm is chosen, only its bills and payments count, without the opening balance', async () => {
  vi.useFakeTimers({ now: new Date(`${to}T09:00:00Z`), toFake: ['Date'] });
  const books = await openReportShop();
  const party = tradeWith(books, 'in', to);
  await party.opensWith(700);
  await party.bill('north', 1000);
  await party.bill('south', 200, { firmId: shop.otherFirmId });
  await party.pays(50, { firmId: shop.otherFirmId });
  const nets = async (params: object) =>
    cellsIn((await books.run('sale_aging', { date: to, ...params })).rows, 'net')
      .flat()
      .map(Number);
  expect([await nets({}), await nets({ firm_id: shop.firmId }), await nets({ firm_id: shop.otherFirmId })]).toEqual([
    [1850],
    [1000],
    [150],
  ]);
});
