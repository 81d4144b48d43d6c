import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import type { ReactElement } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { addMonths, todayIso } from '@/core/calendar/calendar';
import { english } from '@/core/messages/english';
import { RejectionHandler } from '@/core/sync/rejections';
import { line, paymentInput, refused } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import { type DocumentsShop, openDocumentsShop } from '@/features/documents/testing';
import { shownMessage } from '@/features/parties/testing';
import { router } from '@/ui/testing/router';
import { CashInHandScreen } from '../cashbank/transactions/CashInHandScreen';
import { PartyDetailScreen } from '../parties/detail/PartyDetailScreen';
import { PaymentDetailScreen } from '../payments/view/PaymentDetailScreen';
import { DateBox } from '../shared/lists/DateBox';
import { ExpensesScreen } from './expenses/ExpensesScreen';
import { SalesScreen } from './list/SalesScreen';
import { SaleDetailScreen } from './view/SaleDetailScreen';

vi.mock('../shared/lists/DateBox', { spy: true });
beforeEach(() => void vi.clearAllMocks());

const show = ({ wrapper }: DocumentsShop, page: ReactElement) => render(page, { wrapper });
const button = async (name: string | RegExp) => (await screen.findAllByRole('button', { name })).at(-1) as HTMLElement;
const press = async (name: string | RegExp) => fireEvent.click(await button(name));
const openMenu = async (name: RegExp) => fireEvent.contextMenu(await button(name));
const offered = (name: string | RegExp) => screen.queryAllByRole('button', { name }).length > 0;
const card = (name: string) => screen.getByRole('group', { name }).textContent;

test('the row and the page of a sale show the same balance after points, money, a payment and a set-off', async () => {
  const books = await openDocumentsShop({ settings: { 'loyalty.enabled': true } });
  const partyId = shop.trader;
  await addRow(books.db, 'loyalty_ledger', {
    id: 'gift',
    party_id: partyId,
    kind: 'adjust',
    points_c: 10_000,
    entry_date: '2025-01-01',
  });
  await books.book('p', 'purchase', { partyId, supplierBillNo: 'R-7', lines: [line('plain', '5')] });
  await books.book('s', 'sale', {
    partyId,
    lines: [line('plain', '10')],
    loyaltyPointsC: 10_000n,
    receivedRows: [{ mode: 'cash', amountMinor: 20_000n }],
    billLinks: [{ invoiceId: 'p', amountMinor: 18_000n }],
  });
  await books.finalizer.finalizePayment(
    paymentInput(30_000n, { partyId, links: [{ invoiceId: 's', amountMinor: 30_000n }] }),
  );

  const list = show(books, <SalesScreen />);
  await screen.findByText('Partial · ₹400.00');
  screen.getByText('₹100.00 paid with points');
  await press(/^Ravi, .*₹1,180.00/);
  expect(router.push).toHaveBeenLastCalledWith('/sales/s');
  list.unmount();

  show(books, <SaleDetailScreen id="s" />);
  await screen.findByText(/^Part/);
  expect([card('Received'), card('Balance')]).toEqual([
    'Received₹680.00Payments received',
    'Balance₹400.00No due date',
  ]);
  for (const amount of ['₹200.00', '₹300.00']) screen.getByText(amount);
  await press('Purchase bill · R-7, ₹180.00');
  expect(router.push).toHaveBeenLastCalledWith('/purchases/p');
});

test('a shop whose bills are all from last month is offered to see them, not to make its first bill', async () => {
  const books = await openDocumentsShop();
  show(books, <SalesScreen />);
  await screen.findByText('No sales yet');
  expect(screen.getAllByRole('button', { name: 'New sale bill' })).toHaveLength(1);

  await books.book('old', 'sale', { docDate: addMonths(todayIso(), -1) });
  await screen.findByText('Nothing matches');
  expect([screen.queryByText('No sales yet'), offered('New sale bill')]).toEqual([null, true]);
  await press(/^All/);
  expect(offered('Clear filters')).toBe(false);
  await button(/^Asha, /);
});

test('on the first of a month, the bill of yesterday is still found by its number', async () => {
  const books = await openDocumentsShop();
  await books.book('old', 'sale', { docDate: addMonths(todayIso(), -1) });
  await books.db.execute("UPDATE invoices SET number = 'INV-77'");
  show(books, <SalesScreen />);
  fireEvent.change(await screen.findByRole('textbox'), { target: { value: 'INV-77' } });
  await press('Search all time');
  await button(/^Asha, INV-77/);
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('INV-77');
});

test('an owner who has turned off estimates is sent to the settings, not told to ask the owner', async () => {
  const books = await openDocumentsShop({ settings: { 'txn.estimate': false } });
  show(books, <SalesScreen docType="estimate" />);
  await screen.findByText('This type of document is turned off in Settings');
  expect(screen.queryByText(/^You don't have permission/)).toBeNull();
  await press('Settings');
  expect(router.push).toHaveBeenLastCalledWith('/settings?section=txn');
});

test('a list that cannot be read says so, and a new bill or a typed letter renders no other row', async () => {
  const books = await openDocumentsShop();
  for (const id of 'abcefghij') await books.book(id, 'sale', { receivedRows: [{ mode: 'cash', amountMinor: 100n }] });
  const repairReads = books.breakReads('window_offset');
  show(books, <SalesScreen />);
  await screen.findByText('Something went wrong. Try again.');
  repairReads();
  await press(/^(Retry|Try again)/);
  await screen.findByText('9 bills');
  await books.queriesAtRest();

  vi.mocked(DateBox).mockClear();
  await act(() =>
    books.finalizer.finalizePayment(paymentInput(800n, { links: [{ invoiceId: 'b', amountMinor: 800n }] })),
  );
  await screen.findByText('Partial · ₹109.00');
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'a' } });
  expect(DateBox).toHaveBeenCalledOnce();
  await books.book('d', 'sale');
  await screen.findByText('Unpaid · ₹118.00');
  // Besides the new row, only a few others are rendered, e.g. the former first row, because its corners change.
  expect(vi.mocked(DateBox).mock.calls.length).toBeLessThanOrEqual(6);
});

test('without the right to cancel purchases, neither page, row nor party offers to delete one', async () => {
  const books = await openDocumentsShop({ without: [Perm.purchasesCancel] });
  await books.book('p', 'purchase');
  const places: [ReactElement, RegExp | null][] = [
    [<SaleDetailScreen key="page" id="p" />, null],
    [<SalesScreen key="list" family="purchases" />, /₹118.00/],
    [<PartyDetailScreen key="party" id={shop.supplier} />, /^Purchase /],
  ];
  for (const [place, row] of places) {
    const { unmount } = show(books, place);
    if (row) await openMenu(row);
    await button('Duplicate');
    expect(offered(/^(Delete|Delete Bill|Cancel Bill)$/)).toBe(false);
    unmount();
  }
});

test('without the right to see costs, a purchase opens no form that would show its prices', async () => {
  const books = await openDocumentsShop({ without: [Perm.costView] });
  await books.book('p', 'purchase');
  show(books, <SaleDetailScreen id="p" />);
  await button('Delete Bill');
  expect(offered(/^(Edit|Duplicate|Convert to Return)$/)).toBe(false);
});

test('a refused cancellation keeps its reason, and the page of a bill deleted elsewhere has a way back', async () => {
  const books = await openDocumentsShop();
  await books.book('s', 'sale');
  vi.spyOn(books.finalizer, 'cancelInvoice').mockRejectedValueOnce(refused('cheque_closed'));
  show(books, <SaleDetailScreen id="s" />);
  await press('Cancel Bill');
  const reason = () => screen.getByRole<HTMLTextAreaElement>('textbox');
  await screen.findByRole('textbox');
  fireEvent.change(reason(), { target: { value: 'Wrong party' } });
  await press('Cancel Bill');
  await within(screen.getByRole('dialog')).findByText(/cheque must first be re-opened/);
  expect(reason().value).toBe('Wrong party');

  await act(() => books.finalizer.deleteInvoice('s'));
  await screen.findByText('Bill not found');
  await press(/^Cancel Sale .*\?$/);
  await press('Back');
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/sales');
});

test.each([
  ['sale_order', 'Order'],
  ['challan', 'Challan'],
  ['credit_note', 'Credit Note'],
] as const)(
  'the buttons that cancel or delete a %s name its type, on its page and in its list',
  async (docType, kind) => {
    const books = await openDocumentsShop();
    await books.book('d', docType);
    const places: [ReactElement, RegExp | null][] = [
      [<SaleDetailScreen key="page" id="d" />, null],
      [<SalesScreen key="list" docType={docType} />, /₹118.00/],
    ];
    for (const [place, row] of places) {
      const { unmount } = show(books, place);
      if (row) await openMenu(row);
      await button(`Delete ${kind}`);
      expect(offered(`Cancel ${kind}`)).toBe(docType !== 'credit_note');
      unmount();
    }
  },
);

test.each([[], [Perm.salesCancel]])(
  'a challan whose goods were all returned is cancelled, not billed (missing right: %s)',
  async (...without) => {
    const books = await openDocumentsShop({ without });
    await books.book('c', 'challan');
    show(books, <SaleDetailScreen id="c" />);
    await press('Convert to Sale');
    fireEvent.change(await screen.findByRole('textbox'), { target: { value: '1' } });
    await press('Done');
    if (without.length === 0) await screen.findByText(/^Cancel Delivery challan .*\?$/);
    else await waitFor(() => expect(shownMessage()).toMatch(/^You are not allowed to cancel this/));
    expect(router.push).not.toHaveBeenCalled();
  },
);

test('the page of a bill that the server has refused links to the reason', async () => {
  const books = await openDocumentsShop();
  await books.book('s', 'sale');
  show(books, <SaleDetailScreen id="s" />);
  await button('Cancel Bill');
  const handler = new RejectionHandler({ db: books.db, deviceId: shop.deviceId });
  await act(() => handler.handle({ id: 'r', document_id: 's', doc_type: 'sale', reason: 'period_locked' }));
  await screen.findByText('Sent back by the server');
  await press('See why');
  expect(router.push).toHaveBeenCalledExactlyOnceWith('/rejections');
});

test("the menu of a party's bill prints, shows the history and deletes once", async () => {
  const books = await openDocumentsShop();
  await books.book('s', 'sale');
  show(books, <PartyDetailScreen id={shop.customer} />);
  for (const entry of ['Open PDF', 'Preview as Delivery Challan', 'Convert to Return']) {
    await openMenu(/^Sale /);
    await press(entry);
  }
  const routes = ['/sales/s/print?run=pdf', '/sales/s/print?as=challan&run=view', '/sales/returns/new?returnOf=s'];
  expect(router.push.mock.calls.flat()).toEqual(routes);
  await openMenu(/^Sale /);
  await press('View History');
  await screen.findByRole('heading', { name: 'View History' });
  await press('View History');

  await openMenu(/^Sale /);
  await press('Delete');
  const confirm = await button('Delete');
  fireEvent.click(confirm);
  fireEvent.click(confirm);
  await waitFor(() => expect([shownMessage(), offered(/^Sale /)]).toEqual([expect.stringMatching(/ deleted$/), false]));
});

test('expenses are read when their category is opened, and a refused deletion shows its reason', async () => {
  const books = await openDocumentsShop();
  await books.db.execute("UPDATE accounts SET group_code = 'G_INDIRECT_EXPENSES' WHERE code = 'RENT'");
  await books.book('x', 'expense', { paymentMode: 'cash' });
  show(books, <ExpensesScreen top={null} />);
  await button(/^Rent/);
  expect((await books.queriesAtRest()).filter((query) => query.includes('window_offset'))).toEqual([]);

  await press(/^Rent/);
  await press('Delete Expense Category');
  // The question only opens once the category is loaded: an earlier answer would do nothing, without a message.
  expect(screen.queryByText(/^Do you want to delete/)).toBeNull();
  await screen.findByText(/^Do you want to delete this expense category\?/);
  fireEvent.click(screen.getAllByRole('button', { name: 'Delete Expense Category' }).at(-1) as HTMLElement);
  await waitFor(() => expect(shownMessage()).toMatch(/Expenses were entered/));

  vi.spyOn(books.finalizer, 'deleteInvoice').mockRejectedValueOnce(refused('cheque_closed'));
  await press(/Cash · Paid/);
  await press('Delete Expense');
  await screen.findByText(/^The ₹118.00 paid on .* will be put back into Cash/);
  screen.getByText(english.exp_deleteNotice);
  for (const message of [/cheque must first be re-opened/, /^Expense deleted$/]) {
    await press('Delete');
    await waitFor(() => expect(shownMessage()).toMatch(message));
  }
  await screen.findByText('No expenses yet');
});

test('a saved expense item can be corrected', async () => {
  const books = await openDocumentsShop();
  await addRow(books.db, 'expense_items', { id: 'tea', name: 'Tee', price: '10', tax_code: 'none' });
  show(books, <ExpensesScreen top={null} />);
  fireEvent.click(await screen.findByRole('radio', { name: 'Items' }));
  for (const name of [/^Tee/, 'Edit']) await press(name);
  fireEvent.change(await screen.findByRole('textbox', { name: /^Item name/i }), { target: { value: 'Tea' } });
  await press('Save');
  await button(/^Tea/);
});

test("an expense's page names its category", async () => {
  const books = await openDocumentsShop();
  await books.book('x', 'expense');
  show(books, <SaleDetailScreen id="x" docType="expense" />);
  await screen.findByText('Expense Category');
  await screen.findByText('Rent');
});

test('a bill, a payment and a transfer of a locked month offer no change, and say why', async () => {
  const books = await openDocumentsShop();
  const docDate = '2025-06-15';
  await books.book('bill', 'sale', { docDate });
  await books.finalizer.finalizePayment(paymentInput(5_000n, { payDate: docDate }), { id: 'paid' });
  const deposit = { kind: 'cash_to_bank', amountMinor: 1_000n, date: docDate, toBankAccountId: shop.bankId } as const;
  await books.finalizer.saveTransfer({ ...books.owner, ...deposit });
  const pages = [
    [<SaleDetailScreen id="bill" key="" />, ['Edit', 'Cancel Bill', 'Delete Bill']],
    [<PaymentDetailScreen id="paid" key="" />, ['Edit', 'Cancel payment-in', 'Delete payment-in']],
  ] as const;
  const reason =
    "15/06/2025 is in a locked period. This entry can't be changed. You can change entries dated 01/07/2025 or later.";
  for (const lock of ['', '2025-07-01']) {
    await books.set({ 'tax.lock_before': lock });
    for (const [page, changes] of pages) {
      const { unmount } = show(books, page);
      await button('Print');
      expect(changes.filter(offered)).toEqual(lock ? [] : changes);
      expect(screen.queryByText(reason) !== null).toBe(lock !== '');
      unmount();
    }
    const { unmount } = show(books, <CashInHandScreen top={null} adjustOnOpen={false} />);
    await openMenu(/^Cash Deposit/);
    await button('View History');
    expect(offered('Delete')).toBe(!lock);
    expect(screen.queryByText(reason) !== null).toBe(lock !== '');
    unmount();
  }
});
