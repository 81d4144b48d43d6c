/*
 * Runs the hooks for a stored document's page, its commands and its row menu against a shop opened
 * for the test, and checks what they offer, show and store. Most tests book documents, open one
 * through `openView` and compare its rights as one string with `rightsOf`. Later changes go
 * through the finalizer or straight into the database, and the hook that is already open has to
 * follow them. Because that happens asynchronously, such expectations are wrapped in `waitFor`,
 * while calls that change the state of a hook run inside `act`.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { mapUnused, unusedByPartyQuery } from '@/data/payments/allocations';
import { readQuery } from '@/data/store/readQuery';
import { inEffect, line, paymentInput } from '@/data/testing/books';
import { addSetting, register, shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import { toDecimal } from '@/domain/money/decimal';
import { snackbar } from '@/ui/sheets/snackbar';
import { momentText } from '../../shared/values/momentText';
import { type DocumentsShop, openDocumentsShop } from '../testing';
import { revisionView } from './saleViewRecord';
import { useDocRowMenu } from './useDocRowMenu';
import { useSaleCommands } from './useSaleCommands';
import { type SaleViewModel, useSaleView } from './useSaleView';

/**
 * Resolves only once the record is loaded, so the caller can read rights and view at once. `v` is
 * a function because each render replaces `result.current`; a value taken once would keep showing
 * the state from before a change.
 */
async function openView(books: DocumentsShop, id: string) {
  const navigate = vi.fn();
  const result = books.use(() => useSaleView(id, { navigate }));
  await waitFor(() => expect(result.current.view).not.toBeNull());
  return { v: () => result.current, navigate, doc: { id, docType: `${result.current.view?.docType}`, number: '' } };
}

/**
 * The string follows the order of this list, not the order in which rights are granted, so
 * expected values have to be written in the same order. No rights at all give an empty string.
 */
const rightsOf = ({ can }: SaleViewModel) =>
  (['edit', 'copy', 'cancel', 'delete', 'convertToReturn'] as const).filter((right) => can[right]).join();

// The payment of 30,000 paise (₹300.00) is linked to the sale. Cancelling must release it rather
// than remove it, so the same 30,000 are found as the customer's unused money at the end.
test('a cancelled sale owes nothing, puts its goods back into stock and leaves its payment unused', async () => {
  const books = await openDocumentsShop();
  await books.book('s', 'sale', { lines: [line('plain', '10')] });
  await books.finalizer.finalizePayment(paymentInput(30_000n, { links: [{ invoiceId: 's', amountMinor: 30_000n }] }));
  const { v, doc } = await openView(books, 's');
  const cancel = () => v().actions.cancel;
  expect(rightsOf(v())).toBe('edit,copy,cancel,delete,convertToReturn');

  // The effects of cancelling are read after the question opens, so its note has to be waited for.
  act(() => cancel().openFor(doc));
  await waitFor(() => expect(cancel().effects.notes).toHaveLength(1));
  // A reason of blanks alone counts as none. The refusal leaves the question usable, and the next
  // reason is typed without opening it again.
  act(() => cancel().setReason('  '));
  expect(await cancel().submit()).toEqual({ ok: false, message: 'sales_err_reasonRequired' });
  // One blank and 250 letters are stored as exactly 200 letters. The blank must therefore go
  // before the text is cut: cutting first would leave only 199 letters.
  act(() => cancel().setReason(` ${'x'.repeat(250)}`));
  // Both calls start before either has finished, as with a double tap. Only the first does the
  // work; the second gets the `err_unknown` that `end` returns when `runAlone` yields no result.
  const results = await act(() => Promise.all([cancel().submit(), cancel().submit()]));
  expect(results).toEqual([{ ok: true }, { ok: false, message: 'err_unknown' }]);

  await waitFor(() => expect([v().status?.status, v().cancelled]).toEqual(['cancelled', true]));
  expect(v().view).toMatchObject({ balance: { value: '0.00' }, overReceived: null, cancelReason: 'x'.repeat(200) });
  expect([rightsOf(v()), cancel().open, await inEffect(books.db, 's')]).toEqual(['copy', false, []]);
  expect(await readQuery(books.db, unusedByPartyQuery(shop.customer), mapUnused)).toBe(30_000n);
});

// The order received 5,000 paise (₹50.00) in cash, and the bill uses them up through a row of mode
// `advance`. Ending the bill settles that advance, so the order must show neither an advance nor a
// balance afterwards.
test('the question before cancelling the bill of an order says that the advance counts as paid back', async () => {
  const books = await openDocumentsShop();
  await books.book('order', 'sale_order', { receivedRows: [{ mode: 'cash', amountMinor: 5_000n }] });
  const bill = { receivedRows: [{ mode: 'advance', amountMinor: 5_000n }] };
  await books.book('s', 'sale', { ...bill, conversion: { sources: ['order'], bulk: false } });
  const order = await openView(books, 'order');
  expect(order.v().source?.advance).toMatchObject({ value: '50.00' });
  const { v, doc } = await openView(books, 's');
  act(() => v().actions.remove.openFor(doc));
  const paidBack = { text: expect.stringMatching(/^The advance of ₹50.00 will be recorded as refunded/) };
  // Looks for one note among possibly several, and compares only the start of its text.
  await waitFor(() => expect(v().actions.remove.effects.notes).toContainEqual(expect.objectContaining(paidBack)));
  expect(await act(() => v().actions.remove.submit())).toEqual({ ok: true });
  // The order's hook was opened before the deletion and is not opened again, so this also proves
  // that it follows changes made through another document.
  await waitFor(() =>
    expect(order.v()).toMatchObject({ source: { advance: null }, view: { balance: { value: '0.00' } } }),
  );
});

// Of 10 pieces sold, 4 come back first, which leaves 6 to return and keeps `convertToReturn`.
// After the other 6 nothing is left and that right goes too. Either return is enough to block
// cancelling and deleting.
test('a partly returned bill cannot be cancelled or deleted, and a fully returned one cannot be returned again', async () => {
  const books = await openDocumentsShop();
  await books.book('s', 'sale', { lines: [line('plain', '10')] });
  const { v, doc } = await openView(books, 's');
  const returnGoods = (id: string, qty: string) =>
    books.book(id, 'credit_note', { refInvoiceId: 's', lines: [line('plain', qty)] });
  await returnGoods('part', '4');
  await waitFor(() => expect(rightsOf(v())).toBe('edit,copy,convertToReturn'));
  expect(v().endRefusal).toBe('ret_deleteFirst');
  // Both actions are tried although they are no longer offered: the menu may have been opened before another device
  // saved the return.
  for (const end of ['cancel', 'remove'] as const) {
    // The typed reason belongs to cancellation alone; deletion passes none to the finalizer.
    // Setting it in both rounds just keeps the loop uniform.
    act(() => v().actions[end].openFor(doc));
    act(() => v().actions.cancel.setReason('Torn'));
    // Compared in part, because a failed result also carries the caught `error`.
    expect(await act(() => v().actions[end].submit())).toMatchObject({ ok: false, message: 'ret_deleteFirst' });
  }
  await returnGoods('rest', '6');
  await waitFor(() => expect(rightsOf(v())).toBe('edit,copy'));
  // Deleting both returns brings back all five rights, so the block depends on the returns that
  // exist now and leaves no trace on the sale.
  await books.finalizer.deleteInvoice('part');
  await books.finalizer.deleteInvoice('rest');
  await waitFor(() => expect(rightsOf(v())).toBe('edit,copy,cancel,delete,convertToReturn'));
});

test('a user who may not cancel a challan is told so, even if the app itself opens the question', async () => {
  const books = await openDocumentsShop({ without: [Perm.salesCancel] });
  await books.book('c', 'challan');
  const commands = books.use(() => useSaleCommands());
  // `canCancel` here is for a sale, the default type of `useSaleActions`. The question itself
  // checks the type of its own document, the challan, and the missing permission covers both.
  await waitFor(() => expect(commands.current.a.canCancel).toBe(false));
  act(() => commands.current.cancel({ id: 'c', docType: 'challan', number: '1' }));
  expect(commands.current.a.cancel.open).toBe(false);
  expect(snackbar.current()).toMatchObject({ tone: 'danger', message: english.sales_err_mayNotCancel });
});

// Four orders hold the same advance of ₹50.00, but only `waits` may be mentioned: `other` has
// another party, `firm` another firm, and the advance of `used` has gone into its own bill.
test('an open bill mentions advances on other orders of its party', async () => {
  const books = await openDocumentsShop();
  await books.book('bill', 'purchase');
  const { v } = await openView(books, 'bill');
  expect(v().view?.waitingAdvances).toEqual([]);
  const advance = { receivedRows: [{ id: 'row', mode: 'cash', amountMinor: 5_000n }] } as const;
  await books.book('waits', 'purchase_order', advance);
  await books.book('other', 'purchase_order', { ...advance, partyId: shop.trader });
  await books.book('firm', 'purchase_order', { ...advance, firmId: shop.otherFirmId });
  await books.book('used', 'purchase_order', advance);
  const billed = { receivedRows: [{ mode: 'advance', amountMinor: 5_000n }] } as const;
  await books.book('itsBill', 'purchase', { ...billed, conversion: { sources: ['used'], bulk: false } });
  const { number } = await books.db.get("SELECT number FROM invoices WHERE id = 'waits'");
  // Compares the whole list, so an advance from one of the other three orders would fail it.
  await waitFor(() =>
    expect(v().view?.waitingAdvances).toEqual([{ number, amount: '₹50.00', message: 'sales_advanceOnOrder' }]),
  );
  // Cancelling the order must also take its mention off the bill that is still open.
  await books.finalizer.cancelInvoice('waits', 'For another bill');
  await waitFor(() => expect(v().view?.waitingAdvances).toEqual([]));
});

test('in a locked month, estimates, orders and challans can still be cancelled, unless the bank has their cheque', async () => {
  const books = await openDocumentsShop();
  const march = { docDate: '2025-03-10' };
  const cheque = { ...march, receivedRows: [{ id: 'row', mode: 'cheque', amountMinor: 5_000n }] } as const;
  for (const docType of ['estimate', 'challan', 'sale_order', 'purchase_order', 'sale'] as const) {
    await books.book(docType, docType, march);
  }
  // Both orders are paid by a cheque of 5,000 paise that is then deposited. `sourceId` and `rowId`
  // tie the deposit to that one received row, which is why the row needs a fixed id.
  for (const id of ['banked', 'billed']) {
    await books.book(id, 'sale_order', cheque);
    const { orgId, companyId, bankId: toBankAccountId } = shop;
    const deposit = { orgId, companyId, toBankAccountId, kind: 'cheque_deposit', date: '2025-03-12' } as const;
    await books.finalizer.saveTransfer({ ...deposit, amountMinor: 5_000n, cheque: { sourceId: id, rowId: 'row' } });
  }
  const openRights = async (id: string) => {
    const { v } = await openView(books, id);
    return [rightsOf(v()), v().endRefusal];
  };
  // Before the lock, the deposited cheque alone already rules out cancelling and deleting, while
  // editing stays possible.
  expect(await openRights('banked')).toEqual(['edit,copy', 'chq_err_deleteClosed']);

  // Locks the days before 1 April, so the documents of 10 March fall into the locked period.
  await addSetting(books.db, 'tax.lock_before', '2025-04-01');
  for (const id of ['estimate', 'challan', 'sale_order', 'purchase_order']) {
    // The lock takes away editing and deleting but leaves cancelling. The cancellation below is
    // really carried out, so the right is not merely displayed.
    expect(await openRights(id)).toEqual(['copy,cancel', null]);
    expect((await openView(books, id)).v().lockedDay?.message).toBe('err_lockedDayEnds');
    await books.finalizer.cancelInvoice(id, 'Given up');
  }
  // A sale loses cancelling as well, unlike the four types above; copying and returning remain.
  expect(await openRights('sale')).toEqual(['copy,convertToReturn', null]);
  expect(await openRights('banked')).toEqual(['copy', 'src_err_chequeHolds']);
  const advance = { receivedRows: [{ mode: 'advance', amountMinor: 5_000n }] } as const;
  // The bill is booked without the March date and can still be edited. It cannot be ended, because
  // the advance it uses came from the deposited cheque of its order.
  await books.book('bill', 'sale', { ...advance, conversion: { sources: ['billed'], bulk: false } });
  expect(await openRights('bill')).toEqual(['edit,copy,convertToReturn', 'chq_err_deleteClosed']);
});

test('a bill that the editor would refuse offers no edit', async () => {
  const books = await openDocumentsShop();
  await books.book('s', 'sale');
  // Writes the rate straight into the table. Only editing is lost: the document can still be
  // copied, ended and returned.
  await books.db.execute("UPDATE invoices SET exchange_rate = '83'");
  expect(rightsOf((await openView(books, 's')).v())).toBe('copy,cancel,delete,convertToReturn');
});

// 10 pieces at ₹100.00 make 1,000.00, and 18% tax adds 180.00, for a total of 1,180.00. Under
// reverse charge that tax is not owed to the other party, so 1,000.00 is payable.
test.each(['purchase', 'debit_note'] as const)(
  'a %s under reverse charge shows its tax separately',
  async (docType) => {
    const books = await openDocumentsShop();
    await books.book('p', docType, { reverseCharge: true, lines: [line('plain', '10')] });
    expect((await openView(books, 'p')).v().view).toMatchObject({
      subtotal: { value: '1000.00' },
      taxIncluded: false,
      reverseCharge: { total: { value: '1180.00' }, tax: { value: '180.00' }, payable: { value: '1000.00' } },
    });
  },
);

test('a page stays in its loading state until all of its document is there, and runs as many queries for 200 lines as for one', async () => {
  const books = await openDocumentsShop();
  await books.book('short', 'purchase');
  // A line without an item and of kind `charge` must appear among the charges, so 201 stored lines
  // give 200 lines and one charge.
  const freight = { kind: 'charge', description: 'Freight', gstRate: toDecimal('0') } as const;
  const lines = Array.from({ length: 200 }, () => line('plain', '1', { discountPct: toDecimal('5') }));
  await books.book('long', 'purchase', {
    partyId: shop.trader,
    lines: [...lines, line('plain', '1', { ...freight, itemId: null })],
  });
  // A set keeps distinct states in the order they first appeared, so repeated renders with the
  // same state do not matter. A half-loaded state, or the old document shown under the new id,
  // would add an entry and fail the comparison.
  const frames = new Set<string>();
  const hook = renderHook(
    (id: string | null) => {
      const v = useSaleView(id, { navigate: vi.fn() });
      frames.add(`${id}: ${v.isLoading ? 'loading' : `${v.view?.id} ${v.status?.status}`}`);
      return v;
    },
    { wrapper: books.wrapper, initialProps: null as string | null },
  );
  // Lets the hook settle without a document first, so that the queries of this start are not mixed
  // with those of the first document. The states seen so far are then dropped.
  await books.queriesAtRest();
  expect(rightsOf(hook.result.current)).toBe('');
  frames.clear();
  const counts = [];
  for (const id of ['short', 'long']) {
    hook.rerender(id);
    await waitFor(() => expect(hook.result.current.view?.id).toBe(id));
    counts.push((await books.queriesAtRest()).length);
  }
  expect([...frames]).toEqual(['short: loading', 'short: short unpaid', 'long: loading', 'long: long unpaid']);
  // Equal counts for 1 line and for 200 show that no query is run per line.
  expect(counts[1]).toBe(counts[0]);
  const { view } = hook.result.current;
  expect(view?.lines).toHaveLength(200);
  // ₹100.00 less 5% is 95.00, and 18% tax of 17.10 makes 112.10.
  expect(view?.lines[0]).toMatchObject({ qty: '1', taxRate: '18', discountPct: '5.00', amount: { value: '112.10' } });
  expect(view?.charges).toMatchObject([{ name: 'Freight', rate: null, amount: { value: '100.00' } }]);
});

// `filed` has a message of its own, while `audit` gets the general one. The rights are the same
// for both.
test.each([
  ['filed', 'sales_locked_filed'],
  ['audit', 'sales_locked_other'],
])('a sale locked as "%s" can be copied and returned, but not changed', async (reason, message) => {
  const books = await openDocumentsShop();
  await books.book('s', 'sale');
  await books.db.execute('UPDATE invoices SET locked_reason = ?', [reason]);
  const { v } = await openView(books, 's');
  expect([rightsOf(v()), v().lockedMessage]).toEqual(['copy,convertToReturn', message]);
});

// Each row gives the type, the permissions taken away, the rights left and the routes opened. An
// expense can still be edited without `purchasesAmend`.
test.each([
  ['credit_note', [], 'edit,copy,delete', ['/sales/d?edit=1', '/sales/new?copy=d']],
  ['expense', [Perm.purchasesAmend], 'edit,copy,cancel,delete', ['/purchases/d?edit=1', '/purchases/new?copy=d']],
  ['estimate', [Perm.salesAmend, Perm.salesEstimate], 'cancel,delete', []],
] as const)('a %s without %j allows %s', async (docType, without, rights, routes) => {
  const books = await openDocumentsShop({ without });
  await books.book('d', docType);
  const { v, navigate, doc } = await openView(books, 'd');
  // Calls both actions whether or not they are offered. They check the rights themselves, so the
  // estimate opens no route at all.
  v().actions.edit(doc);
  v().actions.copy(doc);
  expect([rightsOf(v()), navigate.mock.calls.flat()]).toEqual([rights, routes]);
});

// What counts is the registration at the time of the purchase, not the present one: `claimed`
// keeps its credit after the firm was unregistered for a while, and `p` gains none when the firm
// registers again.
test('input tax credit is shown only on purchases of a firm with a GSTIN', async () => {
  const books = await openDocumentsShop();
  const itcOf = async (id: string) => (await openView(books, id)).v().view?.lines.map(({ itc }) => itc);
  await books.book('claimed', 'purchase');
  await register(books.db, 'unregistered');
  await books.book('p', 'purchase');
  await books.book('e', 'expense', { partyId: shop.supplier });
  await register(books.db, 'regular');
  // The purchase "p" was made while the firm had no GSTIN. It had no input tax credit, so its return has none to give
  // back.
  await books.book('r', 'debit_note', { refInvoiceId: 'p' });
  for (const id of ['p', 'e', 'r']) expect(await itcOf(id), id).toEqual([null]);
  // Documents of older app versions do not store the GST scheme.
  await books.db.execute("UPDATE invoices SET agreed = NULL WHERE id IN ('claimed', 'p')");
  expect([await itcOf('claimed'), await itcOf('p')]).toEqual([['purchase_itc_input'], [null]]);
});

// Without the right to edit, `run` falls through to `storedViewPath`, hence a plain path without
// `?edit=1`.
test('"View" of an estimate that was billed opens its page, since it can no longer be edited', async () => {
  const books = await openDocumentsShop();
  await books.book('e', 'estimate');
  await books.book('s', 'sale', { conversion: { sources: ['e'], bulk: false } });
  const navigate = vi.fn();
  const menu = books.use(() =>
    useDocRowMenu({ source: 'invoice', id: 'e', docType: 'estimate', number: '' }, { navigate }),
  );
  await waitFor(() => expect(menu.current.ready).toBe(true));
  expect(menu.current.items.map(({ action }) => action).join()).toBe(
    'view,cancel,delete,duplicate,openPdf,preview,print,history',
  );
  // `print` returns false because the caller has to run it, and so it adds no second call to
  // `navigate`.
  expect([menu.current.run('view'), menu.current.run('print')]).toEqual([true, false]);
  expect(navigate.mock.calls).toEqual([['/sales/estimates/e']]);
});

// Stored totals are in paise: `'-50'` is -0.50, and 11,800.7 becomes 118.00 because the fraction
// is dropped, where rounding would give 118.01. The text `'118.00'` is not read as paise and gives
// no total, like a revision without a snapshot.
test('an earlier revision shows its total only if that is in whole paise, and its time in the time zone of the device', () => {
  const totalOf = (stored: string | number | null) => {
    const snapshot = stored === null ? null : { invoice: { grand_total_minor: stored }, lines: [] };
    return revisionView({ id: 'r', revision: 1, changedBy: null, changedAt: '', snapshot }).grandTotal?.value;
  };
  expect([11_800.7, '-50', '118.00', null].map(totalOf)).toEqual(['118.00', '-0.50', undefined, undefined]);
  // The date is built from local parts, with months counted from 0, so 2 is March. Turning it into
  // UTC text and back must give the same local time in whichever zone the test runs.
  expect([new Date(2025, 2, 31, 0, 7).toISOString(), null].map(momentText)).toEqual(['31/03/2025, 12:07 AM', '']);
});
