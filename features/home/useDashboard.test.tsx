import { focusManager } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { openTestScope } from '@/core/company/testing';
import { InFrontContext } from '@/core/navigation/inFront';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { useSalesList } from '../documents/list/useSalesList';
import { dashboardQueries } from './dashboardQueries';
import { minorToAmount, statColumns } from './dashboardStats';
import { type DashboardModel, useDashboard } from './useDashboard';

const untaxed = (unitPrice: string) => [line('plain', '1', { unitPrice, gstRate: toDecimal('0') })];
const stat = (model: DashboardModel, id: string) => model.stats.find((one) => one.id === id);

async function home({ wrapper }: Awaited<ReturnType<typeof openTestScope>>) {
  const { result } = renderHook(useDashboard, { wrapper });
  await waitFor(() => expect(result.current.reads.isLoading).toBe(false));
  return result;
}

test('large amounts are exact, and the number of columns depends on the width', () => {
  expect([-5n, 0n, 250n, 2n ** 60n + 1n].map((minor) => minorToAmount(minor))).toEqual([
    '-0.05',
    '0.00',
    '2.50',
    '11529215046068469.77',
  ]);
  expect((['compact', 'medium', 'expanded'] as const).map(statColumns)).toEqual([1, 2, 4]);
});

test("today's sales leave out earlier and cancelled bills and estimates, and advances do not reduce the amount to pay", async () => {
  const scope = await openTestScope();
  const { finalizer } = scope.data;
  const docDate = todayIso();
  const cashSale = (price: string, day = docDate) =>
    finalizer.finalizeNew(
      documentInput('sale', {
        docDate: day,
        paymentMode: 'cash',
        partyId: null,
        lines: untaxed(price),
        roundOff: false,
      }),
    );
  await cashSale('1000');
  await cashSale('250.50');
  await cashSale('400', '2025-06-14');
  await finalizer.cancelInvoice((await cashSale('77')).invoiceId, 'twice');
  await finalizer.finalizeNew(documentInput('estimate', { docDate }));
  await finalizer.finalizeNew(documentInput('purchase', { lines: untaxed('500') }));
  await finalizer.finalizeNew(documentInput('sale', { lines: untaxed('300') }));
  // A customer who has paid in advance does not count as a supplier who must be paid.
  await finalizer.finalizePayment(paymentInput(700_00n, { partyId: shop.otherCustomer, payDate: '2025-06-14' }));
  const { current } = await home(scope);
  expect(current.stats.slice(0, 3)).toMatchObject([
    { value: '2350.50' },
    { value: '1250.50', caption: '2 bills (returns not subtracted)', href: '/sales' },
    { value: '500.00', tone: 'warning', href: '/purchases' },
  ]);
});

test('of seven items with low stock, the five lowest are listed and the others counted', async () => {
  const scope = await openTestScope();
  const { db, repos, orgId, companyId } = scope.data;
  // Only whole numbers can be typed by now, but two pieces and a half are still in stock.
  await addSetting(db, 'item.qty_decimals', 0);
  const stocks = { G: '9', B: '2.5', C: '3', A: '1.2345', E: '5', D: '4', F: '6', inactive: '1', unwatched: '1' };
  const unit = await repos.masters.insert('units', orgId, companyId, { code: 'KG', name: 'Kilogram', decimals: 3 });
  for (const [name, qty] of Object.entries(stocks)) {
    const watched = { min_stock: name === 'unwatched' ? '0' : '9', is_active: name === 'inactive' ? 0 : 1 };
    const itemId = await repos.items.save({
      orgId,
      companyId,
      fields: { name, kind: 'goods', track_stock: 1, unit_id: name === 'B' ? null : unit, ...watched },
    });
    await repos.stock.recordOpeningStock({
      orgId,
      companyId,
      itemId,
      branchId: shop.godownId,
      qty: toDecimal(qty),
      costPerUnit: toDecimal('1'),
      asOf: new Date(),
    });
  }
  const { lowStock } = (await home(scope)).current;
  expect(lowStock.rows.map(({ name, stock }) => `${name} ${stock}`)).toEqual(['A 1.235', 'B 2.5', 'C 3', 'D 4', 'E 5']);
  expect(lowStock).toMatchObject({ total: 7, more: 2 });
});

test('the number of refused documents links to their list, unless it is zero', async () => {
  const scope = await openTestScope();
  const result = await home(scope);
  expect([stat(result.current, 'rejections')?.href, result.current.links[1]?.badge]).toEqual([undefined, undefined]);
  await scope.data.db.execute("INSERT INTO rejected_documents (id, company_id) VALUES ('a', ?), ('b', ?)", [
    shop.companyId,
    shop.companyId,
  ]);
  await waitFor(() => expect(stat(result.current, 'rejections')).toMatchObject({ value: '2', href: '/rejections' }));
  expect(result.current.links[1]?.badge).toBe(2);
});

const inboxTables = ['rejected_documents', 'set_aside'];
test.each(inboxTables)('a figure that cannot be read shows neither zero nor good news: %s', async (table) => {
  const scope = await openTestScope();
  const { db } = scope.data;
  const read = db.getAll.bind(db);
  let failing = new RegExp(`${table}|ps_crud|min_stock`);
  vi.spyOn(db, 'getAll').mockImplementation((sql, params) =>
    failing.test(sql) ? Promise.reject(new Error('busy')) : read(sql, params),
  );
  const result = await home(scope);
  await waitFor(() =>
    expect(result.current.stats.map(({ value }) => value)).toEqual(['0.00', '0.00', '0.00', null, null, null]),
  );
  expect(stat(result.current, 'rejections')).toMatchObject({
    tone: 'neutral',
    caption: "This device couldn't open its local books.",
  });
  expect(result.current.lowStock.error).not.toBeNull();
  expect(result.current.sync.label).toBe('Sync needs attention');

  failing = /^$/;
  act(() => result.current.reads.retry());
  await waitFor(() =>
    expect(result.current.stats.map(({ value }) => value)).toEqual(['0.00', '0.00', '0.00', '0', '0', '0']),
  );
});

test.each([
  ['item.stock_maintenance', false],
  ['item.sell_kind', 'service'],
])('with %s set to %s, the home screen has no stock figures', async (key, value) => {
  const scope = await openTestScope();
  await addSetting(scope.data.db, key, value);
  const result = await home(scope);
  await waitFor(() => expect(result.current.lowStock.shown).toBe(false));
  expect(stat(result.current, 'lowStock')).toBeUndefined();
});

test('members only get links to pages that they may open', async () => {
  const as = async (role: string) => {
    const scope = await openTestScope({ role });
    return (await home(scope)).current;
  };
  expect((await as('biller')).stats.slice(1, 3).map(({ href }) => href)).toEqual(['/sales', undefined]);
  expect((await as('accountant')).actions[1]).toMatchObject({
    disabled: true,
    description: 'You do not have permission for this',
  });
});

test("the figure of today's sales opens the list of today's bills without its former search", async () => {
  const scope = await openTestScope();
  const list = renderHook(() => useSalesList({ navigate: () => {} }), scope).result;
  act(() => list.current.setSearch('asha'));
  const { current } = await home(scope);
  act(() => stat(current, 'salesToday')?.prepare?.());
  expect(list.current.filter).toMatchObject({ search: '', period: 'today', status: 'all' });
});

test('the home screen runs no queries behind another screen, and runs each once for the new day when it is back', async () => {
  const scope = await openTestScope();
  let inFront = true;
  const wrapper = ({ children }: { children: ReactNode }) =>
    scope.wrapper({ children: <InFrontContext value={inFront}>{children}</InFrontContext> });
  const { result, rerender } = renderHook(useDashboard, { wrapper });
  await waitFor(() => expect(result.current.reads.isLoading).toBe(false));
  inFront = false;
  rerender();
  const reads = vi.spyOn(scope.data.db, 'getAll');
  await scope.data.finalizer.finalizeNew(documentInput('sale', { docDate: '2031-01-02' }));
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2031, 0, 2, 9) });
  try {
    inFront = true;
    rerender();
    expect(stat(result.current, 'salesToday')?.value).toBe('0.00');
    await waitFor(() => expect(stat(result.current, 'salesToday')?.value).toBe('118.00'));
    const runs = Object.values(dashboardQueries(shop.companyId, '2031-01-02')).map(
      ({ sql }) => reads.mock.calls.filter(([text]) => text === sql).length,
    );
    expect(runs).toEqual([1, 1, 1, 1, 1]);

    // The app was left open on this page, and the user returns to it the next morning.
    vi.setSystemTime(new Date(2031, 0, 3, 9));
    act(() => focusManager.onFocus());
    await waitFor(() => expect(stat(result.current, 'salesToday')?.value).toBe('0.00'));
  } finally {
    vi.useRealTimers();
  }
});
