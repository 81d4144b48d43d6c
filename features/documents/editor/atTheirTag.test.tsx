/*
 * Checks what a document costs when it is billed, converted or copied from an earlier one and tax
 * rates, GST schemes, prices or parties have changed in between. Each test opens a shop with
 * prices that include tax, writes a document through the editor, changes the shop's data and then
 * makes the next document from the first. Totals come from the saved invoice or from the editor
 * while it is open. A random test covers chains of documents with goods at their listed price, and
 * the others cover typed prices, other firms, payments and freight.
 */
import { expect, test } from 'vitest';
import { todayIso } from '@/core/calendar/calendar';
import { register, shop } from '@/data/testing/company';
import type { DocType } from '@/domain/documents/documentTypes';
import type { GstRegistration } from '@/domain/gst/gstTerms';
import { seeded } from '@/domain/testing/seeded';
import { gstOfMonth } from '@/service/reports/testing/gstOfMonth';
import type { EditorTarget } from './editorTarget';
import type { EditorLine } from './state/editorLine';
import { openCounter } from './testing';

/**
 * Merging must stay off, as the random test can draw the same item twice. Two lines of 10 soaps
 * would otherwise become one of 20 and reach the wholesale price of ₹90, which the expected sums
 * do not allow for.
 */
const settings = {
  ...{ 'txn.orders': true, 'txn.estimate': true, 'txn.proforma': true, 'txn.challan': true },
  ...{ 'sale.merge_same_item': false, 'purchase.merge_same_item': false, 'sale.additional_charges': true },
  ...{ 'item.units': true, 'item.wholesale_price': true, 'item.item_wise_discount': true },
};

/**
 * The tax rate, the GST schemes and the soap's price, which can change between one document and the next. If `rate` is
 * null, the items have no tax.
 */
interface Now {
  /**
   * Left out, it means 18 per cent. Null is a value of its own, and is written to the items as it
   * stands.
   */
  readonly rate?: string | null;
  readonly scheme?: GstRegistration;
  readonly supplier?: 'regular' | 'composition';
  /** Sale price of the soap. */
  readonly price?: string;
  /**
   * Says whether `price` includes tax. Only the sale price of the soap follows it, and purchase
   * prices still include tax.
   */
  readonly inclusive?: boolean;
}

/**
 * A shop whose prices include tax, for sales and purchases. Soap costs ₹118, and a box of twelve cups ₹240. From 20
 * pieces on, soap is sold at ₹90.
 */
async function openShop(more: Readonly<Record<string, unknown>> = {}) {
  const counter = await openCounter({ settings: { ...settings, ...more } });
  const { db } = counter;
  const wholesale = "wholesale_price = '90', wholesale_price_inclusive = 1, wholesale_min_qty = '20'";
  await db.execute(`UPDATE items SET purchase_price = 118, ${wholesale} WHERE id = 'soap'`);
  await db.execute("UPDATE items SET sale_price = '240', purchase_price = '240' WHERE id = 'cup'");
  // There is no WHERE here, so this applies to all items. Without a tax group, the rate that
  // `update` writes is the one set on the item itself.
  await db.execute('UPDATE items SET price_inclusive = 1, purchase_price_inclusive = 1, tax_group_id = NULL');

  // Fields that are left out go back to their defaults, not to what they were before. For example,
  // `update({ rate: '5' })` also sets the soap's price to 118 and both schemes to regular. A null
  // rate is kept, since defaults replace only undefined.
  async function update({
    rate = '18',
    scheme = 'regular',
    supplier = 'regular',
    price = '118',
    inclusive = true,
  }: Now) {
    await db.execute('UPDATE items SET gst_rate = ?', [rate]);
    const soap = "UPDATE items SET sale_price = ?, price_inclusive = ? WHERE id = 'soap'";
    await db.execute(soap, [price, inclusive ? 1 : 0]);
    await db.execute('UPDATE parties SET gst_type = ? WHERE id = ?', [supplier, shop.supplier]);
    await register(db, scheme);
  }
  await update({});

  /** Opens a document, enters data and saves it. Returns its id and its stored total in rupees. */
  async function write(target: Partial<EditorTarget>, type: (editor: Editor) => unknown = () => undefined) {
    const editor = await counter.open(target);
    await type(editor);
    const saved = await editor.save();
    // The editor is closed before the result is checked, so a failed save does not leave it open.
    editor.close();
    if (!saved.ok) throw new Error(`${saved.message}`);
    // Division by 100.0 keeps the paise. Between integers, 106250 / 100 would give 1062 and hide a
    // difference of half a rupee.
    const { rupees } = await db.get('SELECT grand_total_minor / 100.0 AS rupees FROM invoices WHERE id = ?', [
      saved.id,
    ]);
    return { id: saved.id, total: rupees };
  }
  return { ...counter, update, write };
}

type Editor = Awaited<ReturnType<Awaited<ReturnType<typeof openCounter>>['open']>>;

const isBought = (docType: DocType) => docType.startsWith('purchase');

/**
 * Returns a function that fills in an editor, to be passed to `write`. The party comes first, then
 * the price mode, then the lines, so a typed `unitPrice` is entered in the mode that `withTax`
 * asks for. By default that is a price without tax.
 */
const goods =
  (docType: DocType, lines: readonly Partial<EditorLine>[], withTax = false) =>
  async (editor: Editor) => {
    await editor.pickParty(isBought(docType) ? shop.supplier : shop.customer);
    await editor.work((e) => e.priceMode.set(withTax));
    for (const { itemId, ...patch } of lines) await editor.add(`${itemId}`, patch);
  };

/**
 * The random test starts one chain from each key, so a type needs an entry here even if nothing
 * follows it. With an empty list, the chain goes on with copies.
 */
const conversions: Partial<Record<DocType, readonly DocType[]>> = {
  estimate: ['sale', 'sale_order'],
  proforma: ['sale', 'sale_order'],
  sale_order: ['sale'],
  challan: ['sale'],
  sale: [],
  purchase_order: ['purchase'],
  purchase: [],
};

// The listed prices include tax, so a change of rate may only move money between goods and tax.
// The sum that was agreed at the start must come out again after each step.
test.each([1, 2, 3, 4])(
  'goods at their listed price cost what was agreed, whatever tax rates and GST schemes follow: seed %i',
  async (seed) => {
    const below = seeded(seed);
    const oneOf = <T,>(list: readonly T[]) => list[below(list.length)] as T;
    const counter = await openShop();
    // An entry that is listed twice is drawn twice as often: the firm is regular in two draws out
    // of four, and the supplier in two out of three.
    const change = () =>
      counter.update({
        rate: oneOf([null, '5', '12', '18', '28']),
        scheme: oneOf(['regular', 'regular', 'unregistered', 'composition']),
        supplier: oneOf(['regular', 'regular', 'composition']),
      });
    // Pairs each line with the rupees it must cost, tax included. Five soaps are 5 × 118 = 590,
    // and ten with 10% off are 1180 - 118 = 1062. Twenty cost 20 × 90 = 1800 in a sale, but 2360
    // in a purchase, which has no wholesale price. Seven single cups out of a box of twelve are 7
    // × 240 / 12 = 140.
    const somethingOf = (docType: DocType) =>
      oneOf<[rupees: number, line: Partial<EditorLine>]>([
        [590, { itemId: shop.soap, qty: '5' }],
        [isBought(docType) ? 2360 : 1800, { itemId: shop.soap, qty: '20' }],
        [1062, { itemId: shop.soap, qty: '10', discountPct: '10', discountEntry: 'pct' }],
        [480, { itemId: shop.cup, qty: '2' }],
        [140, { itemId: shop.cup, qty: '7', unitCode: 'PCS' }],
      ]);

    for (const first of Object.keys(conversions) as DocType[]) {
      const way: string[] = [];
      let agreed = 0;
      let sources: string[] = [];
      // Up to three orders or challans are billed together.
      for (let count = ['sale_order', 'challan'].includes(first) ? 1 + below(3) : 1; count > 0; count -= 1) {
        // The tax data changes before each source too, so orders that are billed together may have
        // been written under different rates and schemes.
        await change();
        const lines = Array.from({ length: 1 + below(3) }, () => somethingOf(first));
        const rupees = lines.reduce((sum, [each]) => sum + each, 0);
        const typed = lines.map(([, line]) => line);
        const withTax = below(2) === 1;
        way.push(`${first} ${JSON.stringify(typed)} ${withTax}`);
        const written = await counter.write({ docType: first }, goods(first, typed, withTax));
        // `way` lists all steps so far, so a failure shows how the chain got there.
        expect(written.total, `${way}`).toBe(rupees);
        agreed += rupees;
        sources.push(written.id);
      }
      let docType = first;
      for (let step = 0; step < 3; step += 1) {
        await change();
        // Several sources are always converted, because a copy is made from one document only.
        // With a single source, the draw decides between converting and copying, and a type with
        // an empty list is copied in either case.
        const [next] = sources.length > 1 || below(2) ? (conversions[docType] ?? []) : [];
        way.push(next ?? 'duplicate');
        const from = next ? { from: { sources, bulk: sources.length > 1 } } : { copyOf: sources[0] };
        docType = next ?? docType;
        const converted = await counter.write({ docType, ...from });
        expect(converted.total, `${way}`).toBe(agreed);
        sources = [converted.id];
      }
    }
  },
  60_000,
);

/**
 * The soap at ₹100 plus tax, which is ₹118 at 18%.
 */
const untaxed = { price: '100', inclusive: false };

/** Ten soaps: how they were ordered, what has changed since, and the total of their bill. */
const deals: readonly (readonly [what: string, was: Now, typed: Partial<EditorLine>, is: Now, total: number])[] = [
  ['a bargain without tax', {}, { unitPrice: '90' }, { rate: '5' }, 945],
  ['a bargain that bore no tax', { rate: null }, { unitPrice: '110' }, {}, 1100],
  ['an MRP that bore no tax', { ...untaxed, rate: null }, { unitPrice: '118', mrp: '118.00' }, untaxed, 1180],
  ['a tag that fell with its rate', {}, {}, { rate: '5', price: '105' }, 1050],
  ['a price without tax', untaxed, {}, { ...untaxed, rate: '5' }, 1050],
  ['rupees off', {}, { discount: '100', discountEntry: 'amount' }, { rate: '5' }, 1062],
];

// Prices without tax get the new rate: ten at 90 with 5% are 900 + 45 = 945. A price agreed when
// there was no tax stays whole, so ten at 110 are still 1100. A discount of 100 before tax took
// 118 off the order at 18%, and 1180 - 118 = 1062 still holds at 5%.
test.each(deals)('%s', async (_, settingsThen, typed, settingsNow, total) => {
  const counter = await openShop({ 'item_fields.mrp': true });
  await counter.update(settingsThen);
  const soaps = goods('sale_order', [{ itemId: shop.soap, qty: '10', ...typed }]);
  const { id } = await counter.write({ docType: 'sale_order' }, soaps);
  await counter.update(settingsNow);
  expect((await counter.write({ from: { sources: [id] } })).total).toBe(total);
});

// Ten soaps must stay at 1180 in six readings: two fresh copies, the sale under the unregistered
// firm and back under the first one, then the sale with prices shown with tax, and the purchase
// from a composition supplier.
test('a copy costs the same with and without tax in the prices, and from a firm or a supplier that charges no tax', async () => {
  const counter = await openShop();
  await register(counter.db, 'unregistered', shop.otherFirmId);
  const ten = [{ itemId: shop.soap, qty: '10' }];
  const sale = await counter.write({}, goods('sale', ten));
  const purchase = await counter.write({ docType: 'purchase' }, goods('purchase', ten));
  await counter.db.execute("UPDATE parties SET gst_type = 'composition' WHERE id = ?", [shop.trader]);

  const copy = await counter.open({ copyOf: sale.id });
  const bought = await counter.open({ docType: 'purchase', copyOf: purchase.id });
  const total = (editor: Editor) => editor.now().summary?.grandTotal.value;
  const totals = [total(copy), total(bought)];
  // Going back to the first firm shows that the change can be undone without the total drifting.
  for (const firm of [shop.otherFirmId, shop.firmId]) {
    await copy.work((e) => e.setFirm(firm));
    totals.push(total(copy));
  }
  await copy.work((e) => e.priceMode.set(true));
  await bought.pickParty(shop.trader);
  expect([...totals, total(copy), total(bought)]).toEqual(Array(6).fill('1180.00'));
  // The price mode now includes tax, so 50 is the full price of one soap. Ten cost 500 even after
  // the switch to a firm that charges no tax.
  await copy.patch(0, { unitPrice: '50' });
  await copy.work((e) => e.setFirm(shop.otherFirmId));
  expect(total(copy), 'what somebody typed').toBe('500.00');
});

// Rounding off is disabled, as it could hide a difference of some paise between the order and its
// bill.
test('an order that was paid in full is billed to the paisa under every rate, and the books and returns agree', async () => {
  const counter = await openShop({ 'sale.round_off': false });
  const kinds = [
    ['sale_order', 'sale'],
    ['purchase_order', 'purchase'],
  ] as const;
  for (const rate of ['5', '12']) {
    for (const [order, bill] of kinds) {
      // Puts the rate back to 18, since the round before left it at 5 or 12. Each order is
      // therefore agreed and paid at 18%.
      await counter.update({});
      const { id } = await counter.write({ docType: order }, async (editor) => {
        await goods(order, [{ itemId: shop.soap, qty: '10' }])(editor);
        await editor.work((e) => e.received.receiveAll());
      });
      await counter.update({ rate });
      const billed = await counter.write({ docType: bill, from: { sources: [id] } });
      expect(billed.total).toBe(1180);
      // A bill that is opened again must show the same total, owe nothing and not count as
      // changed.
      const reopened = await counter.open({ docType: bill, id: billed.id });
      const { summary, received, isDirty } = reopened.now();
      expect([summary?.grandTotal.value, received.balance.value, isDirty]).toEqual(['1180.00', '0.00', false]);
      reopened.close();
    }
  }
  // A party appears here if its debits and credits differ. After full payment, neither the
  // customer nor the supplier may be left.
  const owed = 'SELECT party_id FROM journal_lines GROUP BY party_id HAVING SUM(debit_minor - credit_minor) <> 0';
  expect(await counter.db.getAll(owed)).toEqual([]);
  // The sales come to 2,360, i.e. 2,177.38 plus 182.62 of tax, and so do the purchases.
  expect(await gstOfMonth(counter.db, todayIso().slice(0, 7))).toMatchObject({
    consumers: [
      [5, 1123.81, 28.1],
      [12, 1053.57, 63.21],
    ],
    accounts: { GST_IN_CGST: -91.31, GST_OUT_CGST: 91.31, PURCHASES: -2177.38, SALES: 2177.38 },
  });
});

// Each challan holds ten soaps for 1180 and one box of cups for 240. Two of them make 2840, and
// freight of 50 + 50 with 18% tax adds 118, which gives 2958.
test('challans that are billed together have one freight charge, and the current HSN codes', async () => {
  const freight = JSON.stringify([{ name: 'Freight', on: true, sac: '9965', rate: '18' }]);
  const counter = await openShop({ 'sale.charges': freight });
  const { db } = counter;
  const sources: string[] = [];
  for (const scheme of ['unregistered', 'regular'] as const) {
    await counter.update({ scheme });
    const { id } = await counter.write({ docType: 'challan' }, async (editor) => {
      await goods('challan', [
        { itemId: shop.soap, qty: '10' },
        { itemId: shop.cup, hsnSac: '6911' },
      ])(editor);
      await editor.work((e) => e.setCharge('Freight', '50'));
    });
    sources.push(id);
  }
  // Changed after both challans were saved. The soap lines must take the new code from the item,
  // while the cups keep the code that was typed on their lines.
  await db.execute("UPDATE items SET hsn_sac = '3401' WHERE id = 'soap'");
  const editor = await counter.open({ from: { sources, bulk: true } });
  expect(editor.now().completedInPart, 'all of it is billed').toBeNull();
  const seen = () => {
    const { charges, summary, state } = editor.now();
    return [charges.map(({ amount }) => amount), summary?.grandTotal.value, state.lines.map(({ hsnSac }) => hsnSac)];
  };
  // The last code belongs to the freight, which stands as one line after the goods of both
  // challans.
  const codes = ['3401', '6911', '3401', '6911', '9965'];
  expect(seen()).toEqual([['100.00'], '2958.00', codes]);
  // The typed 80 replaces the sum of both charges. With tax it is 94.40, so the bill comes to
  // 2934.40 and is rounded to 2934.
  await editor.work((e) => e.setCharge('Freight', '80'));
  expect(seen()).toEqual([['80'], '2934.00', codes]);
});
