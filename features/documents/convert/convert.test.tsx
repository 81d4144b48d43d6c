/*
 * Checks the way from source documents to a new bill: the conversion URL, the status shown for a
 * source, the goods returned from a challan, and the picking of several sources for one bill. The
 * first three tests call pure functions. The others book documents in a shop from
 * `openDocumentsShop` and drive a hook inside `act`. Reads finish later, so they wait for the
 * loaded rows before they enter or tick something.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { SourceLinkRow } from '@/data/documents/linkedDocuments';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { openDocumentsShop } from '../testing';
import { convertPath, fromParams } from './convertPath';
import { sourceRow } from './sourceRow';
import { useBulkConvert } from './useBulkConvert';
import { useReturnGoods } from './useReturnGoods';

// Of the `ret` pieces in the first case only two survive: `b:` has no quantity, `:2` has no line
// id, `d` is negative and `e` is no number. `c:3:9` counts as 3, since whatever follows a second
// colon is dropped.
test.each([
  [
    { from: 'C', ret: 'a:1,b:,:2,c:3:9,d:-5,e:x' },
    { sources: ['C'], returned: { a: '1', c: '3' } },
  ],
  [
    { from: 'a,,b,a', bulk: '1' },
    { sources: ['a', 'b'], bulk: true },
  ],
  [
    { from: 'a', bulk: 'yes', ret: ':' },
    { sources: ['a'], returned: {} },
  ],
  [{ from: ',,', bulk: '1', ret: 'a:1' }, null],
])('the URL query %j converts %j', (query, sources) => {
  expect(fromParams(query)).toEqual(sources);
});

test('the URL of a new document holds what it is converted from', () => {
  expect(convertPath('sale', { sources: ['C'], returned: { L1: '2', L2: '0' } })).toBe(
    '/sales/new?from=C&ret=L1:2,L2:0',
  );
  expect(convertPath('sale_order', { sources: ['A', 'B'], bulk: true })).toBe('/sales/orders/new?from=A,B&bulk=1');
});

const bill = (billId: string, more: Partial<SourceLinkRow> = {}): SourceLinkRow => ({
  ...{ sourceId: 's', billId, billDocType: 'sale', number: billId, docDate: '2025-03-05' },
  ...{ cancelled: false, deleted: false, ...more },
});
const deletedBill = bill('X', { deleted: true });

// Today is 2025-03-10 in all cases, so an order due on that day is already overdue, while one due
// on the 11th is still open.
test.each([
  ['estimate', [], false, null, 'src_open warning'],
  ['proforma', [bill('O', { billDocType: 'sale_order' })], true, null, 'src_estimateToOrder info O'],
  ['estimate', [deletedBill], true, null, 'src_deleted danger'],
  ['sale_order', [], false, '2025-03-10', 'src_orderOverdue warning'],
  ['sale_order', [], false, '2025-03-11', 'src_open info'],
  ['sale_order', [deletedBill], false, '2025-03-01', 'src_partialOpen info'],
  ['sale_order', [deletedBill], true, null, 'src_orderCompleted success src_convertedToDeleted'],
  [
    'sale_order',
    [deletedBill, bill('B', { cancelled: true })],
    true,
    null,
    'src_orderCompleted success src_convertedToCancelled',
  ],
  ['purchase_order', [bill('B')], true, null, 'src_orderCompleted success'],
  ['challan', [], false, '2025-03-01', 'src_open info'],
  ['challan', [bill('B')], true, null, 'src_closed neutral 2025-03-05 src_convertedToInvoice'],
])('the status of a %s, case %#', (docType, bills, linkClosed, dueDate, expected) => {
  const source = { docType, linkCount: bills.length, linkClosed, dueDate };
  const { status, closedOn, links } = sourceRow(source, bills, '2025-03-10');
  // The expected text joins label, tone, bill id, closing date and link labels, leaving out the
  // empty ones.
  const parts = [status.label, status.tone, status.billId, closedOn, ...links.map(({ label }) => label)];
  expect(parts.filter(Boolean).join(' ')).toBe(expected);
});

test('a challan is billed only once its lines are loaded and every returned quantity is possible', async () => {
  const books = await openDocumentsShop();
  await books.book('c', 'challan', { lines: [line('soap', '20'), line('oil', '2.5')] });
  const repairReads = books.breakReads('invoice_lines');
  const hook = renderHook(useReturnGoods, { wrapper: books.wrapper, initialProps: 'c' as string | null });
  const goods = () => hook.result.current;
  // Neither before the lines are loaded nor after their read failed is there a delivered quantity
  // to compare with, so `confirm` has to return null.
  expect(goods().confirm()).toBeNull();
  await waitFor(() => expect(goods().error).not.toBeNull());
  expect(goods().confirm()).toBeNull();
  repairReads();
  act(() => goods().retry());
  await waitFor(() => expect(goods().lines.map(({ shipped }) => shipped)).toEqual(['20', '2.500']));

  // Gives the confirmed quantities, or the error of each line when `confirm` refuses.
  async function enter(...texts: string[]) {
    for (const [at, { id }] of goods().lines.entries()) act(() => goods().setReturned(id, texts[at] ?? ''));
    const returned = await act(async () => goods().confirm());
    return returned ? Object.values(returned) : goods().lines.map(({ error }) => error);
  }
  // Only 2.5 of the second line was shipped, so 2.501 is already too much.
  expect(await enter('-1', '2.501')).toEqual(['err_numberInvalid', 'src_err_returnedAbove']);
  for (const text of ['x', '1,5']) expect(await enter(text, '2.5')).toEqual(['err_numberInvalid', null]);
  // An emptied field counts as a return of 0.
  expect(await enter('15', '')).toEqual(['15', '0']);
  expect(goods().allReturned).toBe(false);
  expect(await enter('20', '2.5')).toEqual(['20', '2.5']);
  expect(goods().allReturned).toBe(true);

  // Leaving the challan and coming back must forget what was entered; otherwise 20 and 2.5 would
  // still stand there.
  hook.rerender(null);
  hook.rerender('c');
  await waitFor(() => expect(goods().lines.map(({ returned }) => returned)).toEqual(['0', '0']));
});

test('challans of two firms never go onto one bill', async () => {
  const books = await openDocumentsShop();
  await books.book('south', 'challan', { firmId: shop.otherFirmId });
  for (const id of ['a', 'b', 'billed', 'void']) await books.book(id, 'challan');
  await books.book('other', 'challan', { partyId: shop.otherCustomer });
  await books.book('bill', 'sale', { conversion: { sources: ['billed'], bulk: false } });
  await books.finalizer.cancelInvoice('void', 'Wrong');
  // With nothing ticked, `toggleAll` takes the firm of the first row that can be ticked, so the
  // last expectation of `a` and `b` needs `south` not to be listed first.
  await books.db.execute("UPDATE invoices SET created_at = '2020-01-01' WHERE id = 'south'");
  const onAttach = vi.fn();
  books.takeQueries();
  const bulk = books.use(() => useBulkConvert('challan', onAttach));
  const listed = () => bulk.current.rows.map(({ id }) => id).sort();
  expect((await books.queriesAtRest()).filter((query) => /FROM (invoices|parties)/.test(query))).toEqual([]);

  act(() => bulk.current.show());
  // Only parties that have something to bill are listed.
  await waitFor(() => expect(bulk.current.parties.map(({ id }) => id)).toEqual([shop.customer, shop.otherCustomer]));
  act(() => bulk.current.pickParty(shop.customer));
  // `billed` already has its bill and `void` is cancelled, so the hook leaves out both.
  await waitFor(() => expect(listed()).toEqual(['a', 'b', 'south']));
  act(() => bulk.current.toggle('a'));
  // Ticking `a` has already taken `south` out of the rows, so this call finds no row and changes
  // nothing.
  act(() => bulk.current.toggle('south'));
  expect([listed(), bulk.current.count]).toEqual([['a', 'b'], 1]);
  // Unticking the last document lifts the limit to one firm, and `south` comes back.
  act(() => bulk.current.toggle('a'));
  expect([listed(), bulk.current.canAttach]).toEqual([['a', 'b', 'south'], false]);
  act(() => bulk.current.toggleAll());
  act(() => bulk.current.attach());
  expect([onAttach.mock.lastCall?.[0].sort(), bulk.current.open]).toEqual([['a', 'b'], false]);
});

test('an order with an advance is listed, but cannot be picked', async () => {
  const books = await openDocumentsShop();
  await books.book('plain', 'sale_order');
  await books.book('advance', 'sale_order', { receivedRows: [{ mode: 'cash', amountMinor: 5_000n }] });
  const bulk = books.use(() => useBulkConvert('sale_order', vi.fn()));
  act(() => bulk.current.show());
  act(() => bulk.current.pickParty(shop.customer));
  const hints = () => Object.fromEntries(bulk.current.rows.map(({ id, blocked }) => [id, blocked]));
  await waitFor(() => expect(hints()).toEqual({ plain: null, advance: 'src_bulkAdvanceHint' }));
  act(() => bulk.current.toggle('advance'));
  expect(bulk.current.count).toBe(0);
  act(() => bulk.current.toggleAll());
  // The blocked order does not stand in the way of `allPicked`: 1 of 1 pickable rows is ticked,
  // though two are listed.
  expect([bulk.current.count, bulk.current.allPicked, bulk.current.isPicked('advance')]).toEqual([1, true, false]);
});
