/*
 * Tests the record cards through `loadRecordCard`, running real queries against a test database.
 * Bills and payments are made by the finalizer, and then single columns are patched where a test
 * needs a fixed number or status. Most expectations compare the visible text of a card from top to
 * bottom, so they check order and omissions as well as amounts. Today is fixed at 10 February
 * 2026, which decides what is overdue or expired. A separate table of cases covers the matching of
 * document numbers.
 */
import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { documentInput, line, openBooks, paymentInput } from '@/data/testing/books';
import { addRow, addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { matchDocNumber } from '../matchDocNumber';
import type { RecordTarget } from '../recordPlan';
import { loadRecordCard } from './loadRecordCard';
import type { RecordLoadContext } from './recordCard';

const { t } = createFormatter('en', english);

/**
 * `id` is the record named in the question, while `chosen` is the document picked after a choice
 * was offered.
 */
type Asked = Partial<Omit<RecordTarget, 'name'>> & { id?: string; chosen?: string };

/**
 * Each test opens its own books here, so bills made in one do not change the balances in another.
 * The defaults grant the cost permission and keep stock but no godowns; `changes` overrides them
 * for one load.
 */
async function openCards() {
  const { db, finalizer } = await openBooks();
  const get: RecordLoadContext['get'] = (query) => db.getAll(query.sql, query.params);
  const load = (
    kind: RecordTarget['kind'],
    { id, chosen, ...more }: Asked = {},
    changes: Partial<RecordLoadContext> = {},
  ) =>
    loadRecordCard(
      {
        get,
        companyId: shop.companyId,
        today: '2026-02-10',
        costView: true,
        stock: true,
        godowns: false,
        t,
        ...changes,
      },
      {
        kind,
        name: id ? { id, name: id, text: id } : null,
        docType: null,
        number: null,
        screen: null,
        ask: null,
        ...more,
      },
      chosen,
    );
  // Rows are stored as JSON in the `data` column. `json_patch` replaces only the given keys and
  // keeps the others, but a null value would remove its key.
  const change = (table: string, id: string, columns: object) =>
    db.execute(`UPDATE ps_data__${table} SET data = json_patch(data, ?) WHERE id = ?`, [JSON.stringify(columns), id]);
  return {
    db,
    finalizer,
    load,
    change,
    /** The texts of a card from top to bottom, or of the message or choice in its place. */
    async read(...args: Parameters<typeof load>) {
      const result = await load(...args);
      if (result.status === 'none') return result.message;
      if (result.status === 'choose') return result.options.map(({ label }) => label);
      const { title, subtitle, main, others } = result.card;
      // A card may have no main figure. Its null is kept in the list, so a test can tell an empty
      // heading from a missing row.
      return [
        `${title} (${subtitle})`,
        ...[main, ...others].map((figure) => figure && `${figure.label} ${figure.text}`),
      ];
    },
    async bill(number: string, more: Partial<DocumentInput> = {}, docType: DocumentInput['docType'] = 'sale') {
      const { invoiceId } = await finalizer.finalizeNew(documentInput(docType, { docDate: '2026-02-01', ...more }));
      // The number is set after finalizing, so that tests can look for a number they know.
      await change('invoices', invoiceId, { number });
      return invoiceId;
    },
  };
}

/**
 * Leaves Asha owing ₹1,500. INV-7 is 10 × ₹100 plus 18% tax, ₹1,180, less ₹180 received, so ₹1,000
 * is open and overdue since 5 February. INV-9 is 5 × ₹100 without tax, ₹500, and is due only on 20
 * February.
 */
async function openWithDues() {
  const cards = await openCards();
  const received = { mode: 'cash', amountMinor: 18_000n };
  await cards.bill('INV-7', { lines: [line('plain', '10')], received, dueDate: '2026-02-05' });
  const untaxed = line('plain', '5', { gstRate: toDecimal('0') });
  await cards.bill('INV-9', { lines: [untaxed], docDate: '2026-02-02', dueDate: '2026-02-20' });
  return cards;
}

test('the cards of a party, its dues and its bill show balances and overdue amounts', async () => {
  const { read, load, change } = await openWithDues();
  const id = shop.customer;
  expect(await read('dues', { id })).toEqual([
    'Asha (Dues)',
    'To receive ₹1,500.00',
    'Unpaid sale bills ₹1,500.00',
    'Overdue ₹1,000.00',
    'INV-7 · due 05/02/2026 ₹1,000.00',
  ]);
  await change('parties', id, { phone: '98765', billing_address: '{"line1":"1 Hill Road","city":"Pune"}' });
  // The requested address moves to the top and pushes the balance down to second place. INV-9 is
  // the last bill as it is dated a day later, but only INV-7 counts as overdue.
  expect(await read('party', { id, ask: 'address' })).toEqual([
    'Asha (98765)',
    'Billing Address 1 Hill Road, Pune',
    'To receive ₹1,500.00',
    'Unpaid sale bills ₹1,500.00',
    'Last bill INV-9 · 02/02/2026 · ₹500.00',
    'Overdue bills 1',
  ]);
  // The supplier has no bills, so the zero amounts and counts are left out, while the missing
  // email is still answered.
  expect(await read('party', { id: shop.supplier, ask: 'email' })).toEqual([
    'Mills ()',
    'Email Not saved',
    'Settled ₹0.00',
  ]);
  expect(await read('document', { docType: 'sale', number: '7', ask: 'balance' })).toEqual([
    'Sale bill INV-7 (01/02/2026 · Asha)',
    'Balance due ₹1,000.00',
    'Total ₹1,180.00',
    'Received ₹180.00',
    'Due date 05/02/2026',
  ]);
  expect(await load('dues', { id })).toMatchObject({ card: { link: '/parties/asha', main: { amount: '1500.00' } } });
});

test('of many overdue sales and purchases, the five oldest are shown', async () => {
  const { read, bill } = await openCards();
  // The days are out of order so that the sorting is tested. Odd days make four purchases and even
  // days three sales, at ₹118 each: ₹472 to pay against ₹354 to receive leaves ₹118 to pay. The
  // overdue total of ₹826 covers all seven bills, although only five are listed.
  for (const day of [4, 7, 1, 6, 3, 5, 2]) {
    await bill(`B${day}`, { partyId: shop.trader, dueDate: `2026-02-0${day}` }, day % 2 ? 'purchase' : 'sale');
  }
  expect(await read('dues', { id: shop.trader })).toEqual([
    'Ravi (Dues)',
    'To pay ₹118.00',
    'Unpaid sale bills ₹354.00',
    'Unpaid purchase bills ₹472.00',
    'Overdue ₹826.00',
    ...[1, 2, 3, 4, 5].map((day) => `B${day} · due 0${day}/02/2026 ₹118.00`),
  ]);
});

test('a party without overdue bills shows zero, and purchase amounts are hidden without the permission for costs', async () => {
  const { read, bill } = await openCards();
  const id = shop.trader;
  // Zero overdue is normally left out, but here it was asked for and so heads the card.
  expect(await read('dues', { id, ask: 'overdue' })).toEqual(['Ravi (Dues)', 'Overdue ₹0.00', 'Settled ₹0.00']);
  expect(await read('party', { id, ask: 'last_bill' })).toContain('Last bill No Sale bill yet');
  await bill('P-1', { partyId: id, dueDate: '2026-02-05' }, 'purchase');
  const hidden = { costView: false };
  // The party's balance remains visible without the permission. The unpaid purchases, the overdue
  // amount and the bill itself disappear, as all of them come from a purchase.
  expect(await read('dues', { id }, hidden)).toEqual(['Ravi (Dues)', 'To pay ₹118.00']);
  expect(await read('party', { id }, hidden)).toContain('Last bill P-1 · 01/02/2026');
  // Both the total and the balance of a purchase are costs, so this card keeps its title but has
  // no main figure.
  expect(await read('document', { docType: 'purchase' }, hidden)).toEqual([
    'Purchase bill P-1 (01/02/2026 · Ravi)',
    null,
  ]);
});

// Fails each query of each card in turn, so a loader that swallowed an error and showed zero would
// be caught at that very query.
test('if any query fails, the card shows an error and not a deleted record or zero', async () => {
  const { db, read } = await openWithDues();
  const asked: [RecordTarget['kind'], Asked][] = [
    ['dues', { id: shop.customer }],
    ['party', { id: shop.customer }],
    ['loyalty', { id: shop.customer }],
    ['item', { id: shop.soap }],
    ['cash_bank', {}],
    ['document', { docType: 'sale', number: '7' }],
  ];
  for (const [kind, more] of asked) {
    let reads = 0;
    // Rejects the query with the given position, counting from 1. Position 0 is never reached, so
    // that run succeeds and leaves the number of queries in `reads`.
    const failingAt = (failing: number): RecordLoadContext['get'] => {
      reads = 0;
      return (query) =>
        ++reads === failing ? Promise.reject(new Error('disk I/O error')) : db.getAll(query.sql, query.params);
    };
    expect(await read(kind, more, { get: failingAt(0) })).toBeInstanceOf(Array);
    // `failing` takes its start value before `failingAt` resets `reads`, so the loop goes from the
    // last query down to the first.
    for (let failing = reads; failing > 0; failing -= 1) {
      expect(await read(kind, more, { get: failingAt(failing) })).toBe(t('record_failed'));
    }
  }
  expect(await read('item', { id: 'deleted' })).toBe("It isn't there any more");
});

test('an item shows its stock and location, and its cost only with the permission for costs', async () => {
  const { db, read, bill, change } = await openCards();
  const id = shop.soap;
  // An MRP of zero is set to show that it gets no row on the card.
  await change('items', id, { location: 'B2', mrp: '0' });
  await bill('P1', { lines: [line('soap', '1200.5')] }, 'purchase');
  const prices = ['Sale price ₹99.99', 'Purchase price ₹60.00'];
  // All stock is in Main, so the godown appears in the location but gets no row of its own.
  expect(await read('item', { id }, { godowns: true })).toEqual([
    'Soap ()',
    'Stock 1,200.5 PCS',
    'Kept at Rack: B2, Main: 1,200.5 PCS',
    ...prices,
  ]);
  // The sale empties Main and the next purchase puts 3 into Store. Main then drops out of the
  // location but keeps its row as the default godown, next to Store.
  await bill('S1', { lines: [line('soap', '1200.5')] });
  await bill('P2', { branchId: shop.otherGodownId, lines: [line('soap', '3')] }, 'purchase');
  await addRow(db, 'custom_field_defs', { id: 'room', entity: 'item', label: 'Room', type: 'text' });
  await addRow(db, 'custom_field_values', {
    id: 'v',
    entity: 'item',
    entity_id: id,
    field_id: 'room',
    text_value: 'Loft',
  });
  expect(await read('item', { id, ask: 'location' }, { godowns: true })).toEqual([
    'Soap ()',
    'Kept at Room: Loft, Rack: B2, Store: 3 PCS',
    'Stock 3 PCS',
    ...prices,
    'Main 0 PCS',
    'Store 3 PCS',
  ]);
  // The price is withheld, not missing, so the card stays as it is and does not claim "Not saved".
  expect(await read('item', { id: shop.oil, ask: 'purchase_price' }, { costView: false })).toEqual([
    'Oil ()',
    'Stock 0 PCS',
    'Sale price ₹250.00',
  ]);
  // No stock is kept for this item, so the sale price was its main figure. It moves down to make
  // room for the answer about stock.
  expect(await read('item', { id: shop.repair, ask: 'stock' })).toEqual([
    'Repair ()',
    'Stock Not saved',
    'Sale price ₹300.00',
  ]);
});

// The 9 points expired in June 2025, which leaves 15 - 2.5 = 12.5. At 33 paise each they are worth
// 412.5 paise, cut to 412 and shown as ₹4.12.
test('the value of points is in whole paise, and expired points do not count', async () => {
  const { db, read } = await openCards();
  await addSetting(db, 'loyalty.redeem_value_per_point', 33);
  const entries = [
    { kind: 'earn', points_c: 900, entry_date: '2025-01-01', expires_at: '2025-06-01' },
    { kind: 'earn', points_c: 1500, entry_date: '2026-01-05', expires_at: null },
    { kind: 'redeem', points_c: -250, entry_date: '2026-01-20', expires_at: null },
  ];
  for (const entry of entries)
    await addRow(db, 'loyalty_ledger', { id: entry.entry_date, party_id: shop.customer, ...entry });
  expect(await read('loyalty', { id: shop.customer })).toEqual([
    'Asha (Loyalty Points)',
    'Points 12.5',
    'Worth ₹4.12',
    'Last earned 15 · 05/01/2026',
    'Last redeemed 2.5 · 20/01/2026',
  ]);
});

test('cash and banks keep their sign, and cheques in hand are counted', async () => {
  const { read, finalizer } = await openCards();
  await finalizer.finalizePayment(paymentInput(50_000n));
  await finalizer.finalizePayment(paymentInput(7_000n, { mode: 'cheque' }));
  await finalizer.finalizePayment(
    paymentInput(20_000n, { kind: 'out', partyId: shop.supplier, mode: 'bank', bankAccountId: shop.bankId }),
  );
  // The bank account is overdrawn by the ₹200 paid out and keeps its minus sign. The cheque of ₹70
  // is listed as still to be deposited and is not part of cash in hand.
  const banks = ['Current account -₹200.00', 'Savings account ₹0.00', 'Cheques to deposit (1) ₹70.00'];
  const [heading, cash] = ['Cash & Bank ()', 'Cash In Hand ₹500.00'];
  expect(await read('cash_bank')).toEqual([heading, cash, ...banks]);
  // The total of all banks appears only on request, here as -₹200 + ₹0. In the same way, cheques
  // to pay show up with a count of 0 when asked for.
  expect(await read('cash_bank', { ask: 'bank_total' })).toEqual([heading, 'All banks -₹200.00', cash, ...banks]);
  expect(await read('cash_bank', { ask: 'cheques_out' })).toEqual([
    heading,
    'Cheques to pay (0) ₹0.00',
    cash,
    ...banks,
  ]);
  expect(await read('cash_bank', { id: shop.bankId })).toEqual(['Current account ()', 'Balance -₹200.00']);
});

// Letters in the request must match along with the digits, ignoring case and spaces, so "inv 12"
// finds INV12 but not INV-012. Digits alone match the number at the end, whatever its leading
// zeros or a trailing letter. The last pair differs by one but is beyond the exact range of a
// JavaScript number, where both would round to the same value.
test.each([
  ['inv 12', ['INV12', 'INV-012', 'S12'], ['INV12']],
  ['12', ['INV-012', 'S12a', 'INV-120'], ['INV-012', 'S12a']],
  ['12/24', ['12', '24'], ['24']],
  ['ABC', ['AB', 'C1'], []],
  ['90071992547409931', ['A90071992547409930'], []],
])('the number %s among %j', (spokenNumber, numbers, matches) => {
  expect(
    matchDocNumber(
      spokenNumber,
      numbers.map((number) => ({ number })),
    ).map(({ number }) => number),
  ).toEqual(matches);
});

test('a bill is found by number among many newer ones, and the user chooses if two have it', async () => {
  const { db, read, load, bill, change } = await openCards();
  const first = await bill('A-42', { docDate: '2025-05-01' });
  // Adds 20,001 copies, A-100 to A-20100, all dated a month after A-42. A search among only the
  // newest bills would miss it, and numbers such as A-142 must not match 42.
  await db.execute(
    `WITH RECURSIVE bill(n) AS (SELECT 100 UNION ALL SELECT n + 1 FROM bill WHERE n < 20100)
      INSERT INTO ps_data__invoices (id, data) SELECT 'bill-' || n,
        json_set((SELECT data FROM ps_data__invoices WHERE id = ?), '$.number', 'A-' || n, '$.doc_date', '2025-06-01') FROM bill`,
    [first],
  );
  const sale = { docType: 'sale', number: '42' } as const;
  expect(await load('document', sale)).toMatchObject({ card: { title: 'Sale bill A-42', link: `/sales/${first}` } });

  const second = await bill('B-42', { partyId: shop.otherCustomer });
  expect(await read('document', sale)).toEqual(['B-42 · Bina · 01/02/2026', 'A-42 · Asha · 01/05/2025']);
  // Each of these settles the choice between A-42 and B-42: the document picked, the customer
  // named, or the number with its letter.
  for (const narrower of [{ chosen: first }, { id: shop.customer }, { number: 'a-42' }]) {
    expect(await load('document', { ...sale, ...narrower })).toMatchObject({ card: { title: 'Sale bill A-42' } });
  }
  // Leading zeros in the request count, so "0042" does not find A-42.
  expect(await read('document', { ...sale, number: '0042' })).toBe('No Sale bill “0042”');
  await change('invoices', second, { status: 'cancelled' });
  // Without a number the newest bill is shown, even a cancelled one. It then has a status in place
  // of a balance due.
  expect(await read('document', { docType: 'sale' })).toEqual([
    'Sale bill B-42 (01/02/2026 · Bina)',
    'Total ₹118.00',
    'Status Cancelled',
  ]);
});

test('a payment is found by its number too', async () => {
  const { read, load, finalizer, change } = await openCards();
  expect(await read('document', { docType: 'payment_in' })).toBe('No Payment-in yet');
  const { paymentId } = await finalizer.finalizePayment(paymentInput(50_000n));
  await change('payments', paymentId, { number: 'R-07' });
  // This later payment would be shown if the number were ignored. The request for 7 has to reach
  // the older R-07, past its leading zero.
  await finalizer.finalizePayment(paymentInput(700n, { payDate: '2025-07-01' }));
  const asked = { docType: 'payment_in', number: '7' } as const;
  expect(await read('document', asked)).toEqual([
    'Payment-in R-07 (15/06/2025 · Asha)',
    'Amount ₹500.00',
    'Not linked to a bill ₹500.00',
  ]);
  expect(await load('document', asked)).toMatchObject({ card: { link: `/sales/payments/${paymentId}` } });
});
