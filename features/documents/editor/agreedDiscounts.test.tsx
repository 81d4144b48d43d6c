/*
 * Stores a document through the editor form with discounts set on the item, reopens, copies or
 * bills it with other quantities, and checks the grand total each time. A discount that came from
 * the item has to follow the new quantity, while one typed in rupees stays fixed on an edited bill
 * and is shared out when part of the goods came back. The table cases work through the form, and
 * the last test books its documents directly.
 */
import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import type { DocType } from '@/domain/documents/documentTypes';
import { toDecimal } from '@/domain/money/decimal';
import { openCounter } from './testing';

/**
 * Rounding off is on, so the expected totals are whole rupees: 20% off ₹999 is 799.20, less 10% is
 * 719.28, and the case expects 719.00.
 */
const settings = {
  'txn.orders': true,
  'txn.estimate': true,
  'txn.challan': true,
  'item.item_wise_discount': true,
  'sale.txn_discount': true,
  'sale.round_off': true,
};

const agreed = {
  '₹10 off each': "sale_price = '100', sale_discount = '10', sale_discount_type = 'amount'",
  '20% off ₹999': "sale_price = '999', sale_discount = '20', sale_discount_type = 'pct'",
  '15% off ₹1,499': "sale_price = '1499', sale_discount = '15', sale_discount_type = 'pct'",
} as const;

/**
 * Each entry builds the part of the editor target that names the old document. A key `from` also
 * makes the new document a sale, further down.
 */
const ways = {
  'changed to': (id: string) => ({ id }),
  'copied with': (id: string) => ({ copyOf: id }),
  'billed as': (id: string) => ({ from: { sources: [id] } }),
  'billed, after nine were returned, as': (id: string, lineId: string) => ({
    from: { sources: [id], returned: { [lineId]: '9' } },
  }),
};

/**
 * For each case: the agreed discount, the document's type and quantity, the percentage off the whole document, what is
 * done with the document, and the expected total for each new quantity.
 */
const deals: readonly [keyof typeof agreed, DocType, string, string, keyof typeof ways, Record<string, string>][] = [
  ['₹10 off each', 'sale', '5', '', 'changed to', { 1: '90.00', 10: '900.00' }],
  ['₹10 off each', 'sale_order', '10', '', 'changed to', { 2: '180.00' }],
  ['₹10 off each', 'sale', '5', '', 'copied with', { 2: '180.00' }],
  ['₹10 off each', 'sale_order', '10', '', 'billed as', { 3: '270.00', 7: '630.00' }],
  ['₹10 off each', 'challan', '10', '', 'billed, after nine were returned, as', { 1: '90.00' }],
  ['20% off ₹999', 'sale', '4', '10', 'changed to', { 1: '719.00' }],
  ['15% off ₹1,499', 'sale', '1', '10', 'changed to', { 3: '3440.00' }],
  ['15% off ₹1,499', 'estimate', '3', '10', 'billed as', { 1: '1147.00' }],
];

test.each(deals)(
  '%s on a %s of %s, with %s% off the whole document, %s',
  async (item, docType, qty, pct, way, totals) => {
    const counter = await openCounter({ settings });
    const { db } = counter;
    // Without a tax the total is just price less discounts. For three at ₹1,499 less 15%, that is
    // 3822.45, and 10% off the whole leaves 3440.205, so 3440.00.
    await db.execute(`UPDATE items SET ${agreed[item]}, price_inclusive = 0, tax_group_id = NULL, gst_rate = NULL`);
    const first = await counter.open({ docType });
    await first.pickParty('asha');
    await first.add('soap', { qty });
    if (pct) await first.work((e) => e.dispatch({ type: 'setDocDiscountPct', value: pct }));
    expect(await first.save()).toMatchObject({ ok: true });
    const [stored] = await db.getAll('SELECT id, invoice_id FROM invoice_lines');
    const target = ways[way](`${stored?.invoice_id}`, `${stored?.id}`);

    const totalsNow: Record<string, string | undefined> = {};
    // Also tests documents as older app versions stored them, i.e. without `agreed`. Documents with a percentage off
    // the whole document are left out, since that percentage is stored in `agreed`.
    for (const older of pct ? [false] : [false, true]) {
      if (older)
        for (const table of ['invoices', 'invoice_lines']) await db.execute(`UPDATE ${table} SET agreed = NULL`);
      for (const part of Object.keys(totals)) {
        const editor = await counter.open({ docType: 'from' in target ? 'sale' : docType, ...target });
        await editor.patch(0, { qty: part });
        totalsNow[part] = editor.now().summary?.grandTotal.value;
        // The editor is closed unsaved, so the next quantity starts from the same stored document.
        editor.close();
      }
      expect(totalsNow, older ? 'older' : 'stored now').toEqual(totals);
    }
  },
);

test('a typed discount in rupees stays as it is, and returned goods take their share of it', async () => {
  const counter = await openCounter({ settings });
  const lines = [line('plain', '10', { discount: toDecimal('50'), taxCode: 'none' })];
  await counter.book('bill', 'sale', { lines, docDiscount: toDecimal('100') });
  await counter.book('challan', 'challan', { lines, docDiscount: toDecimal('100') });
  // On an edited bill both typed amounts stay whole: 5 × 100 − 50 − 100 = 350.
  const stored = await counter.open({ id: 'bill' });
  await stored.patch(0, { qty: '5' });
  expect(stored.now().summary?.grandTotal.value).toBe('350.00');

  const [{ id } = {}] = await counter.db.getAll("SELECT id FROM invoice_lines WHERE invoice_id = 'challan'");
  // Six of ten came back, so four tenths of each discount remain: 400 − 20 − 40 = 340.
  const rest = await counter.open({ from: { sources: ['challan'], returned: { [`${id}`]: '6' } } });
  expect(rest.now().summary?.grandTotal.value).toBe('340.00');
});
