/*
 * Runs the list hook against a test database with real bookings, and checks both what the list
 * shows and which queries it takes to get there. Most tests book documents, open the list through
 * openList and then act on it like a user. Queries are recognised by fragments of their SQL, so
 * their number and order can be compared. The hub and the view of a single document are included
 * where they depend on the same settings and orders.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { addMonths, todayIso } from '@/core/calendar/calendar';
import { CompanyContext, useCompanyScope } from '@/core/company/companyContext';
import { InFrontContext } from '@/core/navigation/inFront';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import type { DocType } from '@/domain/documents/documentTypes';
import { type DocumentsShop, openDocumentsShop } from '../testing';
import { useSaleView } from '../view/useSaleView';
import { useHubTab } from './hubs';
import { useSalesList } from './useSalesList';

/**
 * Counted from the current day, because lists open with the current month and are compared with
 * the one before.
 */
const lastMonth = addMonths(todayIso(), -1);

/**
 * Waits for the totals, which are read last, so the list is complete when a test begins. The list
 * is returned as a function because each render replaces the result; a stored value would go
 * stale.
 */
async function openList(books: DocumentsShop, docType: DocType = 'sale') {
  const navigate = vi.fn();
  const result = books.use(() => useSalesList({ navigate, docType }));
  await waitFor(() => expect(result.current.totalsRead.isLoading).toBe(false));
  return { list: () => result.current, navigate, asked: await books.queriesAtRest() };
}

/**
 * The first matching fragment decides, and queries that match none are left out. A change to the
 * SQL of these queries may need a new fragment here.
 */
const kindsOf = (queries: readonly string[]) =>
  queries.flatMap((query) => {
    if (query.includes('window_offset')) return 'rows';
    if (query.includes('unpaid_minor')) return 'totals';
    if (query.includes('l.bill_id')) return 'links';
    return query.includes('COUNT(*) AS n FROM invoices i') ? 'count' : [];
  });

test('of 1,000 bills, only those around the visible rows are loaded, and a new search begins at the top', async () => {
  const books = await openDocumentsShop();
  await books.book('first', 'sale');
  // Copies the one booked bill 999 times, numbered N001 to N999, which is far quicker than booking
  // each.
  await books.db.execute(`WITH RECURSIVE row(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM row WHERE n < 999)
    INSERT INTO ps_data__invoices (id, data) SELECT n, json_set(data, '$.number', printf('N%03d', n)) FROM row, ps_data__invoices`);
  const { list } = await openList(books);
  const held = () => Array.from({ length: 1000 }, (_, at) => at).filter((at) => list().rowAt(at));
  // Compares only the first and the last loaded position.
  const holds = (from: number, to: number) => waitFor(() => expect([held()[0], held().at(-1)]).toEqual([from, to]));

  act(() => list().setVisibleRange(250));
  await holds(100, 399);
  // At the end of the list there is nothing further to load, so 200 rows are held instead of 300.
  act(() => list().setVisibleRange(999));
  await holds(800, 999);
  // N1 matches N100 to N199, exactly 100 bills. They can only be held from position 0 if the list
  // has left its former place at the end.
  act(() => list().setSearch('N1'));
  await holds(0, 99);
  act(() => list().setSearch(''));
  await holds(0, 299);
});

test('rows are read before totals, four quickly typed letters cause one search, and a new sort order needs no totals', async () => {
  const books = await openDocumentsShop();
  await books.book('a', 'sale');
  const { list, asked } = await openList(books);
  // Totals appear twice: once for this month and once for the month it is compared with.
  expect(kindsOf(asked)).toEqual(['rows', 'count', 'totals', 'totals']);
  // No filter by payment type is set or being edited, so the bank accounts are not needed.
  expect(asked.filter((query) => query.includes('bank_accounts'))).toEqual([]);

  for (const text of ['a', 'as', 'ash', 'asha']) act(() => list().setSearch(text));
  // The typed text is in the filter at once, while the list's key, and with it the search, follows
  // later.
  expect(list().filter.search).toBe('asha');
  await waitFor(() => expect(list().listKey).toContain('asha'));
  expect(kindsOf(await books.queriesAtRest())).toEqual(['rows', 'count', 'totals', 'totals']);
  act(() => list().setSort('amount'));
  // Neither the count nor the totals depend on the order of the rows.
  expect(kindsOf(await books.queriesAtRest())).toEqual(['rows']);
});

test('the totals leave out cancelled bills, ignore column filters, and are compared with the month before', async () => {
  const books = await openDocumentsShop();
  await books.book('before', 'sale', { docDate: lastMonth, lines: [line('plain', '2')] });
  await books.book('cash', 'sale', { paymentMode: 'cash' });
  await books.book('owed', 'sale', { lines: [line('plain', '2')] });
  await books.book('void', 'sale');
  await books.finalizer.cancelInvoice('void', 'Wrong');
  const { list } = await openList(books);
  // This leaves one bill in the list, yet the totals below still include the unpaid one.
  act(() => list().cf.set('status', { kind: 'status', value: 'paid' }));
  await waitFor(() => expect(list().total).toBe(1));
  const { totals, cards } = list();
  // 118 paid and 236 owed make 354. The cancelled bill would have added another 118.
  expect([totals.paid.value, totals.unpaid.value, totals.total.value]).toEqual(['118.00', '236.00', '354.00']);
  // The month before had 236, and 354 is half as much again.
  expect(cards?.change).toMatchObject({ label: 'vs last month', total: { text: '50%', direction: 'up' } });
  act(() => list().setPeriod('all'));
  // With all periods, the bill of last month joins in: 354 and 236 make 590. There is no earlier
  // period left to compare with.
  await waitFor(() => expect([list().totals.total.value, list().cards?.change]).toEqual(['590.00', null]));
});

/**
 * Replaces only the company's id and whether the screen is in front; everything else comes from
 * the surrounding test shop.
 */
function Placed({ children, ...place }: { children: ReactNode; inFront: boolean; companyId: string }) {
  const scope = useCompanyScope();
  return (
    <CompanyContext value={{ ...scope, data: { ...scope.data, companyId: place.companyId } }}>
      <InFrontContext value={place.inFront}>{children}</InFrontContext>
    </CompanyContext>
  );
}

test('a list below another screen runs no query, and never uses the filter of another company', async () => {
  const books = await openDocumentsShop();
  // The wrapper reads this object on each render, so a test moves the list by changing a field and
  // calling rerender.
  const place = { inFront: true, companyId: shop.companyId as string };
  const searches: string[] = [];
  const { result, rerender } = renderHook(
    () => {
      const list = useSalesList({ navigate: vi.fn() });
      // Notes the search of every render, since a wrong filter could show for a single render and
      // be gone in the final result.
      searches.push(list.filter.search);
      return list;
    },
    { wrapper: ({ children }) => books.wrapper({ children: <Placed {...place}>{children}</Placed> }) },
  );
  await waitFor(() => expect(result.current.isFirstUse).toBe(true));
  await books.queriesAtRest();
  place.inFront = false;
  rerender();
  await books.book('a', 'sale');
  // The new bill would normally make the list read again, but a covered list stays quiet. It
  // catches up once it is in front, as the count of 1 shows.
  expect(kindsOf(await books.queriesAtRest())).toEqual([]);
  place.inFront = true;
  rerender();
  await waitFor(() => expect(result.current.totals.count).toBe(1));

  act(() => result.current.setSearch('asha'));
  // Forgets the renders before the change of company, which rightly contained the search.
  searches.length = 0;
  place.companyId = 'another';
  rerender();
  expect(new Set(searches)).toEqual(new Set(['']));
});

test('a revealed bill widens the period; escape clears the filters first, then the selection', async () => {
  const books = await openDocumentsShop();
  await books.book('old', 'sale', { docDate: lastMonth });
  const { list } = await openList(books);
  act(() => list().setSort('number'));
  act(() => list().reveal('old'));
  // The bill lies outside the default period, so the period has to change before the bill gets a
  // position.
  await waitFor(() => expect([list().filter.period, list().indexOf('old')]).toEqual(['last_month', 0]));
  const escapes = [];
  for (let times = 0; times < 3; times++) escapes.push(await act(async () => list().escape()));
  // The changed period counts as a filter and goes first. The third call finds nothing left to
  // undo.
  expect(escapes).toEqual(['filters', 'selection', null]);
  expect(list().filter).toMatchObject({ period: 'month', sort: 'number' });
  // Back in the current month the list is empty, so there is no row to move to.
  await act(async () => expect(list().move(1)).toBeNull());
});

test('a user who may not see costs can search purchases by number, but not by total', async () => {
  // The bill's total is 118.00. Finding it by 118 would tell this user the amount, so that search
  // has to come back empty.
  const books = await openDocumentsShop({ without: [Perm.costView] });
  await books.book('bill', 'purchase', { supplierBillNo: 'MILL-7' });
  const list = books.use(() => useSalesList({ navigate: vi.fn(), docType: 'purchase' }));
  for (const [search, found] of [
    ['mill-7', 1],
    ['118', 0],
  ] as const) {
    act(() => list.current.setSearch(search));
    // The bill is listed before any search, so a total of 1 alone would prove nothing. The key
    // shows that the search has been applied.
    await waitFor(() =>
      expect([list.current.listKey, list.current.total]).toEqual([expect.stringContaining(search), found]),
    );
  }
});

test('the bills of all estimates are read by one query, and estimates convert only to types that are on and allowed', async () => {
  const books = await openDocumentsShop({ settings: { 'txn.orders': false } });
  for (const id of ['a', 'b', 'open']) await books.book(id, 'estimate');
  for (const id of ['a', 'b']) await books.book(`of-${id}`, 'sale', { conversion: { sources: [id], bulk: false } });
  const { list, asked, navigate } = await openList(books, 'estimate');
  // Three estimates are listed, but their bills are looked up together.
  expect(kindsOf(asked).filter((kind) => kind === 'links')).toHaveLength(1);
  const bills = ['a', 'b', 'open'].map((id) => list().rowAt(list().indexOf(id)));
  expect(bills.map((row) => row && list().sourceRowOf(row)?.status.billId)).toEqual(['of-a', 'of-b', null]);
  // Two of the three estimates of 118 each were billed, which gives 236 converted and 118 open.
  expect(list().quotationCard).toMatchObject({ converted: { value: '236.00' }, open: { value: '118.00' } });
  expect(list().convertTargets.map(({ docType }) => docType)).toEqual(['sale']);
  act(() => list().convert('open', 'sale'));
  expect(navigate.mock.calls).toEqual([['/sales/new?from=open']]);

  // Without the right to make sales invoices, challans can still be created but not turned into
  // bills.
  const clerk = await openList(await openDocumentsShop({ without: [Perm.salesInvoice] }), 'challan');
  expect(clerk.list()).toMatchObject({ canCreate: true, convertTargets: [], bulkConvert: false });
});

test('a hub remembers the chosen tab, even while that is switched off, but not a tab that was opened by a URL', async () => {
  const books = await openDocumentsShop({ without: [Perm.expensesWrite] });
  const hub = books.use(() => useHubTab('purchases'));
  await waitFor(() => expect(hub.current.tabs.map(({ id }) => id).join()).toBe('bills,payments,orders,returns'));
  act(() => hub.current.choose('orders'));
  // This second hub is opened with a tab given from outside. It shows that tab without replacing
  // the remembered choice of orders.
  expect(books.use(() => useHubTab('purchases', 'returns')).current.tab.id).toBe('returns');
  await books.set({ 'txn.orders': false });
  await waitFor(() => expect(hub.current.tab.id).toBe('bills'));
  // Mounted while orders are off, so it can only know the choice from what was remembered outside
  // the first hook.
  const again = books.use(() => useHubTab('purchases'));
  await books.set({ 'txn.orders': true });
  await waitFor(() => expect(again.current.tab.id).toBe('orders'));
});

test('filters by godown and by loyalty points do not count while these are off', async () => {
  const on = { 'godown.enabled': true, 'loyalty.enabled': true };
  const books = await openDocumentsShop({ settings: on });
  await books.book('bill', 'sale');
  const { list } = await openList(books);
  // The filter should be active exactly when it hides the bill: a total of 0 goes with true, and 1
  // with false.
  const listed = (total: number) => waitFor(() => expect([list().total, list().filterActive]).toEqual([total, !total]));
  const filters = [
    ['godown.enabled', () => list().setBranch(shop.otherGodownId)],
    ['loyalty.enabled', () => list().cf.set('loyalty', { kind: 'number', op: 'gt', value: '1' })],
  ] as const;
  for (const [key, setFilter] of filters) {
    act(setFilter);
    await listed(0);
    await books.set({ [key]: false });
    await listed(1);
    // The export has to ignore the switched-off filter as well, or it would contain fewer bills
    // than the list.
    expect(list().exportInput).toMatchObject({ branchId: null, columns: {} });
    // Switching the feature on again brings the filter back, so it was ignored in the meantime and
    // not deleted.
    await books.set({ [key]: true });
    await listed(0);
    // Clears the filter so that the next case starts with the bill listed.
    act(() => list().clearFilters());
  }
});

test('open orders can be billed and cancelled after orders were switched off, and their tab stays until then', async () => {
  const books = await openDocumentsShop();
  for (const id of ['billed', 'cancelled']) await books.book(id, 'sale_order');
  await books.set({ 'txn.orders': false, 'txn.challan': false });
  const hub = books.use(() => useHubTab('sales'));
  const orders = () => hub.current.tabs.some(({ docType }) => docType === 'sale_order');
  // Both types are off, but only orders have open documents. Their tab therefore stays, while that
  // of challans is gone.
  await waitFor(() => expect(orders()).toBe(true));
  expect(hub.current.tabs.some(({ docType }) => docType === 'challan')).toBe(false);
  const { list } = await openList(books, 'sale_order');
  // What remains allowed is what closes an open order: billing and cancelling it, but not creating
  // or changing one.
  expect(list()).toMatchObject({ canCreate: false, canAmend: false, canCancel: true, bulkConvert: true });
  expect(list().convertTargets.map(({ docType }) => docType)).toEqual(['sale']);
  const page = books.use(() => useSaleView('cancelled', { navigate: vi.fn() }));
  await waitFor(() => expect(page.current.can).toMatchObject({ edit: false, copy: false, cancel: true }));
  expect(page.current.source).toMatchObject({ canConvert: true, targets: [{ docType: 'sale' }] });

  // Billing one order and cancelling the other leaves none open, and only then does the tab
  // disappear.
  await books.book('bill', 'sale', { conversion: { sources: ['billed'], bulk: false } });
  act(() => page.current.actions.cancel.openFor({ id: 'cancelled', docType: 'sale_order', number: '' }));
  act(() => page.current.actions.cancel.setReason('Not wanted'));
  expect(await act(() => page.current.actions.cancel.submit())).toEqual({ ok: true });
  await waitFor(() => expect(orders()).toBe(false));
});
