/*
 * Checks that two devices which return parts of one bill without knowing of each other end with
 * the same books, and that the rest can still be returned. The counter saves the bill and shares
 * it with the office. In each of two rounds both devices try a random return before either pushes,
 * then both push and both pull. Finally the office returns what it sees as left, and the counter's
 * books must show nothing owed.
 */
import { expect, test } from 'vitest';
import { billLeft } from '@/data/documents/billLeft';
import { InvoiceRepository as Invoices } from '@/data/documents/invoiceRepository';
import type { CompanyDatabase } from '@/data/store/database';
import { readQuery } from '@/data/store/readQuery';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { openTestDevice, type TestDevice } from '@/service/testing/testDevice';
import { openTestShop } from '@/service/testing/testShop';
import { reduceEditor } from '../reducer/reduceEditor';
import { computeTotals } from '../totals/computeTotals';
import { toDocumentInput } from '../totals/toDocumentInput';
import { editorFromReturn } from './editorFromReturn';
import { withReturnShares } from './shares';

const firm = { id: shop.firmId, stateCode: '27', registration: 'regular' } as const;
const rules = { supplierState: '27', registration: 'regular', baseCurrency: 'INR', freeQty: true } as const;

/**
 * Saves a return on one device. It returns all that this device knows to be left of the bill, or a part of each line.
 */
async function returnGoods({ db, finalizer, deviceId }: TestDevice, partOf: (qty: number) => number = (qty) => qty) {
  // Read from this device's own database, so a return made on the other device counts only after a
  // pull.
  const unreturned = await billLeft(db, 'bill');
  if (!unreturned) throw new Error('no bill');
  const { balanceMinor } = await readQuery(db, Invoices.settlementQuery('bill'), Invoices.mapSettlement);
  const terms = { firm, rounding: null };
  const from = { left: unreturned, correctedSince: false, party: null, owesMinor: balanceMinor, earnedC: 0n, terms };
  let state = editorFromReturn('credit_note', from, '2025-06-20');
  for (const { key, kind, qty } of state.lines) {
    const part = partOf(Number(qty));
    // A charge is neither cut nor removed here. Its part is drawn all the same, so moving the draw
    // below this check would shift the later random numbers of a run.
    if (kind === 'charge') continue;
    state = reduceEditor(state, part > 0 ? { type: 'setQty', key, qty: `${part}` } : { type: 'removeLine', key });
  }
  state = withReturnShares(state);
  const totals = computeTotals(state, rules);
  if (!totals.ok || totals.empty) return;
  const { orgId, companyId } = shop;
  const input = toDocumentInput(state, {
    orgId,
    companyId,
    baseCurrency: 'INR',
    freeQty: true,
    grandTotal: totals.grandTotal,
    docDiscount: totals.docDiscount,
    roundOffAmount: totals.calc.roundOff,
  });
  // The device counter1 issues under C and office01 under O, so returns saved offline do not share
  // a letter.
  const issue = { kind: 'letter', letter: `${deviceId[0]?.toUpperCase()}` } as const;
  const [link] = input.billLinks ?? [];
  const worth = BigInt(totals.grandTotal.times(100).toFixed(0));
  // The link to the bill may not exceed the return itself. With a total of 123.45, worth is 12345:
  // a link of 20000 is cut to 12345, and one of 5000 stays.
  const billLinks = link ? [{ ...link, amountMinor: link.amountMinor < worth ? link.amountMinor : worth }] : [];
  await finalizer.finalizeNew({ ...input, billLinks, issue });
}

/** What the party still owes, in paise, and the stock that is still missing, in base units. */
async function open(db: CompanyDatabase) {
  const rows = await db.getAll(`SELECT 'owed' AS name, SUM(debit_minor - credit_minor) AS value FROM journal_lines
      WHERE account_code = 'AR'
    UNION ALL SELECT 'stock ' || item_id, ROUND(SUM(CAST(qty_delta AS REAL)), 4) FROM stock_movements GROUP BY item_id`);
  // Zero balances are dropped, so a settled bill has no `owed` key at all and a fully returned one
  // gives an empty object.
  return Object.fromEntries(rows.filter(({ value }) => value !== 0).map(({ name, value }) => [`${name}`, value]));
}

test.each([1, 2, 3, 4, 5, 6])(
  'after two devices returned parts of a bill offline, the rest can be returned: run %i',
  async (seed) => {
    const below = seeded(seed);
    const company = await openTestShop();
    const counter = await openTestDevice(company, 'counter1');
    const office = await openTestDevice(company, 'office01');
    await counter.pull();
    const freight = {
      ...line('plain', '1', { unitPrice: '500', taxCode: 'none' }),
      kind: 'charge',
      itemId: null,
    } as const;
    const lines = [
      line('plain', `${1 + below(9)}`, { freeQty: toDecimal(`${below(2)}`) }),
      line('cup', `${1 + below(4)}`, { unitCode: 'BOX' }),
      { ...freight, description: 'Freight' },
    ];
    const bill = documentInput('sale', { lines, docDiscount: toDecimal('10'), issue: { kind: 'letter', letter: 'C' } });
    await counter.finalizer.finalizeNew(bill, { id: 'bill' });
    await counter.push();
    await Promise.all([counter.pull(), office.pull()]);
    for (let round = 0; round < 2; round += 1) {
      // Both returns come before any push, so neither device knows of the other's. A return that
      // fails is skipped and the round goes on.
      for (const device of [counter, office]) await returnGoods(device, (qty) => below(qty + 1)).catch(() => {});
      for (const device of [counter, office]) await device.push();
      // Pulling waits until both have pushed; otherwise the counter would miss the office's return
      // of this round.
      for (const device of [counter, office]) await device.pull();
      expect(await open(office.db)).toEqual(await open(counter.db));
    }
    await returnGoods(office);
    await office.push();
    await counter.pull();
    const rest = await open(counter.db);
    expect(rest.owed).toBeUndefined();
    // Free goods are returned only together with the last paid goods of their bill line. If two devices return these
    // last goods in parts, and neither knows of the other's return, no return includes the free goods. They are then
    // still missing from the stock, and a notice tells the user.
    const isReported = company.refusals().some((refusal) => refusal.startsWith('returned_apart'));
    // For example, 3 paid and 1 free are sold. The counter returns 1 and the office 2, each still
    // seeing paid goods left, so the free one stays out. The debt must be settled even then.
    if (!isReported) expect(rest).toEqual({});
  },
);
