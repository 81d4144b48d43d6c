import { expect, test } from 'vitest';
import type { LineInput } from '@/data/finalizer/documents/documentInput';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { openShopOnFile, type Page } from './testing/reportShop';
import { paiseOf } from './testing/ties';

// Prices and discounts are in whole rupees, so that each tax is a whole number of paise and the test does not depend on
// rounding.

interface Typed {
  readonly item: 'soap' | 'oil' | 'cup';
  readonly pieces: number;
  readonly free: number;
  readonly price: number;
  readonly off: number;
}

const gst = { soap: 18, oil: 12, cup: 18 };
const marketTax = { soap: 0, oil: 1, cup: 0 };
const number = (value: number): Decimal => toDecimal(`${value}`);

function asInput({ item, pieces, free, price, off }: Typed, near: boolean): LineInput {
  const [kinds, rate] = [near ? (['cgst', 'sgst'] as const) : (['igst'] as const), gst[item]];
  return line(item, `${pieces}`, {
    unitPrice: `${price}`,
    freeQty: number(free),
    discount: number(off),
    ...(item === 'cup' && { unitCode: 'PCS', unitFactor: number(12) }),
    ...(marketTax[item] && {
      components: [
        ...kinds.map((kind) => ({ kind, rate: number(rate / kinds.length) })),
        { kind: 'other', rate: number(marketTax[item]) } as const,
      ],
    }),
  });
}

test('the reports of a quarter of random trade match the sums of the typed lines', async () => {
  const { finalizer, run } = await openShopOnFile();
  const below = seeded(1);
  const oneOf = <const Choice>(...choices: readonly Choice[]) => choices[below(choices.length)] as Choice;
  const sums = new Map<string, number>();
  const add = (name: string, amount: number) => sums.set(name, (sums.get(name) ?? 0) + amount);

  /** Adds the expected amounts (in paise) and pieces of a bill to `sums`. */
  function addUp(type: 'sale' | 'purchase', partyId: string, typed: readonly Typed[], discount: number, sign: 1 | -1) {
    const [sold, near] = [type === 'sale', partyId !== shop.farCustomer];
    add(partyId, (sold ? -100 : 100) * sign * discount);
    for (const { item, pieces, free, price, off } of typed) {
      const rupees = sign * (pieces * price - off);
      add(partyId, (sold ? 1 : -1) * rupees * (100 + gst[item] + marketTax[item]));
      add(`stock of ${item}`, (sold ? -1 : 1) * sign * (pieces + free));
      add(sold ? `sold in ${near ? 'b2cs' : sign > 0 ? 'b2b' : 'cdnr'}` : 'bought', rupees * 100);
      add(`${near ? 'CGST and SGST' : 'IGST'} on ${type}s`, rupees * gst[item]);
    }
  }

  for (let bill = 0; bill < 60; bill++) {
    const type = oneOf('sale', 'sale', 'purchase');
    const partyId = type === 'purchase' ? shop.supplier : oneOf(shop.customer, shop.farCustomer);
    const near = partyId !== shop.farCustomer;
    const typed = Array.from({ length: 1 + below(3) }, () => {
      const [item, free] = [oneOf('soap', 'oil', 'cup'), oneOf(0, 0, 1)];
      return { item, free, pieces: 2 + below(20), price: 5 + below(300), off: below(5) };
    });
    const [docDate, docDiscount] = [oneOf('2025-04-30', '2025-05-01', '2025-06-30'), below(4)];
    const common = { partyId, docDate, placeOfSupply: near ? '27' : '29', roundOff: false };
    const lines = typed.map((each) => asInput(each, near));
    const { invoiceId } = await finalizer.finalizeNew(
      documentInput(type, { ...common, lines, docDiscount: number(docDiscount) }),
    );
    const outcome = oneOf('kept', 'kept', 'returned in part', 'cancelled');
    if (outcome === 'cancelled') await finalizer.cancelInvoice(invoiceId, 'a mistake');
    else addUp(type, partyId, typed, docDiscount, 1);
    if (outcome !== 'returned in part') continue;
    const returned = typed.slice(0, 1).map((each) => ({ ...each, pieces: 1, free: 0, off: 0 }));
    const note = { ...common, refInvoiceId: invoiceId, lines: returned.map((each) => asInput(each, near)) };
    await finalizer.finalizeNew(documentInput(type === 'sale' ? 'credit_note' : 'debit_note', note));
    addUp(type, partyId, returned, 0, -1);
  }

  const quarter = { from: '2025-04-01', to: '2025-06-30' };
  const reported = new Map<string, number>();
  const report = (name: string, rupees: unknown) => reported.set(name, Number(paiseOf(rupees)));
  for (const { ref, balance } of (await run('all_parties', { date: quarter.to })).rows) report(ref.id, balance);
  for (const { item_name, stock_qty } of (await run('stock_summary', { date: quarter.to })).rows) {
    const name = item_name.toLowerCase();
    reported.set(`stock of ${name}`, Math.round(stock_qty * (name === 'cup' ? 12 : 1)));
  }
  const outward = await run('gstr1', quarter);
  for (const { gst_section, taxable } of outward.rows) report(`sold in ${gst_section}`, taxable);
  report('IGST on sales', outward.figures.igst);
  const halves = ({ cgst, sgst }: Page) => Number(cgst) + Number(sgst);
  report('CGST and SGST on sales', halves(outward.figures));
  const inward = await run('gstr2', quarter);
  report('bought', inward.figures.taxable);
  report('CGST and SGST on purchases', halves(inward.figures));
  expect(Object.fromEntries([...sums.keys()].map((name) => [name, reported.get(name)]))).toEqual(
    Object.fromEntries(sums),
  );
});
