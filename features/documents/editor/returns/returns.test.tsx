import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import type { CompanyDatabase } from '@/data/store/database';
import { line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openCounter, recreate } from '../testing';

type Counter = Awaited<ReturnType<typeof openCounter>>;

const settings = {
  'item.units': true,
  'sale.free_qty': true,
  'sale.additional_charges': true,
  'sale.txn_discount': true,
  'item.item_wise_discount': true,
  'sale.round_off': false,
  'item_fields.serial': true,
  'item_fields.batch': true,
};

/** All balances other than 0: accounts in rupees, stock in base units. */
async function standing(db: CompanyDatabase) {
  const rows = await db.getAll(`SELECT account_code || ' ' || COALESCE(party_id, '') AS name,
      SUM(debit_minor - credit_minor) / 100.0 AS value FROM journal_lines GROUP BY 1
    UNION ALL SELECT 'stock ' || item_id, ROUND(SUM(CAST(qty_delta AS REAL)), 4) FROM stock_movements GROUP BY item_id`);
  return Object.fromEntries(
    rows.filter(({ value }) => value !== 0).map(({ name, value }) => [`${name}`.trim(), value]),
  );
}

const openReturn = (counter: Counter, of = 'bill', docType: 'credit_note' | 'debit_note' = 'credit_note') =>
  counter.open({ docType, returnOf: of });

type Editor = Awaited<ReturnType<typeof openReturn>>;
const total = (editor: Editor) => editor.now().summary?.grandTotal.value;
const emptied = async (editor: Editor) => {
  for (const { key } of editor.now().state.lines) await editor.work((e) => e.removeRow(key));
};
const setQty = (editor: Editor, qty: string, at = 0) =>
  editor.work((e) => e.dispatch({ type: 'setQty', key: `${e.state.lines[at]?.key}`, qty }));
const noteOf = async ({ db }: Counter, of = 'bill') => {
  const [{ id } = {}] = await db.getAll('SELECT id FROM invoices WHERE ref_invoice_id = ? ORDER BY hlc DESC', [of]);
  return `${id}`;
};

test.each<[string, Partial<DocumentInput>, string, string, string]>([
  ['the price of the bill', { lines: [line('soap', '3', { unitPrice: '5' })] }, shop.soap, 'SELECT 1', '5.90'],
  [
    'the price of their serial number on the bill',
    { lines: [line('phone', '1', { unitPrice: '7000', serialNos: ['P7'] })] },
    'P7',
    'SELECT 1',
    '8260.00',
  ],
  ['the tax of the bill', {}, shop.soap, "UPDATE items SET gst_rate = '5', tax_group_id = 'gst-5'", '118.00'],
])('goods that are scanned on a return get %s', async (_, sold, code, change, paid) => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', sold);
  await counter.db.execute(change);
  for (const way of ['scanned', 'picked']) {
    const editor = await openReturn(counter);
    await emptied(editor);
    if (way === 'scanned') await editor.work((e) => e.batchSerial.scan(code));
    else if (code !== 'P7') await editor.add(code);
    else continue;
    expect(total(editor), way).toBe(paid);
    expect(editor.now().state.lines.every(({ sourceLineId }) => sourceLineId)).toBe(true);
  }
});

test.each([
  ['credit_note', 'sale', shop.customer],
  ['debit_note', 'purchase', shop.supplier],
] as const)('a %s whose bill number was typed recognises a stored bill', async (note, docType, party) => {
  const counter = await openCounter({ settings });
  await counter.book('bill', docType, { supplierBillNo: 'M-1' });
  const { number } = await counter.db.get("SELECT number FROM invoices WHERE id = 'bill'");
  const editor = await counter.open({ docType: note });
  const type = async (text: string, isStored: boolean) => {
    await editor.work((e) => e.returnRef?.setNumber(text));
    await waitFor(() => expect(editor.now().returnRef?.isStored).toBe(isStored));
  };
  const own = docType === 'sale' ? `${number}` : 'm-1 ';
  await editor.pickParty(party);
  await type(own, true);
  await type('paper 7', false);
  await type(own, true);
  await editor.pickParty(shop.trader);
  await waitFor(() => expect(editor.now().returnRef?.isStored).toBe(false));
});

test('the return of a purchase without input tax credit takes none back, even for scanned goods', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'purchase', { lines: [line('soap', '2', { unitPrice: '120', itc: 'ineligible_other' })] });
  const editor = await openReturn(counter, 'bill', 'debit_note');
  await emptied(editor);
  for (const _ of [1, 2]) await editor.work((e) => e.batchSerial.scan(shop.soap));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await standing(counter.db)).toEqual({});
});

/** A bill of ten items at ₹100 with 18% GST, two free items and ₹500 of freight, with ₹100 off the whole bill. */
const withFreight: Partial<DocumentInput> = {
  lines: [
    line('plain', '10', { freeQty: toDecimal('2') }),
    {
      ...line('plain', '1', { unitPrice: '500', gstRate: toDecimal('0'), taxCode: 'none' }),
      kind: 'charge',
      itemId: null,
      description: 'Freight',
    },
  ],
  docDiscount: toDecimal('100'),
};

test('a charge keeps its tax and tax credit when its amount is typed again, on the bill and on a return', async () => {
  const known = { 'sale.charges': JSON.stringify([{ name: 'Freight', on: true, sac: '', rate: '5' }]) };
  const counter = await openCounter({ settings: { ...settings, ...known } });
  const freight = { ...line('plain', '1', { itc: 'ineligible_other' }), itemId: null, kind: 'charge' } as const;
  const charges = [{ ...freight, description: 'Freight' }];
  await counter.book('bill', 'purchase', { lines: [line('plain', '10'), ...charges] });
  const [bill, whole, part] = [
    await counter.open({ id: 'bill', docType: 'purchase' }),
    await openReturn(counter, 'bill', 'debit_note'),
    await openReturn(counter, 'bill', 'debit_note'),
  ];
  await setQty(part, '4');
  for (const editor of [bill, whole, part]) {
    for (const amount of ['1', '', '6', '60']) {
      await editor.work((e) => e.setCharge('Freight', amount));
      expect(editor.now().charges).toMatchObject([{ name: 'Freight', amount }]);
    }
    expect(editor.now().state.lines.at(-1)).toMatchObject({ gstRate: '18', itc: 'ineligible_other' });
  }
  await bill.work((e) => e.setCharge('Freight', ''));
  expect(await bill.save()).toMatchObject({ ok: true });
  const stored = await counter.db.getAll("SELECT kind FROM invoice_lines WHERE invoice_id = 'bill'");
  expect(stored).toEqual([{ kind: 'item' }]);

  // Later returns of the charge keep its tax and its input tax credit, too.
  await counter.book('other', 'purchase', { lines: [line('plain', '10'), ...charges] });
  for (const qty of ['4', '3']) {
    const next = await openReturn(counter, 'other', 'debit_note');
    await setQty(next, qty);
    await next.work((e) => e.setCharge('Freight', '30'));
    expect(next.now().state.lines.at(-1)).toMatchObject({ gstRate: '18', itc: 'ineligible_other' });
    expect(await next.save()).toMatchObject({ ok: true });
  }
});

test.each([
  ['paid', { receivedRows: [{ mode: 'cash', amountMinor: 158_000n }] }],
  ['owed', {}],
])('an edited return of a bill that is %s follows the bill, for more goods and for fewer', async (_, paid) => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', { ...withFreight, ...paid });
  const first = await openReturn(counter);
  expect(total(first)).toBe('1580.00');
  expect(await first.save()).toMatchObject({ ok: true });
  const back = await standing(counter.db);
  for (const [qty, worth] of [
    ['4', '432.00'],
    ['3', '324.00'],
    ['10', '1580.00'],
  ] as const) {
    const editor = await counter.open({ id: await noteOf(counter), docType: 'credit_note' });
    expect(editor.now().isDirty).toBe(false);
    await setQty(editor, qty);
    expect(total(editor)).toBe(worth);
    expect(await editor.save()).toMatchObject({ ok: true });
    editor.close();
  }
  expect(await standing(counter.db)).toEqual(back);
});

test('an edited return takes its share of the bill as amended since', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', withFreight);
  const first = await openReturn(counter);
  await setQty(first, '5');
  expect(await first.save()).toMatchObject({ ok: true });
  const bill = await counter.open({ id: 'bill' });
  await setQty(bill, '20');
  expect(await bill.save()).toMatchObject({ ok: true });
  const editor = await counter.open({ id: await noteOf(counter), docType: 'credit_note' });
  expect(editor.now()).toMatchObject({ isDirty: false, summary: { grandTotal: { value: '540.00' } } });
  await setQty(editor, '4');
  // Four pieces at 118, less 4/20 of the discount of 100: the bill has 20 pieces now.
  expect(total(editor)).toBe('452.00');
  expect(await editor.save()).toMatchObject({ ok: true });
});

test('a discount per piece follows the quantity of an edited return, also with tax in the prices', async () => {
  const counter = await openCounter({ settings });
  await counter.db.execute("UPDATE items SET sale_price = '100', sale_discount = '10', sale_discount_type = 'amount'");
  const bill = await counter.open();
  await bill.pickParty(shop.customer);
  await bill.work((e) => e.dispatch({ type: 'setPriceInclusive', on: true }));
  await bill.add(shop.soap, { qty: '10' });
  const sold = await bill.save();
  const first = await openReturn(counter, sold?.ok ? sold.id : '');
  await setQty(first, '3');
  await first.save();
  const again = await counter.open({ id: await noteOf(counter, sold?.ok ? sold.id : ''), docType: 'credit_note' });
  await setQty(again, '8');
  expect([total(bill), total(first), total(again)]).toEqual(['1062.00', '318.60', '849.60']);
});

test('editing the notes of a return does not change its typed discount by a paisa', async () => {
  const counter = await openCounter({ settings });
  const soap = (qty: string, off: string) => line('soap', qty, { unitPrice: '33.33', discount: toDecimal(off) });
  await counter.book('bill', 'sale', { lines: [soap('7', '10')] });
  await counter.book('back', 'credit_note', { refInvoiceId: 'bill', lines: [soap('3', '4.28')] });
  const before = await standing(counter.db);
  const editor = await counter.open({ id: 'back', docType: 'credit_note' });
  await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Torn' }));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await standing(counter.db)).toEqual(before);
});

test('each partial return of a bill in dollars takes its share of the discount, in rupees', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', { ...withFreight, currency: 'USD', exchangeRate: toDecimal('80') });
  for (const [qty, worth] of [
    ['4', '34560.00'],
    ['3', '25920.00'],
    ['3', '65920.00'],
  ] as const) {
    const editor = await openReturn(counter);
    await setQty(editor, qty);
    expect(total(editor)).toBe(worth);
    expect(await editor.save()).toMatchObject({ ok: true });
  }
  expect(await standing(counter.db)).toEqual({});
});

test.each([
  ['2', '95.00'],
  ['6', '475.00'],
])(
  'after a partial return, a line with a discount in rupees is corrected to %s: the rest is worth %s',
  async (qty, rest) => {
    const counter = await openCounter({ settings });
    const soap = line('plain', '4', { discount: toDecimal('20'), gstRate: toDecimal('0'), taxCode: 'none' });
    await counter.book('bill', 'sale', { lines: [soap] });
    const one = await openReturn(counter);
    await setQty(one, '1');
    expect(await one.save()).toMatchObject({ ok: true });
    const bill = await counter.open({ id: 'bill' });
    expect([bill.now().isDirty, total(bill)]).toEqual([false, '380.00']);
    await setQty(bill, qty);
    expect(await bill.save()).toMatchObject({ ok: true });
    const others = await openReturn(counter);
    expect(total(others)).toBe(rest);
    expect(await others.save()).toMatchObject({ ok: true });
    expect(await standing(counter.db)).toEqual({});
  },
);

test('after its bill was edited, a return of pieces out of a box does not count for loose pieces', async () => {
  const counter = await openCounter({ settings });
  const loose = line('cup', '5', { unitCode: 'PCS', unitFactor: toDecimal('12'), unitPrice: '15' });
  await counter.book('bill', 'sale', { lines: [loose, line('cup', '1', { unitCode: 'BOX', unitPrice: '120' })] });
  const some = await openReturn(counter);
  await some.work((e) => e.removeRow(`${e.state.lines[0]?.key}`));
  await some.work((e) => e.dispatch({ type: 'setLineUnit', key: `${e.state.lines[0]?.key}`, unitCode: 'PCS' }));
  await setQty(some, '4');
  expect(await some.save()).toMatchObject({ ok: true });
  const noted = await counter.open({ id: 'bill' });
  await noted.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Paid by Ravi' }));
  expect(await noted.save()).toMatchObject({ ok: true });
  expect(await (await openReturn(counter)).save()).toMatchObject({ ok: true });
  expect(await standing(counter.db)).toEqual({});
});

test('if two people each return a half of a bill, the second has to load the return again', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', withFreight);
  const [one, other] = [await openReturn(counter), await openReturn(counter)];
  for (const editor of [one, other]) await setQty(editor, '5');
  expect(await one.save()).toMatchObject({ ok: true });
  expect(await other.save()).toMatchObject({ ok: false });
  expect(other.now().overtaken).not.toBeNull();
  await other.work((e) => e.overtaken?.openAfresh());
  await expect.poll(() => total(other)).toBe('1040.00');
  expect(await other.save()).toMatchObject({ ok: true });
  expect(await standing(counter.db)).toEqual({});
});

test.each(['credit_note', 'debit_note'] as const)(
  'a %s marks the price or line that gives back more money than its bill has',
  async (docType) => {
    const counter = await openCounter({ settings });
    await counter.book('bill', docType === 'credit_note' ? 'sale' : 'purchase', withFreight);
    const editor = await openReturn(counter, 'bill', docType);
    await editor.patch(0, { unitPrice: '120' });
    expect(await editor.save()).toMatchObject({ ok: false });
    expect(editor.now().lineError(`${editor.now().state.lines[0]?.key}`, 'price')).toBe('ret_err_aboveTotal');
    await editor.patch(0, { unitPrice: '100.00' });
    await editor.work((e) => e.setDocDiscount('amount', ''));
    expect(editor.now().error('lines')).toBe('ret_err_aboveTotal');
    await editor.work((e) => e.setDocDiscount('amount', '100'));
    expect(await editor.save()).toMatchObject({ ok: true });
  },
);

test('after two devices each returned a half offline, the charges can still be returned', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', withFreight);
  const half = {
    refInvoiceId: 'bill',
    docDiscount: toDecimal('50'),
    lines: [line('plain', '5', { freeQty: toDecimal('1') })],
  };
  for (const id of ['one', 'other']) await counter.book(id, 'credit_note', half);
  const rest = await openReturn(counter);
  expect([total(rest), rest.now().returning?.nothingLeft]).toEqual(['500.00', false]);
  expect(await rest.save()).toMatchObject({ ok: true });
  expect(await standing(counter.db)).toEqual({});
});

test('the item search of a return lists the goods of its bill first, at their prices', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', { lines: [line('soap', '1', { unitPrice: '5' })] });
  await counter.db.execute("UPDATE items SET is_active = 0 WHERE id = 'soap'");
  const editor = await openReturn(counter);
  await editor.work((e) => e.setItemSearchOpen(true));
  await waitFor(() => expect(editor.now().itemRows.length).toBeGreaterThan(1));
  const { itemRows, returnableIds, priceOf, state } = editor.now();
  expect([itemRows[0]?.id, ...(returnableIds ?? [])]).toEqual([shop.soap, shop.soap]);
  expect(itemRows[0] && priceOf(itemRows[0], state.quick.key)?.toFixed()).toBe('5');
});

test('a single piece can be returned from a box, even if the item had no pieces when it was billed', async () => {
  const counter = await openCounter({ settings });
  const lines = [line('cup', '2', { unitCode: 'BOX', gstRate: toDecimal('0') })];
  for (const [bill, docType] of [
    ['sale', 'credit_note'],
    ['purchase', 'debit_note'],
  ] as const) {
    await counter.book(bill, bill, { lines });
    const editor = await openReturn(counter, bill, docType);
    await emptied(editor);
    await editor.add(shop.cup, { unitCode: 'PCS' });
    expect(total(editor), docType).toBe('10.00');
  }
});

test('inactive items can still be scanned on a return', async () => {
  const counter = await openCounter({ settings });
  await counter.book('bill', 'sale', { lines: [line('soap', '1'), line('phone', '1', { serialNos: ['P7'] })] });
  await counter.db.execute('UPDATE items SET is_active = 0');
  const editor = await openReturn(counter);
  await emptied(editor);
  for (const code of [shop.soap, 'P7']) await editor.work((e) => e.batchSerial.scan(code));
  expect(editor.now().state.lines.map(({ itemId }) => itemId)).toEqual([shop.soap, shop.phone]);
});

test('goods that were sold at two prices are returned at both', async () => {
  const counter = await openCounter({ settings });
  const lines = [line('soap', '1', { unitPrice: '80' }), line('soap', '3', { unitPrice: '70' })];
  await counter.book('bill', 'sale', { lines });
  const editor = await openReturn(counter);
  await emptied(editor);
  await editor.add(shop.soap, { qty: '2' });
  expect(await editor.save()).toEqual({ ok: false, message: 'ret_err_abovePrice' });
  await setQty(editor, '1');
  await editor.add(shop.soap, { qty: '3' });
  expect(total(editor)).toBe('342.20');
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await standing(counter.db)).toEqual({});
});

test('loose pieces can be returned as a part of a box, also if they were sold on two lines', async () => {
  const counter = await openCounter({ settings: { ...settings, 'item.qty_decimals': 4 } });
  const pieces = line('cup', '5', { unitCode: 'PCS', unitFactor: toDecimal('12'), unitPrice: '15' });
  await counter.book('bill', 'sale', { lines: [pieces, pieces] });
  const editor = await openReturn(counter);
  for (const { key } of editor.now().state.lines) {
    await editor.work((e) => e.dispatch({ type: 'setLineUnit', key, unitCode: 'BOX' }));
  }
  for (const index of [0, 1]) await editor.patch(index, { qty: '0.4167' });
  expect(await editor.save()).toMatchObject({ ok: true });
});

test('goods that were sold on two equal lines can be returned on one', async () => {
  const counter = await openCounter({ settings });
  const pieces = { unitCode: 'PCS', unitFactor: toDecimal('12'), unitPrice: '15' };
  // The discount per piece is 1.665 on the first line, and 1.67 on the second.
  const lines = [
    line('cup', '2', { ...pieces, discount: toDecimal('3.33') }),
    line('cup', '1', { ...pieces, discount: toDecimal('1.67') }),
  ];
  await counter.book('bill', 'sale', { lines, docDiscount: toDecimal('5') });
  const editor = await openReturn(counter);
  await editor.work((e) => e.removeRow(`${e.state.lines[1]?.key}`));
  await setQty(editor, '3');
  expect(editor.now().state.docDiscount).toBe('5.00');
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.stockOf(shop.cup)).toBe('0');
});

test('goods that are not on the bill cannot be returned', async () => {
  const counter = await openCounter({ settings });
  for (const id of ['bill', 'other'])
    await counter.book(id, 'sale', { lines: [line('phone', '1', { serialNos: [id] })] });
  const editor = await openReturn(counter);
  await emptied(editor);
  await editor.work((e) => e.batchSerial.scan('other'));
  expect(await editor.save()).toEqual({ ok: false, message: 'ret_err_notBilled' });
  await emptied(editor);
  await editor.add(shop.soap);
  expect(await editor.save()).toEqual({ ok: false, message: 'ret_err_notBilled' });
});

test('a refused return that is saved again is set off against its bill as before', async () => {
  const counter = await openCounter({ settings });
  const { db } = counter;
  await counter.book('bill', 'sale', withFreight);
  expect(await (await openReturn(counter)).save()).toMatchObject({ ok: true });
  const again = await counter.open({ docType: 'credit_note', ...(await recreate(counter, await noteOf(counter))) });
  expect(await again.save()).toMatchObject({ ok: true });
  expect(await standing(db)).toEqual({});
  expect(await db.getAll('SELECT amount_minor FROM bill_links WHERE deleted_at IS NULL')).toEqual([
    { amount_minor: 158_000 },
  ]);
});

test('free goods are returned to the batch that they were from', async () => {
  const counter = await openCounter({ settings });
  const of = (batchNo: string, free: string) => line('syrup', '5', { batch: { batchNo }, freeQty: toDecimal(free) });
  await counter.book('bill', 'sale', { lines: [of('B1', '1'), of('B2', '0')] });
  expect(await (await openReturn(counter)).save()).toMatchObject({ ok: true });
  const batchesInStock = 'SELECT batch_id FROM stock_movements GROUP BY batch_id HAVING SUM(qty_delta) <> 0';
  expect(await counter.db.getAll(batchesInStock)).toEqual([]);
});

test('editing the notes of a return does not change its set-off, even if its bill owes more by now', async () => {
  const counter = await openCounter({ settings });
  const { finalizer } = counter.data;
  await counter.book('bill', 'sale');
  await finalizer.finalizePayment(paymentInput(5_000n, { links: [{ invoiceId: 'bill', amountMinor: 5_000n }] }), {
    id: 'paid',
  });
  expect(await (await openReturn(counter)).save()).toMatchObject({ ok: true });
  await finalizer.deletePayment('paid');
  const editor = await counter.open({ id: await noteOf(counter), docType: 'credit_note' });
  await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Torn' }));
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.db.getAll('SELECT amount_minor FROM bill_links WHERE deleted_at IS NULL')).toEqual([
    { amount_minor: 6_800 },
  ]);
});

test.each([
  ['in', 'debit_note'],
  ['out', 'credit_note'],
] as const)('goods can be returned after the number of their batch was corrected: %s', async (of, docType) => {
  const counter = await openCounter({ settings });
  const syrup = (qty: string) => ({ lines: [line('syrup', qty, { batch: { batchNo: 'B1' } })] });
  await counter.book('in', 'purchase', syrup('20'));
  await counter.book('out', 'sale', syrup('10'));
  const first = await openReturn(counter, of, docType);
  await setQty(first, '5');
  expect(await first.save()).toMatchObject({ ok: true });
  const bought = await counter.open({ id: 'in', docType: 'purchase' });
  await bought.work((e) => e.batchSerial.setCell(`${e.state.lines[0]?.key}`, 'batchNo', 'B12'));
  expect(await bought.save()).toMatchObject({ ok: true });

  const corrected = await counter.open({ id: await noteOf(counter, of), docType });
  expect(corrected.now().isDirty).toBe(false);
  await setQty(corrected, '4');
  expect(await corrected.save()).toMatchObject({ ok: true });
  const rest = await openReturn(counter, of, docType);
  await rest.work((e) => e.batchSerial.setCell(`${e.state.lines[0]?.key}`, 'batchNo', 'b12'));
  expect(await rest.save()).toMatchObject({ ok: true });
  expect(await counter.stockOf(shop.syrup)).toBe(of === 'in' ? '0' : '20');
});

test.each([
  ['credit_note', 'sale'],
  ['debit_note', 'purchase'],
] as const)(
  'a %s has the tax and place of supply of its bill, even if item and party have changed',
  async (docType, of) => {
    const counter = await openCounter({ settings });
    const { db } = counter;
    await counter.book('bill', of, { lines: [line('plain', '10')] });
    await db.execute("UPDATE parties SET state_code = '29'");
    await db.execute("UPDATE items SET tax_group_id = NULL, gst_rate = '5'");
    const editor = await openReturn(counter, 'bill', docType);
    const moveTo = (value: string) => editor.work((e) => e.dispatch({ type: 'set', field: 'placeOfSupply', value }));
    await moveTo('29');
    expect(editor.now()).toMatchObject({ isDirty: false, states: [['27', 'Maharashtra', 'महाराष्ट्र']] });
    const saved = await editor.save();
    expect(await counter.bills('cgst_minor, igst_minor', docType)).toEqual([{ cgst_minor: 9_000, igst_minor: 0 }]);

    // A return that an older version saved with another place of supply can be corrected.
    await db.execute("UPDATE invoices SET place_of_supply = '29' WHERE doc_type = ?", [docType]);
    const moved = await counter.open({ docType, id: saved.ok ? saved.id : '' });
    expect(moved.now().states.map(([code]) => code)).toEqual(['27', '29']);
    await moved.work((e) => e.dispatch({ type: 'set', field: 'placeOfSupply', value: '27' }));
    expect(moved.now()).toMatchObject({ isDirty: true, state: { placeOfSupply: '27' } });
  },
);

test('when saved again, a bill takes the corrected GSTIN of its customer, and a return that of its bill', async () => {
  const counter = await openCounter({ settings });
  const { db } = counter;
  const [wrong, right] = ['29ABCDE1234F2ZV', '29ABCDE1234F1ZW'];
  await db.execute('UPDATE parties SET gstin = ? WHERE id = ?', [wrong, shop.farCustomer]);
  await counter.book('bill', 'sale', { partyId: shop.farCustomer, placeOfSupply: '29' });
  expect(await (await openReturn(counter)).save()).toMatchObject({ ok: true });
  await db.execute('UPDATE parties SET gstin = ? WHERE id = ?', [right, shop.farCustomer]);
  const note = await noteOf(counter);
  const gstins = async () => (await db.getAll('SELECT buyer_gstin FROM invoices ORDER BY doc_type')).map(Object.values);
  expect(await (await counter.open({ id: note, docType: 'credit_note' })).save()).toMatchObject({ ok: true });
  expect(await gstins()).toEqual([[wrong], [wrong]]);
  expect(await (await counter.open({ id: 'bill' })).save()).toMatchObject({ ok: true });
  expect(await gstins()).toEqual([[wrong], [right]]);
  expect(await (await counter.open({ id: note, docType: 'credit_note' })).save()).toMatchObject({ ok: true });
  expect(await gstins()).toEqual([[right], [right]]);
});
