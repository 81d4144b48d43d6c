import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import type { ReactElement } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { kelvara } from '@/core/products/kelvara';
import { ProductProvider } from '@/core/products/productProvider';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { type CounterOptions, openCounter } from '@/features/documents/editor/testing';
import { Input } from '@/ui/fields/Input';
import { PickerField } from '@/ui/fields/PickerField';
import { snackbar } from '@/ui/sheets/snackbar';
import { leave, router, useLocalSearchParams } from '@/ui/testing/router';
import { DocNewRoute } from '../routes/DocNewRoute';
import { DocViewRoute } from '../routes/DocViewRoute';
import { EditExpense, NewExpense } from '../routes/ExpenseRoutes';
import { lineTrackingSummary } from './lines/lineTrackingSummary';

vi.mock('@/ui/fields/Input', { spy: true });
vi.mock('@/ui/fields/PickerField', { spy: true });
// Spied on to count renders, since the card of a line calls this function once for each render.
vi.mock('./lines/lineTrackingSummary', { spy: true });

vi.setConfig({ testTimeout: 30_000 });
beforeEach(() => {
  vi.clearAllMocks();
  snackbar.hide();
});

type Counter = Awaited<ReturnType<typeof openCounter>>;
type Name = string | RegExp;

// Replaces `getByRole`, which takes seconds on a long bill.
const named = (selector: string, name: Name) =>
  [...document.querySelectorAll<HTMLElement>(selector)].findLast((one) => {
    const text = one.getAttribute('aria-label') ?? one.textContent;
    return typeof name === 'string' ? text === name : name.test(text);
  });
const findControl = (selector: string, name: Name) =>
  waitFor(() => named(selector, name) ?? Promise.reject(new Error(`no ${name}`)), { timeout: 10_000 });
const press = async (name: Name) => fireEvent.click(await findControl('button, [role=radio], [role=checkbox]', name));
const box = (name: string) => named('input, textarea', name) as HTMLInputElement;
const type = (name: string, value: string) => fireEvent.change(box(name), { target: { value } });
const expectMessage = (message: string) => waitFor(() => expect(snackbar.current()?.message).toBe(message));

function show({ wrapper }: Counter, route: ReactElement, params: Record<string, string> = {}) {
  useLocalSearchParams.mockReturnValue(params);
  render(<ProductProvider product={kelvara}>{route}</ProductProvider>, { wrapper });
}

async function newCashSale(settings: CounterOptions['settings'] = {}) {
  const counter = await openCounter({ settings });
  show(counter, <DocNewRoute docType="sale" />);
  await press('Cash');
  await press('Add item');
  return counter;
}

test('a key press renders only what it changes, however long the bill is', async () => {
  const counter = await openCounter();
  await counter.book('bill', 'sale', { lines: Array.from({ length: 200 }, (_, n) => line('soap', `${n + 1}`)) });
  show(counter, <DocViewRoute docType="sale" />, { id: 'bill', edit: '1' });
  await press('More fields');

  async function drawnBy(name: string, text: string) {
    await act(() => counter.db.getAll('SELECT 1'));
    vi.clearAllMocks();
    type(name, text);
    const boxes = vi.mocked(Input).mock.calls.map(([{ value }]) => value);
    const pickers = vi.mocked(PickerField).mock.calls.map(([{ label }]) => label);
    return { cards: vi.mocked(lineTrackingSummary).mock.calls.length, boxes, pickers };
  }

  const inNotes = await drawnBy('Description', 'T');
  expect(inNotes).toMatchObject({ cards: 0, pickers: [] });
  // The notes are rendered together with the few text boxes beside them, but not with the whole form.
  expect(inNotes.boxes.length).toBeLessThan(document.querySelectorAll('input, textarea').length / 2);

  await press(/, 100 × /);
  const inLine = await drawnBy('Qty', '7');
  // In the form below the sheet, only the round-off box is rendered, because its amount depends on the total.
  const sheet = screen.getByRole('dialog');
  expect(inLine.cards).toBe(1);
  expect(inLine.boxes.length).toBeLessThanOrEqual(sheet.querySelectorAll('input').length + 1);
  expect(inLine.pickers).toEqual(['Item', 'Unit', 'Tax']);

  fireEvent.click(within(sheet).getByText('Close'));
  await press('Add item');
  expect(await drawnBy('Search or choose an item', 's')).toEqual({ cards: 0, boxes: ['s'], pickers: [] });
});

const closeSheet = () => fireEvent.click(document.querySelector('[role=dialog] button') as Element);

test('a price stays as it is typed, and is shortened once its box is left', async () => {
  await newCashSale();
  await press(/^Soap/);
  type('Price', '');
  for (const key of '8.47457627') type('Price', box('Price').value + key);
  expect(box('Price').value).toBe('8.47457627');
  fireEvent.blur(box('Price'));
  expect(box('Price').value).toBe('8.47');
});

test('a new line whose sheet was closed shows as the last card, and can be removed', async () => {
  await newCashSale();
  await press(/^Soap/);
  type('Price', '50');
  closeSheet();
  expect(screen.getByText('1 PCS × ₹50.00 · 18%')).toBeTruthy();
  expect(screen.getAllByText('₹59.00')).toHaveLength(2);

  await press('Soap, 1 × ₹50.00');
  await press('Remove item');
  expect(screen.getByText('Items: 0 · Qty: 0')).toBeTruthy();
});

test('the card of a line says that its corrected batch is not in stock, and which batch it had', async () => {
  const counter = await openCounter({ settings: { 'item_fields.batch': true, 'item_fields.mrp': true } });
  const lines = [line('syrup', '1', { batch: { batchNo: 'B1', mrp: '90' } })];
  await counter.book('bought', 'purchase', { lines });
  await counter.book('bill', 'sale', { lines });
  show(counter, <DocViewRoute docType="sale" />, { id: 'bill', edit: '1' });
  await press(/, 1 × /);
  type('MRP', '95');
  closeSheet();
  await screen.findByText('This batch is not in stock. Chosen before: Batch No. B1 · MRP 90.00');
});

test('a bill with a tracked item whose batch was not entered says so, before and after it is saved', async () => {
  await newCashSale({ 'item_fields.batch': true, 'item.low_stock_dialog': false });
  await press(/^Syrup/);
  await press('Cancel');
  closeSheet();
  await screen.findByText('1 item has no batch');
  await press('Save');
  await expectMessage('1 item has no batch');
});

test('the profit of a line shows while its price is typed, and then on its card', async () => {
  await newCashSale({ 'sale.show_profit': true, 'sale.col_item_code': true });
  await press(/^Soap/);
  const sheet = screen.getByRole('dialog');
  type('Price', '70');
  expect(within(sheet).getByText('Profit ₹10.00')).toBeTruthy();
  type('Price', '50');
  expect(within(sheet).getByText('Loss ₹10.00')).toBeTruthy();
  closeSheet();
  expect(named('button', 'Soap, 1 × ₹50.00')?.textContent).toContain('Loss ₹10.00 · soap');
});

test('the balance shows above "Save" when items are added to a bill that was paid in full', async () => {
  const counter = await openCounter();
  show(counter, <DocNewRoute docType="sale" />);
  await press('Add item');
  await press(/^Soap/);
  type('Price', '50');
  closeSheet();
  fireEvent.click(await findControl('[role=switch], [type=checkbox]', 'Received in full'));
  expect(screen.getAllByText('Balance due')).toHaveLength(1);
  await press(/^Soap/);
  type('Qty', '2');
  expect(screen.getAllByText('Balance due').map(({ nextSibling }) => nextSibling?.textContent)).toEqual([
    '₹59.00',
    '₹59.00',
  ]);
});

test.each([
  ['sale_order', 'Whole amount received in advance'],
  ['purchase_order', 'Whole amount paid in advance'],
] as const)(
  'the switch of a %s says that it fills in the whole amount, and gives a typed advance back',
  async (docType, label) => {
    const counter = await openCounter({ settings: { 'txn.orders': true } });
    show(counter, <DocNewRoute docType={docType} />);
    await press('Add item');
    await press(/^Soap/);
    type('Price', '100');
    closeSheet();
    await waitFor(() => expect(screen.getByText('Advance')).toBeTruthy());
    type('Amount', '50');
    for (const amount of ['118.00', '50']) {
      fireEvent.click(await findControl('[role=switch], [type=checkbox]', label));
      await waitFor(() => expect(box('Amount').value).toBe(amount));
    }
  },
);

test('a refused save opens the folded fields for their error and loses nothing; "Save & new" stays in the editor', async () => {
  const charges = JSON.stringify([{ name: 'Packing', on: true, sac: '', rate: null }]);
  const { bills } = await newCashSale({ 'sale.additional_charges': true, 'sale.charges': charges });
  await press(/^Soap/);
  await press('Add');
  await press('More fields');
  type('PO date', '2025-02-30');
  // While an amount is being typed, its box keeps the text as it is, e.g. "0.".
  for (const text of ['0', '0.', '0.5']) {
    type('Packing', text);
    expect(box('Packing').value).toBe(text);
  }
  await press('More fields');
  await press('Save');
  await expectMessage('Enter a valid date');
  expect([box('PO date').value, box('Packing').value]).toEqual(['30/02/2025', '0.5']);
  act(() => void expect(leave()).toBe(false));
  await press('Keep editing');

  type('PO date', '');
  type('Round-off amount', '1-');
  await press('More fields');
  await press('Save');
  await findControl('input', 'Round-off amount');
  type('Round-off amount', '');
  await press('Save & new');
  await expectMessage('Sale 1 saved');
  expect(screen.getByText('Items: 0 · Qty: 0')).toBeTruthy();
  expect(router.replace).not.toHaveBeenCalled();
  expect(await bills('grand_total_minor')).toEqual([{ grand_total_minor: 11800 }]);
});

test('a charge can be added to a half-written bill: it is taxed, and offered on the next bill, too', async () => {
  const { bills, db } = await newCashSale();
  for (const name of [/^Soap/, 'Add', 'More fields']) await press(name);
  type('Description', 'By noon');
  await press('Add transport or another charge');
  await findControl('input', 'Name of the charge');
  type('Name of the charge', 'Delivery');
  fireEvent.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Save' }));
  await findControl('input', 'Delivery');
  type('Delivery', '50');
  expect(box('Description').value).toBe('By noon');
  await press('Save & new');
  await expectMessage('Sale 1 saved');
  expect(await bills('grand_total_minor, notes')).toEqual([{ grand_total_minor: 11800 + 5900, notes: 'By noon' }]);
  await press('More fields');
  expect(box('Delivery').value).toBe('');
  expect(await db.getAll("SELECT value FROM company_settings WHERE key = 'sale.additional_charges'")).toEqual([
    { value: 'true' },
  ]);
});

test('users who may not add a charge are told where charges are set up', async () => {
  const counter = await openCounter({ settings: { 'sale.additional_charges': true }, role: 'biller' });
  show(counter, <DocNewRoute docType="sale" />);
  await press('More fields');
  expect(await screen.findByText(/are set up in Settings → Additional charges/)).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Add transport or another charge' })).toBeNull();
});

test('closing the low stock question ignores its tick, and confirming it saves and closes the editor once', async () => {
  const counter = await openCounter();
  await counter.stock(shop.soap, '5');
  await counter.db.execute("UPDATE items SET min_stock = '5'");
  show(counter, <DocNewRoute docType="sale" />);
  for (const name of ['Cash', 'Add item', /^Soap/, 'Add', 'Save', "Don't warn anyone about low stock"])
    await press(name);
  expect(screen.getByText('• Soap')).toBeTruthy();
  expect(snackbar.current()).toBeNull();
  closeSheet();

  for (const name of ['Back', 'Save', 'Yes, save']) await press(name);
  await expectMessage('Sale 1 saved');
  const [bill] = await counter.bills('id');
  expect(router.replace.mock.calls).toEqual([[`/sales/${bill?.id}`]]);
});

test.each([
  ['Keep Order Open', ['4']],
  ['Close the Order', []],
])(
  'billing a part of an order asks whether to keep it open: closing saves nothing, and "%s" is followed',
  async (answer, left) => {
    const counter = await openCounter();
    await counter.book('order', 'sale_order', { lines: [line('plain', '10')] });
    show(counter, <DocNewRoute docType="sale" />, { from: 'order' });
    await press(/, 10 × /);
    type('Qty', '6');
    for (const name of ['Close', 'Save']) await press(name);
    await findControl('button', answer);
    closeSheet();
    expect([await counter.bills('id'), snackbar.current()]).toEqual([[], null]);

    for (const name of ['Save', answer]) await press(name);
    await expectMessage('Sale 1 saved');
    const next = await counter.open({ from: { sources: ['order'] } });
    const saved = await next.save();
    expect(saved.ok ? next.now().state.lines.map(({ qty }) => qty) : []).toEqual(left);
  },
);

test('an expired batch is named before the save, and "no" keeps the form', async () => {
  const { bills } = await newCashSale({ 'item_fields.batch': true, 'item_fields.expiry_date': true });
  for (const name of [/^Syrup/, 'Cancel']) await press(name);
  type('Batch No.', 'OLD');
  type('Exp. Date', '1/20');
  for (const name of ['Add', 'Save']) await press(name);
  await findControl('button', 'No, go back');
  expect(screen.getByRole('dialog').textContent).toContain('Syrup · OLD · 01/2020');
  await press('No, go back');
  expect(await bills('id')).toEqual([]);

  for (const name of ['Save', 'Yes, save']) await press(name);
  await expectMessage('Sale 1 saved');
});

test('a sale is set off against a credit note in the link sheet, which takes no more than is open', async () => {
  const counter = await openCounter({ settings: { 'sale.link_payments': true } });
  await counter.book('note', 'credit_note');
  await counter.book('bill', 'sale', { lines: [line('plain', '3')] });
  show(counter, <DocViewRoute docType="sale" />, { id: 'bill', edit: '1' });
  for (const name of ['Link Payment', /^Credit Note · /i]) await press(name);
  expect(box('Amount to link').value).toBe('118.00');
  type('Amount to link', '118.01');
  expect(named('button', 'Done')?.getAttribute('aria-disabled')).toBe('true');

  type('Amount to link', '100');
  await press('Done');
  expect(screen.getAllByText('₹254.00')).toHaveLength(2);
  await press('Save');
  await expectMessage('Sale 1 saved');
  expect(await counter.db.getAll('SELECT amount_minor FROM bill_links')).toEqual([{ amount_minor: 10_000 }]);
});

test('a batch date is applied when its box or its sheet is left, and an invalid one shows an error', async () => {
  await newCashSale({ 'item_fields.batch': true, 'item_fields.expiry_date': true });
  await press(/^Syrup/);
  await press('Cancel');
  type('Batch No.', 'B17');
  for (const [typed, shown, wrong] of [
    ['13/27', '13/27', true],
    ['3/0999', '3/0999', true],
    ['3/27', '03/2027', false],
  ] as const) {
    type('Exp. Date', typed);
    fireEvent.blur(box('Exp. Date'));
    expect([box('Exp. Date').value, screen.queryByText('Enter the date as mm/yy') !== null]).toEqual([shown, wrong]);
  }
  type('Exp. Date', '13/28');
  await press('Add');
  screen.getByText('Enter the date as mm/yy');
  type('Exp. Date', '4/28');
  await press('Add');
  await screen.findByText('Batch No. B17 · Exp. Date 04/2028');
});

test('a line shows that it has no batch after its list of batches was cancelled', async () => {
  await newCashSale({ 'item_fields.batch': true });
  for (const name of [/^Syrup/, 'Cancel', 'Add']) await press(name);
  await screen.findByText('Batch No. —');
});

test('codes that are not found stay in the scan sheet, which asks before it discards new ones', async () => {
  await newCashSale({ 'item_fields.serial': true });
  closeSheet();
  await press('Scan items and serial numbers');
  type('Scan items and serial numbers', 'soap B2 oil');
  for (const name of ['Close', 'Keep editing', 'Add']) await press(name);
  await expectMessage('Items added: 2');
  expect(box('Scan items and serial numbers').value).toBe('B2');
  expect(screen.getByText('No items found for these codes: B2')).toBeTruthy();
  closeSheet();
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('the expense form can create a category and an item, and their sheet stays open if saving fails', async () => {
  const counter = await openCounter();
  show(counter, <NewExpense />);
  await press('Expense Category');
  await press('Add Expense Category');
  type('Category Name', 'Fuel');
  vi.spyOn(counter.data.repos.accounts, 'save').mockRejectedValueOnce(new Error('disk full'));
  await press('Save');
  await waitFor(() => expect(snackbar.current()).toMatchObject({ tone: 'danger', detail: 'disk full' }));
  await press('Save');
  await screen.findByText('Fuel');

  await press('Add item');
  type('Search or choose an item', 'Diesel');
  await press('Add Expense Item');
  expect(box('Item Name').value).toBe('Diesel');
  type('Price', '90');
  for (const name of ['Save', 'Add', 'Save']) await press(name);
  await waitFor(() => expect(router.replace.mock.calls).toEqual([['/purchases']]));
  expect(await counter.bills('grand_total_minor', 'expense')).toEqual([{ grand_total_minor: 9000 }]);
});

test('a return explains why it is empty if all its pieces have been sold', async () => {
  const counter = await openCounter();
  const phone = { lines: [line('phone', '1', { serialNos: ['S1'] })] };
  await counter.book('bought', 'purchase', phone);
  await counter.book('sold', 'sale', phone);
  show(counter, <DocNewRoute docType="debit_note" />, { returnOf: 'bought' });
  await screen.findByText(/^Goods that are no longer in stock/, {}, { timeout: 10_000 });
});

test.each([
  ['credit_note', 'sale'],
  ['debit_note', 'purchase'],
] as const)(
  'a %s for a partly paid bill suggests the amount that was paid, not the one still owed',
  async (docType, bill) => {
    const counter = await openCounter();
    const receivedRows = [{ mode: 'cash', amountMinor: 2_000n }];
    await counter.book('bill', bill, { lines: [line('plain', '1', { unitPrice: '50' })], receivedRows });
    show(counter, <DocNewRoute docType={docType} />, { returnOf: 'bill' });
    await findControl('input', 'Amount');
    expect(box('Amount').placeholder).toBe('20.00');
    const credited = screen
      .getAllByText('Adjusted in party balance')
      .map(({ nextSibling }) => nextSibling?.textContent);
    expect(credited).toEqual(['₹20.00', '₹20.00']);
  },
);

test('users who may not edit an expense see its page', async () => {
  const counter = await openCounter({ role: 'accountant' });
  const paid = { partyId: null, paymentMode: 'cash', expenseNumber: 'E-7' } as const;
  await counter.book('rent', 'expense', {
    ...paid,
    lines: [line('plain', '1', { itemId: null, description: 'May rent' })],
  });
  show(counter, <EditExpense />, { id: 'rent' });
  await screen.findByText('May rent');
  expect(screen.queryByText('Cash sale')).toBeNull();
  expect([named('button', 'Save'), named('button', 'Edit')]).toEqual([undefined, undefined]);
});

test.each<[string, ReactElement, CounterOptions, Record<string, string>, RegExp]>([
  ['without the right', <DocNewRoute key="" docType="purchase" />, { role: 'salesperson' }, {}, /not have permission/],
  ['turned off', <DocNewRoute key="" docType="estimate" />, {}, {}, /turned off/],
  ['gone', <DocViewRoute key="" docType="sale" />, {}, { id: 'none', edit: '1' }, /Bill not found/],
  ['cancelled', <DocViewRoute key="" docType="sale" />, {}, { id: 'bill', edit: 'yes' }, /can't be changed/],
])('a document that is %s opens no form, and says why', async (_, route, options, params, why) => {
  const counter = await openCounter(options);
  await counter.book('bill', 'sale');
  await counter.data.finalizer.cancelInvoice('bill', 'a mistake');
  show(counter, route, params);
  await screen.findByText(why);
  expect(named('button', 'Save')).toBeUndefined();
});
