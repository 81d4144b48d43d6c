/*
 * Checks that a stored document keeps the terms it was agreed on, whatever the shop changes
 * afterwards. Most tests book a document directly, change settings, items or parties in the
 * database, and then edit, return, copy or bill it through the editor. They compare ledger
 * balances or stored totals with those from before. The later tests follow returns and bills made
 * in parts, where the parts together must come to exactly the whole.
 */
import { waitFor } from '@testing-library/react';
import { describe, expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import type { CompanyDatabase } from '@/data/store/database';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { addRow, addSetting, register, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { dueDateFor } from '../../shared/documents/paymentTerms';
import type { EditorTarget } from './editorTarget';
import { openCounter } from './testing';

type Counter = Awaited<ReturnType<typeof openCounter>>;

const points = { 'loyalty.enabled': true };

/** The balance of each account, the stock of each item and the points of each customer, without those at zero. */
async function balances(db: CompanyDatabase) {
  // Puts three ledgers into one shape of name and value, with a customer's or supplier's account
  // kept apart by party. Stock is rounded to four places, so that tiny remainders of a sum do not
  // count as a balance.
  const accounts = await db.getAll(`SELECT account_code || ' ' || COALESCE(party_id, '') AS name,
      SUM(debit_minor - credit_minor) AS value FROM journal_lines GROUP BY 1
    UNION ALL SELECT 'stock ' || item_id, ROUND(SUM(qty_delta), 4) FROM stock_movements GROUP BY item_id
    UNION ALL SELECT 'points ' || party_id, SUM(points_c) FROM loyalty_ledger GROUP BY party_id`);
  // Leaving out zeros makes "as before" comparable: ten soaps sold and ten returned add up to 0,
  // and the entry vanishes just as if there had never been a bill.
  return Object.fromEntries(accounts.filter(({ value }) => value !== 0).map(({ name, value }) => [name, value]));
}

async function openShop(settings: Record<string, unknown> = {}) {
  const counter = await openCounter({ settings });
  // Points are counted in hundredths, so the customer starts with 100 points, enough for the bills
  // below to redeem some.
  const gift = { party_id: shop.customer, kind: 'adjust', points_c: 10_000, entry_date: '2020-01-01' };
  await addRow(counter.db, 'loyalty_ledger', { id: 'gift', ...gift });
  return counter;
}

/**
 * Changes nothing but the notes. If an amount differs afterwards, it was computed again from
 * today's settings or master data instead of being taken from the document.
 */
async function note(counter: Counter, id: string) {
  const editor = await counter.open({ id });
  await editor.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Paid by Ravi' }));
  expect(await editor.save()).toMatchObject({ ok: true });
  editor.close();
}

/**
 * Saves the return just as the form proposes it, so the proposed quantities, discounts and points
 * have to be right by themselves.
 */
async function returnWhole(counter: Counter, id: string, docType: 'credit_note' | 'debit_note') {
  const editor = await counter.open({ docType, returnOf: id });
  expect(await editor.save()).toMatchObject({ ok: true });
}

/**
 * Applies to all parties, as there is no condition.
 */
const setParty = (column: string, value: string) => `UPDATE parties SET ${column} = '${value}'`;
/**
 * Changes only a setting that already has a row. A test has to pass the key to `openShop` first,
 * even with its usual value, or the change would have no effect.
 */
const setting = (key: string, value: string) => `UPDATE company_settings SET value = '${value}' WHERE key = '${key}'`;
const withPoints = { loyaltyPointsC: 1_000n };

// The cases with 'SELECT 1' change nothing in the shop; there the document itself is the hard
// part. For instance, 100000 pieces at 0.00125 are worth 125.00, but a price cut to two decimals
// would make them worth nothing.
describe('a note on an old bill changes nothing else, and its return takes all of it back', () => {
  test.each<[string, 'sale' | 'purchase', Partial<DocumentInput>, string]>([
    ['a supplier who joined the composition scheme', 'purchase', {}, setParty('gst_type', 'composition')],
    ['points that are worth more', 'sale', withPoints, setting('loyalty.redeem_value_per_point', '900')],
    ['points that are worth less', 'sale', withPoints, setting('loyalty.redeem_value_per_point', '10')],
    ['a lower cap on points', 'sale', withPoints, setting('loyalty.max_redeem_pct', '1')],
    ['no points any more', 'sale', withPoints, setting('loyalty.enabled', 'false')],
    ['more generous points', 'sale', withPoints, setting('loyalty.earn_amount_per_point', '100')],
    ['a price of 0.00125', 'sale', { lines: [line('soap', '100000', { unitPrice: '0.00125' })] }, 'SELECT 1'],
    ['a discount that is switched off', 'sale', { docDiscount: toDecimal('7') }, setting('sale.txn_discount', 'false')],
    [
      'lines without a tax code, across the border',
      'sale',
      {
        placeOfSupply: '29',
        lines: [line('soap', '1'), line('soap', '1', { gstRate: toDecimal('0'), cessRate: toDecimal('5') })],
      },
      'SELECT 1',
    ],
    ['stock that has to be there', 'sale', {}, setting('sale.block_negative_stock', 'true')],
  ])('%s', async (_, docType, more, change) => {
    // Holds the values before the change, including a row for each setting that a case updates.
    // Ten points at 100 paise each take ₹10 off the bill.
    const counter = await openShop({
      ...points,
      'loyalty.redeem_value_per_point': 100,
      'loyalty.max_redeem_pct': 100,
      'loyalty.earn_amount_per_point': 10_000,
      'sale.txn_discount': true,
      'sale.block_negative_stock': false,
    });
    // Taken after the gift of points but before the bill. The note is compared with the state
    // after the bill, and the return with this one.
    const before = await balances(counter.db);
    await counter.book('bill', docType, { lines: [line('soap', '10', { unitPrice: '100' })], ...more });
    const sold = await balances(counter.db);
    await counter.db.execute(change);
    await note(counter, 'bill');
    expect(await balances(counter.db)).toEqual(sold);
    await returnWhole(counter, 'bill', docType === 'sale' ? 'credit_note' : 'debit_note');
    expect(await balances(counter.db)).toEqual(before);
  });

  // One soap at 118 comes to 118.00 under the composition scheme, and the purchase has to keep
  // that total once the shop is unregistered.
  test('a composition dealer who gave up the registration', async () => {
    const counter = await openShop();
    await register(counter.db, 'composition');
    await counter.book('bought', 'purchase', { lines: [line('soap', '1', { unitPrice: '118' })] });
    await register(counter.db, 'unregistered');
    await note(counter, 'bought');
    expect(await counter.bills('grand_total_minor', 'purchase')).toEqual([{ grand_total_minor: 11_800 }]);
  });
});

test('picking another party and then the stored one again keeps the terms of the document', async () => {
  const counter = await openShop({ ...points, 'loyalty.redeem_value_per_point': 100, 'loyalty.max_redeem_pct': 100 });
  await counter.book('bought', 'purchase');
  await counter.book('sold', 'sale', withPoints);
  await counter.db.execute(setParty('gst_type', 'composition'));
  await counter.db.execute(setting('loyalty.redeem_value_per_point', '900'));
  // Picks the parties in turn, ending with the stored one, and reads the form before saving. Each
  // call saves, so the second one for 'bought' starts from what the first one stored.
  const pickedAgain = async (id: string, docType: 'sale' | 'purchase', others: readonly string[]) => {
    const editor = await counter.open({ id, docType });
    for (const party of others) await editor.pickParty(party);
    const { summary, received } = editor.now();
    expect(await editor.save()).toMatchObject({ ok: true });
    return [summary?.grandTotal.value, received.balance.value];
  };
  expect(await pickedAgain('bought', 'purchase', [shop.supplier])).toEqual(['118.00', '118.00']);
  expect(await pickedAgain('bought', 'purchase', [shop.trader, shop.supplier])).toEqual(['118.00', '118.00']);
  // The sale redeems 10 points, worth ₹10 when it was booked, which leaves 108.00 of 118.00. At
  // the new worth of ₹9 a point they would take off ₹90 and leave only 28.00.
  expect(await pickedAgain('sold', 'sale', [shop.otherCustomer, shop.customer])).toEqual(['118.00', '108.00']);
  expect(await counter.db.getAll('SELECT grand_total_minor, loyalty_value_minor FROM invoices ORDER BY id')).toEqual([
    { grand_total_minor: 11_800, loyalty_value_minor: 0 },
    { grand_total_minor: 11_800, loyalty_value_minor: 1_000 },
  ]);
});

/**
 * The order matters to the notes test, which picks types by their position: the first change goes
 * to positions 0, 4 and 8, i.e. expense, debit_note and challan, besides sale and purchase. Each
 * type also serves as the id of its document.
 */
const kinds = [
  'expense',
  'sale',
  'purchase',
  'credit_note',
  'debit_note',
  'sale_order',
  'purchase_order',
  'estimate',
  'challan',
  'proforma',
] as const;

/** What a shop may change after a document was saved. */
const changes = [
  "items SET sale_price = '7', purchase_price = '3', price_inclusive = 1, gst_rate = '5', mrp = '1', sale_discount = '3'",
  "items SET conversion_factor = '7', is_active = 0",
  "items SET deleted_at = '2026-01-01'",
  "parties SET gst_type = 'composition', gstin = NULL, credit_days = 9",
  "parties SET gst_type = 'unregistered', gstin = NULL, state_code = '29'",
  "firms SET gst_registration = 'composition'",
  "firms SET gstin = NULL, state_code = '29'",
  "items SET track_batch = 0, track_serial = 0, kind = 'service', track_stock = 0",
  'items SET secondary_unit_id = NULL, conversion_factor = NULL',
  'units SET decimals = 0',
  "tax_groups SET deleted_at = '2026-01-01'",
] as const;

/**
 * Goods with a batch, with a serial number and with a second unit. `no` is the serial number, which must be different
 * on each document.
 */
const countedGoods = (no: string) => [
  line('syrup', '2', { batch: { batchNo: 'B1', expDate: '2099-01-01' } }),
  line('phone', '1', { serialNos: [no], unitPrice: '7000' }),
  line('cup', '1', { unitCode: 'BOX', unitPrice: '179' }),
];

test('editing the notes of a document changes no amount, whatever the shop has changed since', async () => {
  const on = { ...points, 'txn.orders': true, 'txn.estimate': true, 'txn.challan': true, 'txn.proforma': true };
  const counter = await openShop(on);
  const { db } = counter;
  await db.execute("UPDATE parties SET gst_type = 'regular', gstin = '27ABCDE1234F1Z0' WHERE id = 'asha'");
  const freight = line('soap', '1', { unitPrice: '50' });
  // The amounts are uneven on purpose: 3.333% off 99.99 and an MRP with ten decimals would show a
  // difference if an edit rounded them once more or computed them from each other.
  const lines = [
    line('soap', '3', { unitPrice: '99.99', freeQty: toDecimal('1'), discountPct: toDecimal('3.333') }),
    line('plain', '2', { unitPrice: '118', discount: toDecimal('5'), mrp: toDecimal('9.8333333333') }),
    { ...freight, kind: 'charge', itemId: null, description: 'Freight' } as const,
  ];
  for (const kind of kinds) {
    const used = kind === 'sale' ? { loyaltyPointsC: 700n } : {};
    // An expense gets only the plain lines. The others use their type as the serial number, which
    // keeps it different on each document.
    const goods = kind === 'expense' ? [] : countedGoods(kind);
    await counter.book(kind, kind, { lines: [...goods, ...lines], docDiscount: toDecimal('10'), ...used });
  }
  const headers = `SELECT id, taxable_total, cgst_minor, sgst_minor, igst_minor, round_off_minor, grand_total_minor,
    loyalty_value_minor, supplier_gst_type, buyer_gstin FROM invoices ORDER BY id`;
  const priced =
    'SELECT invoice_id, line_no, unit_price, discount, mrp FROM invoice_lines ORDER BY invoice_id, line_no';
  // Looks at three levels, since a shift of tax between two accounts or of a discount between two
  // lines can leave the grand total as it was.
  const seen = async () => [await balances(db), await db.getAll(headers), await db.getAll(priced)];
  // Taken once for the whole test. Each round compares with this first state, so small shifts that
  // add up over many edits are found too.
  const before = await seen();
  const addNotes = async (change: string, of: readonly string[]) => {
    for (const id of of) await note(counter, id);
    expect(await seen(), change).toEqual(before);
  };

  for (const [at, change] of changes.entries()) {
    // The first word of a change is its table, which is why each entry in `changes` has to start
    // with the table's name.
    const [table = ''] = change.split(' ');
    const rows = await db.getAll(`SELECT * FROM ${table}`);
    await db.execute(`UPDATE ${change}`);
    // Sales and purchases are tested with every change, and each other type with some of them.
    await addNotes(change, [...new Set(['sale', 'purchase', ...kinds.filter((_, nth) => nth % 4 === at % 4)])]);
    // Puts the copied rows back, so that each change is tested alone and not on top of the earlier
    // ones.
    await db.execute(`DELETE FROM ${table}`);
    for (const row of rows) await addRow(db, table as 'items', row as Parameters<typeof addRow>[2]);
  }
  // Leaves out the switches in `on`, which the booked types and the points need. Each of the
  // others is set to the opposite of its default.
  const switches = SettingsRegistry.defs.filter(({ key, type }) => type === 'bool' && !(key in on));
  // Flips all switches of one area together, where the area is the part of the key before the
  // first dot, e.g. 'sale'. A failure names the area, not the single switch.
  for (const [area, defs] of Map.groupBy(switches, ({ key }) => key.split('.')[0])) {
    for (const { key, defaultValue } of defs) await addSetting(db, key, !defaultValue);
    await addNotes(`${area} settings`, ['sale', 'purchase']);
    // Without its row a setting falls back to its default, so the next area starts from the usual
    // state.
    for (const { key } of defs) await db.execute('DELETE FROM company_settings WHERE key = ?', [key]);
  }
}, 120_000);

/**
 * Documents that are made from others: how, from which type, with which editor target, and the type of the new
 * document.
 */
const followUps: readonly [string, DocumentInput['docType'], (id: string) => Partial<EditorTarget>, string][] = [
  ['copied', 'sale', (copyOf) => ({ copyOf }), 'sale'],
  ['returned', 'sale', (returnOf) => ({ docType: 'credit_note', returnOf }), 'credit_note'],
  ['copied', 'purchase', (copyOf) => ({ docType: 'purchase', copyOf }), 'purchase'],
  ['returned', 'purchase', (returnOf) => ({ docType: 'debit_note', returnOf }), 'debit_note'],
  ['billed', 'challan', (id) => ({ from: { sources: [id] } }), 'sale'],
  ['billed', 'sale_order', (id) => ({ from: { sources: [id] } }), 'sale'],
  ['billed', 'estimate', (id) => ({ from: { sources: [id] } }), 'sale'],
  ['billed', 'purchase_order', (id) => ({ docType: 'purchase', from: { sources: [id] } }), 'purchase'],
];

test.each(followUps)(
  'goods are %s from a %s at the agreed total, even if the items have changed',
  async (_, kind, way, newType) => {
    const on = { 'txn.orders': true, 'txn.estimate': true, 'txn.challan': true, 'item.units': true };
    // Six of the changes concern items or units. Each gets a new shop, because here nothing is put
    // back and every round makes another document.
    for (const change of changes.filter((each) => /^(items|units)/.test(each))) {
      const counter = await openShop(on);
      await counter.book('old', kind, { lines: countedGoods('P1') });
      const [{ total } = {}] = await counter.db.getAll('SELECT grand_total_minor AS total FROM invoices');
      await counter.db.execute(`UPDATE ${change}`);
      const editor = await counter.open(way('old'));
      expect(await editor.save(), change).toMatchObject({ ok: true });
      // Expects exactly one new document, so it also fails if a save stores two. Its total has to
      // equal the old one to the paisa.
      expect(
        await counter.db.getAll('SELECT doc_type, grand_total_minor FROM invoices WHERE id <> ?', ['old']),
        change,
      ).toEqual([{ doc_type: newType, grand_total_minor: total }]);
    }
  },
);

test('a bill can be returned in parts, each with its share, and only once', async () => {
  // A point is worth 25 paise. If each part were rounded down by itself, the parts would come to a paisa less than the
  // whole.
  const worth = { 'loyalty.redeem_value_per_point': 25 };
  const charged = { 'sale.additional_charges': true, 'sale.txn_discount': true };
  const counter = await openShop({ ...points, ...worth, ...charged });
  const { db } = counter;
  const before = await balances(db);
  const freight = line('soap', '1', { unitPrice: '500', gstRate: toDecimal('0'), taxCode: 'none' });
  await counter.book('bill', 'sale', {
    lines: [
      line('soap', '10', { unitPrice: '100', freeQty: toDecimal('2') }),
      { ...freight, kind: 'charge', itemId: null, description: 'Freight' },
    ],
    docDiscount: toDecimal('100'),
    loyaltyPointsC: 1_003n,
  });
  // Describes each part as the form proposes it after only the soap's quantity was set: quantity
  // and free goods of each line, then the discount and the points.
  const parts = [];
  for (const qty of ['3', '3', '4']) {
    const editor = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
    await editor.work((e) => e.dispatch({ type: 'setQty', key: `${e.state.lines[0]?.key}`, qty }));
    const { state } = editor.now();
    const names = state.lines.map((each) => `${each.name || 'Soap'} ${each.qty}+${each.freeQty || 0}`);
    parts.push([...names, state.docDiscount, state.loyaltyPoints].join(', '));
    expect(await editor.save()).toMatchObject({ ok: true });
  }
  // Points are shared by what has been returned so far: 3 of 10 give 3.009, cut to 3; 6 of 10 give
  // 6.018, cut to 6.01, less 3 is 3.01; the rest is 4.02. Together that is 10.03 again. The free
  // soaps and the freight come back with the last part.
  expect(parts).toEqual(['Soap 3+0, 30.00, 3', 'Soap 3+0, 30.00, 3.01', 'Soap 4+2, Freight 1+0, 40.00, 4.02']);
  expect(await balances(db)).toEqual(before);

  const secondReturn = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  expect(secondReturn.now().state.lines).toEqual([]);
  // Books a return without the form, which shows that the limit is also kept when the document is
  // stored, not only by the form's empty list.
  const more = counter.book('more', 'credit_note', { refInvoiceId: 'bill', lines: [line('soap', '1')] });
  await expect(more).rejects.toThrow('return_above_billed');
});

test('the last part of a bill makes up for the rounding of all the others', async () => {
  const counter = await openShop({ 'sale.round_off': true });
  const before = await balances(counter.db);
  await counter.book('bill', 'sale', { lines: [line('soap', '4', { unitPrice: '10.40', taxCode: 'none' })] });
  // Four at 10.40 are 41.60, billed as 42.00. A single one is 10.40, rounded to 10.00, so three
  // parts give back 30.00 and the last one has to give 12.00, not 10.00.
  for (const total of ['10.00', '10.00', '10.00', '12.00']) {
    const editor = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
    await editor.patch(0, { qty: '1' });
    expect(editor.now().summary?.grandTotal.value).toBe(total);
    await editor.save();
  }
  expect(await balances(counter.db)).toEqual(before);
});

test('a bill is rounded as it was agreed, whoever changes it', async () => {
  const counter = await openShop({ 'sale.round_off': true, 'sale.round_off_to': '10' });
  await counter.book('bill', 'sale');
  // The value is stored as JSON, so this text needs quotes of its own. With the new step of one
  // rupee two pieces would cost 236.00; the bill's own step of ten makes that 240.00.
  await counter.db.execute(setting('sale.round_off_to', '"1"'));
  const editor = await counter.open({ id: 'bill' });
  await editor.patch(0, { qty: '2' });
  expect(editor.now().summary?.grandTotal.value).toBe('240.00');
  const two = documentInput('sale', { lines: [line('plain', '2')] });
  // Changes the bill a second way, without the editor, and the agreed rounding has to hold there
  // as well.
  expect(await counter.data.finalizer.amendInvoice('bill', two)).toMatchObject({ grandTotalMinor: 24_000n });
});

test('the rest of an opened box is returned in pieces', async () => {
  const counter = await openShop({ 'item.units': true, 'sale.free_qty': true });
  const boxes = { unitCode: 'BOX', unitPrice: '120', freeQty: toDecimal('1'), discount: toDecimal('12') };
  await counter.book('bill', 'sale', { lines: [line('cup', '2', boxes)] });
  const first = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  // The unit has to change before the quantity, since 5 would otherwise mean five boxes, more than
  // were sold.
  await first.work((e) => e.dispatch({ type: 'setLineUnit', key: `${e.state.lines[0]?.key}`, unitCode: 'PCS' }));
  await first.patch(0, { qty: '5' });
  await first.save();
  const rest = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  // A box holds 12 cups. Two boxes are 24, less the 5 returned leaves 19, which is no whole number
  // of boxes, so the form switches to pieces: the free box becomes 12 and the price 120 / 12 =
  // 10.00.
  expect(rest.now().state.lines).toMatchObject([{ qty: '19', freeQty: '12', unitCode: 'PCS', unitPrice: '10.00' }]);
  // The switch to pieces is the form's own proposal and must not count as an edit by the user.
  expect(rest.now().isDirty).toBe(false);
  await rest.save();
  expect(await counter.stockOf(shop.cup)).toBe('0');
});

test('125 grams are returned as 125 grams if the kilogram has three decimals', async () => {
  const counter = await openShop({ 'item.units': true });
  for (const [id, decimals] of Object.entries({ KGS: 3, GMS: 0 }))
    await addRow(counter.db, 'units', { id, code: id, decimals });
  await counter.db.execute("UPDATE items SET unit_id = 'KGS', secondary_unit_id = 'GMS', conversion_factor = '1000'");
  await counter.book('bill', 'sale', { lines: [line('soap', '0.125', { unitCode: 'KGS' })] });
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  // Unlike the opened box, 0.125 fits the three decimals of its unit, so the line is not turned
  // into 125 of the smaller one.
  expect(editor.now().state.lines).toMatchObject([{ qty: '0.125', unitCode: 'KGS' }]);
});

test('a return of more than a line has left is refused at that line, even after its bill was edited', async () => {
  const counter = await openShop();
  const repair = { ...line('soap', '1'), itemId: null, description: 'Repair' };
  await counter.book('bill', 'sale', { lines: [line('soap', '2'), repair] });
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  await editor.patch(0, { qty: '3' });
  expect(await editor.save()).toEqual({ ok: false, message: 'ret_err_aboveBilled' });
  // The refusal appears both as the result of the save and at the quantity of the line concerned.
  // The form stays usable, so a smaller quantity can be saved next.
  expect(editor.now().lineError(`${editor.now().state.lines[0]?.key}`, 'qty')).toBe('ret_err_aboveBilled');
  await editor.patch(0, { qty: '1' });
  expect(await editor.save()).toMatchObject({ ok: true });

  // Saves the bill again between the two returns. What was already returned must still be found
  // afterwards: one soap is left, and the repair, returned whole the first time, is not offered
  // again.
  await note(counter, 'bill');
  const rest = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  expect(rest.now().state.lines.map(({ itemId, qty }) => [itemId, qty])).toEqual([['soap', '1']]);
});

test('what the user types on a return is not computed again', async () => {
  const counter = await openShop({ ...points, 'sale.free_qty': true });
  const lines = [line('soap', '10', { freeQty: toDecimal('2') })];
  await counter.book('bill', 'sale', { lines, loyaltyPointsC: 2_000n });
  const editor = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  await editor.patch(0, { freeQty: '' });
  await editor.work((e) => e.loyalty.toggle(false));
  // Sets the quantity last, because a new quantity is what makes the form share out free goods and
  // points. The emptied field and the switched-off points have to survive it.
  await editor.patch(0, { qty: '10' });
  expect(editor.now()).toMatchObject({ loyalty: { on: false }, state: { lines: [{ freeQty: '' }] } });
  expect(await editor.save()).toMatchObject({ ok: true });
  // Free goods that the customer kept cannot be returned alone, so nothing is left to return.
  const rest = await counter.open({ docType: 'credit_note', returnOf: 'bill' });
  expect(rest.now().returning?.nothingLeft).toBe(true);
});

test('the bill of an order that was paid in full comes to what was paid', async () => {
  const counter = await openShop({ 'txn.orders': true, 'sale.round_off': true });
  const paid = { receivedRows: [{ mode: 'cash', amountMinor: 19_958n }] };
  const lines = [line('soap', '1', { unitPrice: '169.14' })];
  await counter.book('order', 'sale_order', { lines, roundOff: false, ...paid });
  const editor = await counter.open({ from: { sources: ['order'] } });
  expect(await editor.save()).toMatchObject({ ok: true });
  // The order was not rounded off and was paid with 199.58. Rounding is on for new sales, and a
  // bill of 200.00 would leave 0.42 open although the customer had paid everything.
  expect(await counter.bills('grand_total_minor, received_minor')).toEqual([
    { grand_total_minor: 19_958, received_minor: 19_958 },
  ]);
});

test('the free goods and the discounts of an order are billed once', async () => {
  const counter = await openShop({ 'txn.orders': true });
  const lines = [line('soap', '10', { freeQty: toDecimal('2'), discount: toDecimal('50') })];
  await counter.book('order', 'sale_order', { lines, docDiscount: toDecimal('100') });
  for (const qty of ['6', '4']) {
    const editor = await counter.open({ from: { sources: ['order'] } });
    await editor.patch(0, { qty });
    await editor.save();
    // Billing only a part leads to a question about the rest, which may come up a moment after the
    // save. The answer is tried until it is taken, before the next round bills the same order
    // again.
    await waitFor(async () => expect(await editor.work((e) => e.answerPartial(true))).toBeDefined());
  }
  expect(await counter.stockOf(shop.soap)).toBe('-12');
  const offLines = '(SELECT SUM(discount) FROM invoice_lines WHERE invoice_id = invoices.id) AS off_lines';
  // The first bill takes both discounts whole, 100 off the document and 50 off the line, and the
  // second gets none. The stock of −12 is 6 + 4 sold and the 2 free ones, counted once.
  expect(await counter.bills(`doc_discount, ${offLines}`)).toEqual([
    { doc_discount: '100.0000', off_lines: 50 },
    { doc_discount: '0.0000', off_lines: 0 },
  ]);
});

test('challans that are billed together keep the discount of each', async () => {
  const counter = await openCounter({ settings: { 'txn.challan': true } });
  for (const id of ['one', 'two']) await counter.book(id, 'challan', { docDiscount: toDecimal('50') });
  const editor = await counter.open({ from: { sources: ['one', 'two'], bulk: true } });
  // Each challan comes to 118 less its own 50, i.e. 68, and two of them make 136. With only one of
  // the discounts it would be 186.
  expect(editor.now().summary?.grandTotal.value).toBe('136.00');
});

test.each(['copyOf', 'from'] as const)(
  'a bill made from another document gets a due date like any new one: %s',
  async (way) => {
    const counter = await openCounter({ settings: { 'txn.orders': true, 'sale.due_dates': true } });
    await counter.db.execute('UPDATE parties SET credit_days = 9');
    await counter.book('old', way === 'from' ? 'sale_order' : 'sale');
    const editor = await counter.open(way === 'from' ? { from: { sources: ['old'] } } : { copyOf: 'old' });
    const { docDate, dueDate } = editor.now().state;
    // The date counts from the new bill's own day with the party's nine days of credit, whether
    // the source is a sale or an order.
    expect(dueDate).toBe(dueDateFor(docDate, 9));
  },
);

test.each([
  ['sale', 'in', 'credit_note'],
  ['purchase', 'out', 'debit_note'],
] as const)(
  'a full refund of a returned %s leaves out the discount that nobody paid, once',
  async (docType, kind, noteType) => {
    const counter = await openCounter();
    const { finalizer } = counter.data;
    const partyId = shop.trader;
    await counter.book('bill', docType, { partyId, lines: [line('plain', '10')] });
    const links = [{ invoiceId: 'bill', amountMinor: 118_000n }];
    // Settles the bill of 1180 with 1000 in money and 180 as discount, so no more than 1000 may
    // ever be paid back.
    await finalizer.finalizePayment(paymentInput(100_000n, { kind, partyId, discountMinor: 18_000n, links }));
    async function refunds(qty: string, inFull: string) {
      const editor = await counter.open({ docType: noteType, returnOf: 'bill' });
      await editor.patch(0, { qty });
      // The form reads the party's account after it has opened.
      await waitFor(() => expect(editor.now().received).toMatchObject({ discounts: [{ amount: '₹180.00' }], inFull }));
      await editor.work((e) => e.received.receiveAll());
      expect(editor.now().received.total.value).toBe(inFull);
      expect(await editor.save()).toMatchObject({ ok: true });
    }
    // Four of ten are worth 472, less the discount of 180 is 292. The second return finds the
    // discount already used and pays the full 118.
    await refunds('4', '292.00');
    await refunds('1', '118.00');
    // The refund of the first return's rest pays out the discount, so that the last return leaves it out again.
    const rest = paymentInput(18_000n, { kind: kind === 'in' ? 'out' : 'in', partyId });
    await finalizer.finalizePayment(rest);
    // Five are worth 590, less 180 again is 410. All payments together, 292 + 118 + 180 + 410,
    // make exactly the 1000 that was paid.
    await refunds('5', '410.00');
  },
);
