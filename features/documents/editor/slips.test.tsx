import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import type { EditorTarget } from './editorTarget';
import type { EditorAction } from './reducer/editorAction';
import { openCounter } from './testing';
import type { DocumentEditor } from './useDocumentEditor';

type Counter = Awaited<ReturnType<typeof openCounter>>;
type Editor = Awaited<ReturnType<Counter['open']>>;

const settings = {
  'item.item_wise_discount': true,
  'sale.additional_charges': true,
  'sale.due_dates': true,
  'sale.payment_terms': '[{"name":"Week","days":7}]',
  'sale.charges': JSON.stringify([{ name: 'Freight', sac: '9965', rate: '18', on: true }]),
  'item_fields.batch': true,
  'item_fields.serial': true,
  'item.wholesale_price': true,
  'loyalty.enabled': true,
  'loyalty.redeem_value_per_point': 100,
  'loyalty.max_redeem_pct': 100,
};

async function openShop() {
  const counter = await openCounter({ settings });
  const { db } = counter;
  await addRow(db, 'loyalty_ledger', {
    id: 'gift',
    party_id: shop.customer,
    kind: 'adjust',
    points_c: 5_000,
    entry_date: '2020-01-01',
  });
  await db.execute("UPDATE parties SET credit_days = 9 WHERE id = 'ravi'");
  await db.execute("UPDATE items SET sale_price = '10', price_inclusive = 1 WHERE id = 'soap'");
  await counter.book('bought', 'purchase', {
    lines: [line('syrup', '9', { batch: { batchNo: 'B1' } }), line('phone', '2', { serialNos: ['SN1', 'SN2'] })],
  });
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap, { qty: '5' });
  return { counter, editor };
}

const paid = (e: DocumentEditor) => `${e.received.rows[0]?.key}`;

/** Mistakes, each with the step that corrects it. */
const slips: readonly [
  string,
  (editor: Editor, counter: Counter) => Promise<unknown>,
  (editor: Editor) => Promise<unknown>,
][] = [
  [
    'a digit too many in a price',
    (editor) => editor.patch(0, { unitPrice: '8.477' }),
    (editor) => editor.patch(0, { unitPrice: '8.47' }),
  ],
  ['the wrong customer', (editor) => editor.pickParty('ravi'), (editor) => editor.pickParty(shop.customer)],
  [
    'the points off and on',
    (editor) => editor.work((e) => e.loyalty.toggle(false)),
    (editor) => editor.work((e) => e.loyalty.toggle(true)),
  ],
  [
    'received in full, and not',
    (editor) => editor.work((e) => e.received.receiveAll()),
    (editor) => editor.work((e) => e.received.clear()),
  ],
  [
    'cash in place of UPI',
    (editor) => editor.work((e) => e.received.setRowMode(paid(e), 'cash')),
    (editor) => editor.work((e) => e.received.setRowMode(paid(e), 'upi')),
  ],
  [
    'a payment term in place of a typed due date',
    (editor) => editor.work((e) => e.dispatch({ type: 'setTerm', term: { name: 'Net 30', days: 30 } })),
    (editor) => editor.work((e) => e.dispatch({ type: 'setTerm', term: null })),
  ],
  [
    'a charge below zero',
    (editor) => editor.work((e) => e.setCharge('Freight', '-50')),
    (editor) => editor.work((e) => e.setCharge('Freight', '50')),
  ],
  [
    'a bill in cash',
    (editor) => editor.work((e) => e.dispatch({ type: 'setMode', mode: 'cash' })),
    (editor) => editor.work((e) => e.dispatch({ type: 'setMode', mode: 'credit' })),
  ],
];

test('a mistake that is corrected leaves the bill as it was', async () => {
  for (const [name, slip, correct] of slips) {
    const { counter, editor } = await openShop();
    await editor.work((e) => e.setCharge('Freight', '50'));
    await editor.work((e) => e.loyalty.toggle(true));
    await editor.work((e) => e.loyalty.setPoints('10'));
    await editor.work((e) => e.received.setRowMode(paid(e), 'upi'));
    await editor.work((e) => e.received.setRowBankAccount(paid(e), shop.otherBankId));
    await editor.work((e) => e.received.setRowAmount(paid(e), '7'));
    await editor.work((e) => e.dispatch({ type: 'set', field: 'dueDate', value: '2030-01-20' }));
    const before = editor.now();
    await slip(editor, counter);
    await correct(editor);
    const after = editor.now();
    expect(after.summary?.grandTotal.value, name).toBe(before.summary?.grandTotal.value);
    const typedState = ({ state }: DocumentEditor) => ({
      ...state,
      lines: state.lines.map(({ before: _, ...typed }) => typed),
    });
    expect(typedState(after), name).toEqual(typedState(before));
  }
}, 60_000);

test('switching GST off and on again restores the supplier and the discounts of an expense', async () => {
  const { counter } = await openShop();
  const editor = await counter.open({ docType: 'expense' });
  await editor.work((e) => e.expense.setGst(true));
  await editor.pickParty(shop.supplier);
  await editor.work((e) => e.dispatch({ type: 'addLine', line: { name: 'Rent', qty: '1', unitPrice: '500' } }));
  const { key } = editor.now().state.lines.at(-1) ?? {};
  await editor.work((e) => e.dispatch({ type: 'setDiscount', key: `${key}`, entry: 'pct', value: '10' }));
  const { state, party } = editor.now();
  for (const on of [false, true]) await editor.work((e) => e.expense.setGst(on));
  expect(editor.now()).toMatchObject({ state, party });
  // The discount and the supplier are also restored if a line was added while GST was off. The new line stays.
  await editor.work((e) => e.expense.setGst(false));
  await editor.work((e) => e.dispatch({ type: 'addLine', line: { name: 'Tea', qty: '1', unitPrice: '50' } }));
  await editor.work((e) => e.expense.setGst(true));
  const { lines } = editor.now().state;
  expect(lines.map(({ name, discountPct }) => `${name} ${discountPct}`.trim())).toEqual(['Rent 10', 'Tea']);
  expect(editor.now().party).toEqual(party);
  await editor.pickParty(shop.farCustomer);
  await editor.work((e) => e.expense.setGst(false));
  expect(editor.now()).toMatchObject({ party: null, state: { partyId: null } });
  // The taxes of the lines follow the current firm and supplier of the expense.
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  await editor.work((e) => e.setLineTax(`${e.state.lines[0]?.key}`, 'gst-18'));
  await editor.work((e) => e.setFirm(shop.firmId));
  await editor.work((e) => e.expense.setGst(true));
  expect(editor.now().state).toMatchObject({ placeOfSupply: '29', lines: [{ taxCode: 'igst' }, {}] });
  // The supplier is in the same state as one firm, but not as the other.
  await editor.pickParty(shop.supplier);
  await editor.work((e) => e.expense.setGst(false));
  await editor.work((e) => e.setFirm(shop.otherFirmId));
  await editor.work((e) => e.expense.setGst(true));
  expect(editor.now().state).toMatchObject({ placeOfSupply: '27', lines: [{ taxCode: 'igst' }, {}] });
});

test('only the serial numbers that are ticked in the end are billed', async () => {
  const { counter, editor } = await openShop();
  const phone = await counter.item(shop.phone);
  await editor.work((e) => e.pickItem(e.quick.key, phone));
  const dialog = () => editor.now().batchSerial.serialDialog;
  await waitFor(() => expect(dialog().ready).toBe(true));
  for (const serialNo of ['SN1', 'SN2', 'SN1']) await editor.work(() => dialog().toggle(serialNo));
  await editor.work(() => dialog().save());
  expect(editor.now().state.lines.at(-1)).toMatchObject({ serialNos: ['SN2'], qty: '1' });
});

test.each<[string, Partial<EditorTarget>, string]>([
  ['a return', { docType: 'credit_note', returnOf: 'sold' }, '1'],
  ['a return to the supplier', { docType: 'debit_note', returnOf: 'bought' }, '1'],
  ['a corrected sale', { id: 'sold' }, '1'],
  ['a corrected purchase', { docType: 'purchase', id: 'bought' }, '1'],
  ['a bill of delivered goods', { from: { sources: ['sent'] } }, '1'],
  ['a sale with a number for only two of three phones', { id: 'partly' }, '3'],
])('a phone whose serial number is unticked leaves %s', async (_, target, qty) => {
  const counter = await openCounter({ settings: { ...settings, 'txn.challan': true } });
  const phones = (...serialNos: string[]) => ({ lines: [line('phone', '2', { serialNos })] });
  await counter.book('bought', 'purchase', phones('SN1', 'SN2'));
  await counter.book('sold', 'sale', phones('SN3', 'SN4'));
  await counter.book('sent', 'challan', phones('SN5', 'SN6'));
  await counter.book('partly', 'sale', { lines: [line('phone', '3', { serialNos: ['SN7', 'SN8'] })] });
  const editor = await counter.open(target);
  const dialog = () => editor.now().batchSerial.serialDialog;
  const untick = async (at: number) => {
    await editor.work((e) => e.batchSerial.openSerials(`${e.state.lines[0]?.key}`));
    await waitFor(() => expect(dialog().ready).toBe(true));
    await editor.work(() => dialog().remove(`${dialog().selected[at]}`));
    await editor.work(() => dialog().save());
  };
  await untick(1);
  expect(editor.now().state.lines[0]).toMatchObject({ qty, serialNos: [expect.any(String)] });
  // The line stays if its last number is unticked, too.
  await untick(0);
  expect(editor.now().state.lines[0]).toMatchObject({ qty, serialNos: [] });
});

test('a line that gets another item and then its own again gets back everything that was typed', async () => {
  const { counter } = await openShop();
  const editor = await counter.open({ docType: 'purchase' });
  const other = await counter.item(shop.soap);
  const opts = { batchMrp: true, mrpPrice: false };
  const change = async (itemId: string, ...actions: readonly EditorAction[]) => {
    const item = await counter.item(itemId);
    const { key } = editor.now().quick;
    await editor.work((e) => e.pickItem(key, item));
    for (const action of actions) await editor.work((e) => e.dispatch({ ...action, key } as EditorAction));
    const line = () => editor.now().quick;
    const { stockHint: _, before: __, ...typedFields } = line();
    await editor.work((e) => e.pickItem(key, other));
    expect(line()).toMatchObject({ itemId: shop.soap, serialNos: [], batch: null, discount: '' });
    await editor.work((e) => e.pickItem(key, item));
    expect(line()).toMatchObject(typedFields);
  };
  const [key, price, value] = ['', '75', '10'];
  await change(
    shop.phone,
    { type: 'setLineSerials', key, serialNos: ['N1', 'N2'], qty: '2' },
    { type: 'setPrice', key, price },
  );
  const batch = { batchNo: 'B7', mrp: '90' };
  await change(
    shop.syrup,
    { type: 'setLineBatch', key, batch, opts },
    { type: 'setDiscount', key, entry: 'amount', value },
  );
  await change(
    shop.cup,
    { type: 'setTax', key, gstRate: '5', cessRate: '', taxCode: 'gst' },
    { type: 'setLine', key, patch: { hsnSac: '6912' } },
  );
  // `farCustomer` is in another state. When the cup is picked again for this party, its typed tax rate of 5% is
  // restored, but as IGST.
  const cup = await counter.item(shop.cup);
  await editor.work((e) => e.pickItem(e.quick.key, other));
  await editor.pickParty(shop.farCustomer);
  await editor.work((e) => e.pickItem(e.quick.key, cup));
  expect(editor.now().quick).toMatchObject({ gstRate: '5', taxCode: 'igst' });
});

test('a line of a stored bill that gets another item and then its own again is as it was billed', async () => {
  const { counter } = await openShop();
  const editor = await counter.open({ docType: 'purchase', id: 'bought' });
  const { lines } = editor.now().state;
  // The item has changed since it was billed.
  await counter.db.execute("UPDATE items SET name = 'New', hsn_sac = '3401', gst_rate = '5', tax_group_id = NULL");
  for (const { key, itemId } of lines) {
    for (const id of [shop.soap, `${itemId}`]) {
      const item = await counter.item(id);
      await editor.work((e) => e.pickItem(key, item));
    }
  }
  const typedFields = ({ priceList: _, stockHint: __, before: ___, ...line }: (typeof lines)[number]) => line;
  expect(editor.now().state.lines.map(typedFields)).toEqual(lines.map(typedFields));
});

test('a serial number can be on only one line of a bill', async () => {
  const { counter, editor } = await openShop();
  const dialog = () => editor.now().batchSerial.serialDialog;
  const offered = [];
  for (const serialNo of ['SN1', 'sn1']) {
    const phone = await counter.item(shop.phone);
    await editor.work((e) => e.pickItem(e.quick.key, phone));
    await waitFor(() => expect(dialog().ready).toBe(true));
    offered.push(dialog().rows.map((row) => row.serialNo));
    await editor.work(() => dialog().setEntry(serialNo));
    await editor.work(() => dialog().save());
  }
  expect(offered).toEqual([['SN1', 'SN2'], ['SN2']]);
  expect(dialog()).toMatchObject({ open: true, selected: [], entryError: 'bs_err_serialTaken' });
});

test('a piece that was scanned again is not restored on its former line, too', async () => {
  const { counter } = await openShop();
  const [soap, phone] = [await counter.item(shop.soap), await counter.item(shop.phone)];
  const editor = await counter.open();
  const scan = () => editor.work((e) => e.batchSerial.scan('SN1'));
  const numbers = () => editor.now().state.lines.map(({ serialNos }) => serialNos);
  await scan();
  const { key } = editor.now().state.lines[0] ?? { key: '' };
  await editor.work((e) => e.pickItem(key, soap));
  await scan();
  await editor.work((e) => e.pickItem(key, phone));
  await editor.work((e) => e.batchSerial.serialDialog.cancel());
  expect(numbers()).toEqual([[], ['SN1']]);

  const undo = await editor.work((e) => e.removeRow(`${e.state.lines[1]?.key}`));
  await editor.patch(0, { serialNos: ['sn1'] });
  await editor.work(undo);
  expect(numbers()).toEqual([['sn1'], []]);
});

test('a discount in rupees is split if the goods of a line come from two batches', async () => {
  const { editor } = await openShop();
  await editor.add(shop.syrup, { qty: '4' });
  const { key } = editor.now().state.lines.at(-1) ?? {};
  await editor.work((e) => e.dispatch({ type: 'setDiscount', key: `${key}`, entry: 'amount', value: '10' }));
  const picks = [
    { batch: { batchNo: 'B1' }, qty: '3' },
    { batch: { batchNo: 'B2' }, qty: '1' },
  ];
  const opts = { batchMrp: false, mrpPrice: false };
  await editor.work((e) => e.dispatch({ type: 'applyBatches', key: `${key}`, picks, opts }));
  expect(
    editor
      .now()
      .state.lines.slice(-2)
      .map(({ discount }) => discount),
  ).toEqual(['7.50', '2.50']);
});

test('twelve scans of an item with a discount get its wholesale price', async () => {
  const { counter } = await openShop();
  await counter.db.execute(`UPDATE items SET sale_price = '100', sale_discount = '5', sale_discount_type = 'amount',
    wholesale_price = '80', wholesale_min_qty = '12', wholesale_price_inclusive = 1 WHERE id = 'soap'`);
  const editor = await counter.open();
  for (let scan = 0; scan < 12; scan += 1) await editor.work((e) => e.scanBarcode(shop.soap));
  await waitFor(() => expect(editor.now().state.lines).toMatchObject([{ qty: '12' }]));
  expect(editor.now().summary?.grandTotal.value).toBe('900.00');
});

test('when the customer is corrected, the due date is computed from the current date of the bill', async () => {
  const { editor } = await openShop();
  const setDate = (date: string) => editor.work((e) => e.setDate(date));
  await setDate('2025-06-01');
  await editor.pickParty('ravi');
  await editor.pickParty(shop.customer);
  await setDate('2025-06-10');
  await editor.pickParty('ravi');
  expect(editor.now().state.dueDate).toBe('2025-06-19');
});

test('removing a line can be undone until another bill is started', async () => {
  const { editor, counter } = await openShop();
  await editor.add(shop.cup, { qty: '2', unitCode: 'PCS', unitPrice: '7' });
  await editor.add(shop.oil);
  const { state } = editor.now();
  const remove = (at: number) => editor.work((e) => e.removeRow(`${e.state.lines[at]?.key}`));
  const restoreLine = await remove(1);
  await editor.work(() => [restoreLine(), restoreLine()]);
  expect(editor.now().state.lines).toEqual(state.lines);
  const restoreTooLate = await remove(1);
  await editor.work((e) => e.saveAndNew());
  await editor.work(() => restoreTooLate());
  expect(editor.now().state.lines).toEqual([]);
  expect(await counter.bills('id')).toHaveLength(1);
});

test('a line that was removed while it was being entered is restored as it was', async () => {
  const { editor, counter } = await openShop();
  const [oil, soap] = [await counter.item(shop.oil), await counter.item(shop.soap)];
  const { key } = editor.now().quick;
  await editor.work((e) => e.pickItem(key, oil));
  await editor.work((e) => e.dispatch({ type: 'setQty', key, qty: '3' }));
  const { quick } = editor.now();
  const restoreLine = await editor.work((e) => e.removeRow(key));
  await editor.work((e) => e.pickItem(e.quick.key, soap));
  await editor.work(restoreLine);
  expect(editor.now().quick).toEqual(quick);
  expect(editor.now().state.lines.at(-1)).toMatchObject({ itemId: shop.soap, qty: '1' });
});

test('a due date that was mistyped and corrected still has its payment term', async () => {
  const { editor } = await openShop();
  await editor.work((e) => e.dispatch({ type: 'setTerm', term: { name: 'Week', days: 7 } }));
  const { dueDate } = editor.now().state;
  const names = [];
  for (const value of [`${dueDate}1`, dueDate]) {
    await editor.work((e) => e.dispatch({ type: 'set', field: 'dueDate', value }));
    names.push(editor.now().state.paymentTerm);
  }
  expect(names).toEqual(['', 'Week']);
});

test('correcting a mistyped due date without a payment term leaves the bill as it was', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', { dueDate: '2025-06-22' });
  const editor = await counter.open({ id: 'bill' });
  for (const value of ['2025-06-221', '2025-06-22'])
    await editor.work((e) => e.dispatch({ type: 'set', field: 'dueDate', value }));
  expect(editor.now().isDirty).toBe(false);
});

test('a customer whose record was corrected while the form was open is billed with the new record', async () => {
  const { editor, counter } = await openShop();
  await editor.work((e) => e.pickParty(null));
  await counter.db.execute("UPDATE parties SET state_code = '29' WHERE id = ?", [shop.customer]);
  await editor.pickParty(shop.customer);
  expect(editor.now().state).toMatchObject({ partyId: shop.customer, placeOfSupply: '29' });
});

test('correcting a mistyped percentage restores the discount that was typed in rupees', async () => {
  const { editor } = await openShop();
  await editor.patch(0, { qty: '5000' });
  await editor.work((e) => e.setDocDiscount('amount', '1000'));
  const { state, summary } = editor.now();
  const pct = `${summary?.docDiscount?.pct}`;
  for (const text of [`${pct}5`, pct]) await editor.work((e) => e.setDocDiscount('pct', text));
  expect(editor.now()).toMatchObject({ state, summary: { grandTotal: summary?.grandTotal } });
  await editor.work((e) => e.setDocDiscount('pct', ''));
  expect(editor.now().state.docDiscount).toBe('');
});

test('a charge whose amount is typed again has the tax for the current customer', async () => {
  const { editor } = await openShop();
  await editor.pickParty(shop.farCustomer);
  await editor.work((e) => e.setCharge('Freight', '50'));
  await editor.pickParty(shop.customer);
  for (const amount of ['60', '-60', '60']) await editor.work((e) => e.setCharge('Freight', amount));
  expect(editor.now().state.lines.at(-1)).toMatchObject({ name: 'Freight', gstRate: '18', taxCode: 'gst' });
});

test('a price that is typed for a wholesale quantity stays, even if it equals the retail price', async () => {
  const { editor, counter } = await openShop();
  await counter.db.execute("UPDATE items SET wholesale_price = '5', wholesale_min_qty = '12' WHERE id = 'cup'");
  await editor.add(shop.cup, { qty: '1' });
  const price = () => editor.now().state.lines.at(-1)?.unitPrice;
  const few = `${price()}`;
  await editor.patch(1, { unitPrice: '130' });
  await editor.work((e) => e.dispatch({ type: 'setQty', key: `${e.state.lines[1]?.key}`, qty: '20' }));
  await editor.patch(1, { unitPrice: few });
  expect(price()).toBe(few);
  // If the user types the list price for a single piece, the price counts as not typed: 20 pieces then get the
  // wholesale price.
  await editor.work((e) => e.dispatch({ type: 'setQty', key: `${e.state.lines[1]?.key}`, qty: '1' }));
  await editor.patch(1, { unitPrice: '1' });
  await editor.patch(1, { unitPrice: few });
  await editor.work((e) => e.dispatch({ type: 'setQty', key: `${e.state.lines[1]?.key}`, qty: '20' }));
  expect(price()).toBe('5.00');
});
