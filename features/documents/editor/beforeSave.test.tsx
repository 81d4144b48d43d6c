import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import { readQuery } from '@/data/store/readQuery';
import { paymentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { tradeWith } from '@/data/testing/oneParty';
import type { DocType } from '@/domain/documents/documentTypes';
import { standingOf } from '@/domain/payments/partyAccount';
import { openCounter, recreate } from './testing';
import type { DocumentEditor } from './useDocumentEditor';

// Tests the notes and questions that the form shows before a document is saved.

const nothing = async () => {};

test('a new bill shows the advance of its party, and no other document does', async () => {
  const { db, data, open, book } = await openCounter();
  const pay = (rupees: bigint, more: Parameters<typeof paymentInput>[1]) =>
    data.finalizer.finalizePayment(paymentInput(rupees * 100n, more));
  await pay(500n, { kind: 'in' });
  await pay(30n, { kind: 'in', firmId: shop.otherFirmId });
  await pay(70n, { kind: 'out', partyId: shop.supplier });
  await book('stored', 'sale');

  async function advanceShown(docType: DocType, partyId: string, id: string | null = null) {
    const editor = await open({ docType, id });
    if (!id) await editor.pickParty(partyId);
    await waitFor(() => expect(editor.now().party?.id).toBe(partyId));
    // Waits until the earlier queries are answered.
    await editor.work(() => db.get('SELECT 1'));
    return editor.now().advance?.text;
  }
  // The party's advance is 530 with both firms together. Its open bill needs 118 of that.
  expect(await advanceShown('sale', shop.customer)).toBe('₹412.00');
  expect(await advanceShown('purchase', shop.supplier)).toBe('₹70.00');
  expect(await advanceShown('estimate', shop.customer)).toBeUndefined();
  expect(await advanceShown('sale', shop.customer, 'stored')).toBeUndefined();
});

/**
 * Opens a new bill of 118 for a party with an advance. `does` types or switches, and returns the typed amount, whether
 * the switch for a full payment is on because of the advance, and what is still to pay.
 */
async function billWithAdvance(way: 'in' | 'out', rupees: number) {
  const counter = await openCounter();
  await tradeWith(counter.data, way).pays(rupees);
  const editor = await counter.open({ docType: way === 'in' ? 'sale' : 'purchase' });
  await editor.pickParty(shop.trader);
  await editor.add(shop.soap, { unitPrice: '100' });
  await waitFor(() => expect(editor.now().advance?.text).toBe(`₹${rupees}.00`));
  async function does(step: (received: DocumentEditor['received']) => void) {
    await editor.work((e) => step(e.received));
    const { rows, restIsAdvance, balance } = editor.now().received;
    return [rows[0]?.amount, restIsAdvance, balance.value];
  }
  return {
    ...counter,
    editor,
    type: (amount: string) => does((received) => received.setRowAmount(`${received.rows[0]?.key}`, amount)),
    turnOn: () => does((received) => received.receiveAll()),
    turnOff: () => does((received) => received.clear()),
    pickMode: (mode: string) => does((received) => received.setRowMode(`${received.rows[0]?.key}`, mode)),
  };
}

test.each(['in', 'out'] as const)(
  'an advance pays the rest of a bill only if the user says so, money %s',
  async (way) => {
    const { db, editor, type, turnOn, turnOff, pickMode } = await billWithAdvance(way, 50);
    // The form says how to use the advance: with the switch if it covers what is left to pay, and otherwise after the
    // save. The switch would book the rest as paid.
    function advised() {
      const { advance, advanceCovers, besideAdvance } = editor.now().received;
      if (besideAdvance) return `uses ${advance?.text} if ${besideAdvance.text} is paid`;
      return advance ? (advanceCovers ? 'with the switch' : 'after the save') : 'nothing';
    }
    expect(advised()).toBe('after the save');
    expect(await type('60')).toEqual(['60', false, '58.00']);
    expect(advised()).toBe('after the save');
    expect(await type('100')).toEqual(['100', false, '18.00']);
    expect(advised()).toBe('with the switch');
    expect(await type('118')).toEqual(['118', false, '0.00']);
    expect(advised()).toBe('after the save');
    // 68 is the amount that the switch fills in. So the switch is on, and can be turned off without losing the amount.
    expect(await type('68')).toEqual(['68', true, '0.00']);
    expect(advised()).toBe('uses ₹50.00 if ₹68.00 is paid');
    expect(await turnOff()).toEqual(['68', false, '50.00']);
    expect(advised()).toBe('nothing');
    await type('6');
    expect(await type('68')).toEqual(['68', false, '50.00']);
    await type('');
    expect(await turnOn()).toEqual(['68.00', true, '0.00']);
    await pickMode('upi');
    expect(await turnOff()).toEqual(['', false, '118.00']);
    expect(advised()).toBe('after the save');

    await type('40');
    expect(await editor.save()).toMatchObject({ ok: true });
    expect(await db.getAll('SELECT id FROM payment_allocations')).toEqual([]);
  },
);

test.each(['in', 'out'] as const)('an advance above the bill stays for another day, money %s', async (way) => {
  const { db, type, turnOn, turnOff, editor } = await billWithAdvance(way, 500);
  expect(await type('40')).toEqual(['40', false, '78.00']);
  expect(await turnOn()).toEqual(['40', true, '0.00']);
  expect(await turnOff()).toEqual(['40', false, '78.00']);
  expect(await type('')).toEqual(['', false, '118.00']);
  expect(await type('40')).toEqual(['40', false, '78.00']);
  // "Save & new" starts the next bill with the switch untouched.
  await editor.work((e) => e.saveAndNew());
  await editor.pickParty(shop.trader);
  await editor.add(shop.repair, { unitPrice: '600', taxCode: 'none' });
  await waitFor(() => expect(editor.now().advance?.text).toBe('₹422.00'));
  expect(await db.getAll('SELECT id FROM payment_allocations')).toEqual([]);
  expect(await type('178')).toEqual(['178', true, '0.00']);
});

test('an advance is not used for a line that was added, or a party that was picked, after the money was entered', async () => {
  const { db, data, open } = await openCounter();
  for (const partyId of [shop.customer, shop.trader])
    await data.finalizer.finalizePayment(paymentInput(50_00n, { partyId }));
  const editor = await open();
  const money = () => {
    const { rows, restIsAdvance, balance } = editor.now().received;
    return [rows[0]?.amount, restIsAdvance, balance.value];
  };
  const pick = async (partyId: string) => {
    await editor.pickParty(partyId);
    await waitFor(() => expect(editor.now()).toMatchObject({ party: { id: partyId }, advance: { text: '₹50.00' } }));
  };
  await editor.add(shop.repair, { unitPrice: '200', taxCode: 'none' });
  await editor.work(({ received }) => received.setRowAmount(`${received.rows[0]?.key}`, '160'));
  await pick(shop.customer);
  expect(money()).toEqual(['160', false, '40.00']);
  await editor.work((e) => e.received.receiveAll());
  expect(money()).toEqual(['160', true, '0.00']);
  await editor.add(shop.repair, { unitPrice: '5', taxCode: 'none' });
  expect(money()).toEqual(['160', false, '45.00']);
  await editor.work((e) => e.received.receiveAll());
  await pick(shop.trader);
  expect(money()).toEqual(['160', false, '45.00']);
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await db.getAll('SELECT id FROM payment_allocations')).toEqual([]);
});

type Trade = ReturnType<typeof tradeWith>;
const paidAndReturned = async (party: Trade) => {
  await party.bill('paid', 200);
  await party.pays(200, { billId: 'paid' });
  await party.returnGoods('paid', 200);
};

type Step = (party: Trade) => Promise<unknown>;
/** What settles a bill of 300, what happens after the service has refused the bill, and what is then linked to it. */
const refusedBills: [string, Step, Step, string | undefined][] = [
  [
    'a part payment',
    (party) => party.pays(120).then(() => party.bill('bill', 300, { usesAdvance: true })),
    nothing,
    '120.00',
  ],
  [
    'returned goods and a payment',
    async (party) => {
      await paidAndReturned(party);
      await party.pays(100);
      await party.bill('bill', 300, { usesAdvance: true });
    },
    nothing,
    '300.00',
  ],
  [
    'a payment, beside an older open bill and an old balance',
    async (party) => {
      await party.opensWith(1000);
      await party.bill('old', 500);
      await party.bill('bill', 300);
      await party.pays(300, { billId: 'bill' });
    },
    nothing,
    '300.00',
  ],
  [
    'a payment, of which a part is still an advance',
    (party) => party.pays(350).then(() => party.bill('bill', 300, { usesAdvance: true })),
    nothing,
    '300.00',
  ],
  [
    'a payment that another bill has used since',
    (party) => party.pays(300).then(() => party.bill('bill', 300, { usesAdvance: true })),
    (party) => party.bill('next', 250, { usesAdvance: true }),
    '50.00',
  ],
  [
    'returned goods that were refunded since',
    (party) => paidAndReturned(party).then(() => party.bill('bill', 300, { usesAdvance: true })),
    (party) => party.refund(200),
    undefined,
  ],
];
test.each((['in', 'out'] as const).flatMap((way) => refusedBills.map((row) => [way, ...row] as const)))(
  'a refused bill is settled again when it is entered again, money %s: %s',
  async (way, _, trade, meanwhile, linked) => {
    const counter = await openCounter();
    const { db, data, open } = counter;
    const party = tradeWith(data, way);
    const standing = async () => standingOf(await readQuery(db, partyAccountQuery(shop.trader), mapPartyAccount), way);
    await trade(party);
    const before = await standing();
    const target = await recreate(counter, 'bill');
    await meanwhile(party);
    const editor = await open(target);
    const due = `${(300 - Number(linked ?? 0)).toFixed(2)}`;
    await waitFor(() => expect(editor.now().received).toMatchObject({ balance: { value: due } }));
    expect(editor.now().received.linked?.value).toBe(linked);
    // The form does not suggest to use an advance if nothing is left to pay.
    if (due === '0.00') expect(editor.now().received.advance).toBeNull();
    expect(await editor.save()).toMatchObject({ ok: true });
    await waitFor(() => expect(editor.now().received).toMatchObject({ balance: { value: due } }));
    if (meanwhile === nothing) expect(await standing()).toEqual(before);
  },
);

test('a refused bill that gets another customer is not paid by the former one', async () => {
  const counter = await openCounter();
  await counter.data.finalizer.finalizePayment(paymentInput(50_00n));
  await counter.book('refused', 'sale', { usesAdvance: true });
  const editor = await counter.open(await recreate(counter, 'refused'));
  const linked = () => editor.now().received.linked?.value;
  expect(linked()).toBe('50.00');
  await editor.pickParty(shop.otherCustomer);
  expect(linked()).toBeUndefined();
  expect(await editor.save()).toMatchObject({ ok: true });
  expect(await counter.db.getAll('SELECT id FROM payment_allocations WHERE deleted_at IS NULL')).toEqual([]);
});

test('a bill with the advance of its order uses other advances of the party only when it is paid in full', async () => {
  const { db, data, open, book } = await openCounter({ settings: { 'txn.orders': true } });
  const party = tradeWith(data, 'in', '2025-06-15', shop.trader);
  await party.pays(50);
  const received = { mode: 'cash', amountMinor: 80_00n };
  await book('order', 'sale_order', { partyId: shop.trader, received });
  const editor = await open({ from: { sources: ['order'] } });
  await waitFor(() => expect(editor.now().advance?.text).toBe('₹50.00'));
  const balanceDue = () => editor.now().received.balance.value;
  expect(balanceDue()).toBe('38.00');
  await editor.work((e) => e.received.receiveAll());
  expect(balanceDue()).toBe('0.00');
  await editor.work((e) => e.received.clear());
  expect(balanceDue()).toBe('38.00');
  await editor.work((e) => e.received.receiveAll());
  expect(await editor.save()).toMatchObject({ ok: true });
  const account = await readQuery(db, partyAccountQuery(shop.trader), mapPartyAccount);
  expect(standingOf(account, 'in')).toMatchObject({ owedMinor: -12_00n, billsMinor: 0n });
});

const accountsBefore: [string, (party: Trade) => Promise<unknown>, handedOver: number[], owes: bigint, open: bigint][] =
  [
    ['an advance', (party) => party.pays(300), [700, 1000, 1000], 0n, 0n],
    ['an advance for more than one bill', (party) => party.pays(1300), [0, 700, 1000], 0n, 0n],
    ['a return', paidAndReturned, [800, 1000, 1000], 0n, 0n],
    [
      'an advance that an older bill needs, beside goods that it has sold here',
      (party) =>
        party
          .oppositeBill(400)
          .then(() => party.bill('old', 300))
          .then(() => party.pays(300)),
      [1000, 1000, 1000],
      -400_00n,
      300_00n,
    ],
    [
      'a debt paid with a few rupees too many',
      (party) => party.bill('old', 480).then(() => party.pays(500)),
      [980, 1000, 1000],
      0n,
      480_00n,
    ],
    [
      'a return beside an older open bill',
      (party) => party.bill('old', 500).then(() => paidAndReturned(party)),
      [1000, 1000, 1000],
      300_00n,
      500_00n,
    ],
  ];
test.each((['in', 'out'] as const).flatMap((way) => accountsBefore.map((row) => [way, ...row] as const)))(
  'three bills in a row that are paid in full are settled, money %s, after %s',
  async (way, _, trade, handedOver, owedMinor, billsMinor) => {
    const { db, data, open } = await openCounter();
    await trade(tradeWith(data, way, '2025-06-15', shop.trader));
    const received: unknown[] = [];
    for (let nth = 1; nth <= handedOver.length; nth += 1) {
      const editor = await open({ docType: way === 'in' ? 'sale' : 'purchase' });
      await editor.pickParty(shop.trader);
      await editor.add(shop.repair, { unitPrice: '1000', taxCode: 'none' });
      await editor.work(() => db.get('SELECT 1'));
      await editor.work((e) => e.received.receiveAll());
      received.push(Number(editor.now().received.rows[0]?.amount));
      expect(await editor.save()).toMatchObject({ ok: true });
      editor.close();
    }
    expect(received).toEqual(handedOver);
    // The three bills are settled. Any amount that is still open was open before them.
    const account = await readQuery(db, partyAccountQuery(shop.trader), mapPartyAccount);
    expect(standingOf(account, way)).toMatchObject({ owedMinor, billsMinor });
  },
);

test('a return that is set off against a new bill does not count as an advance, too', async () => {
  const { db, data, open } = await openCounter({ settings: { 'sale.link_payments': true } });
  const party = tradeWith(data, 'in', '2025-06-15', shop.trader);
  await party.bill('paid', 200);
  await party.pays(200, { billId: 'paid' });
  await party.returnGoods('paid', 200);
  const editor = await open();
  await editor.pickParty(shop.trader);
  await editor.add(shop.repair, { unitPrice: '1000', taxCode: 'none' });
  await waitFor(() => expect(editor.now().advance?.text).toBe('₹200.00'));
  await editor.work((e) => e.linkPayment.start());
  await waitFor(() => expect(editor.now().linkPayment.rows).toHaveLength(1));
  await editor.work((e) => e.linkPayment.auto());
  await editor.work((e) => e.linkPayment.done());
  await editor.work((e) => e.received.receiveAll());
  expect(editor.now()).toMatchObject({ advance: null, received: { rows: [{ amount: '800.00' }] } });
  expect(await editor.save()).toMatchObject({ ok: true });
  const account = await readQuery(db, partyAccountQuery(shop.trader), mapPartyAccount);
  expect(standingOf(account, 'in').owedMinor).toBe(0n);
});

test.each<[DocType, string, unknown]>([
  ['sale', 'regular', { lines: [false, true, false], charge: true, withTax: ['₹117.99', undefined] }],
  ['credit_note', 'regular', { lines: [false, false, false], charge: false, withTax: ['₹117.99', undefined] }],
  ['sale', 'composition', { lines: [false, false, false], charge: false, withTax: [undefined, undefined] }],
])(
  'lines without GST are marked on a %s of a %s firm, and prices without tax show the price with it',
  async (docType, registration, shown) => {
    const { db, open } = await openCounter();
    await addSetting(db, 'sale.additional_charges', true);
    await addSetting(db, 'sale.charges', JSON.stringify([{ name: 'Freight', sac: '', rate: null, on: true }]));
    await db.execute('UPDATE firms SET gst_registration = ?', [registration]);
    await db.execute("INSERT INTO tax_groups (id, company_id, name, exempt) VALUES ('free', ?, 'Exempt', 1)", [
      shop.companyId,
    ]);
    await db.execute("UPDATE items SET gst_rate = '0', tax_group_id = CASE id WHEN ? THEN 'free' END WHERE id <> ?", [
      shop.repair,
      shop.soap,
    ]);
    const editor = await open({ docType });
    for (const id of [shop.soap, shop.oil, shop.repair]) await editor.add(id);
    await editor.work((e) => e.setCharge('Freight', '40'));
    const { lineViews, charges, priceNote } = editor.now();
    expect({
      lines: lineViews.map(({ noGst }) => noGst),
      charge: charges[0]?.noGst,
      withTax: lineViews.slice(0, 2).map(({ line }) => priceNote(line)?.amount),
    }).toEqual(shown);
  },
);

test('the save asks about items without a price, but not if 0 was typed', async () => {
  const { db, open, bills } = await openCounter({ settings: { 'sale.cash_by_default': true, 'txn.estimate': true } });
  await db.execute("UPDATE items SET sale_price = '0', mrp = '99' WHERE id IN (?, ?)", [shop.oil, shop.repair]);
  const editor = await open();
  for (const id of [shop.soap, shop.oil]) await editor.add(id);
  await editor.add(shop.repair, { unitPrice: '0' });
  expect(await editor.save()).toMatchObject({ message: 'sales_unpricedTitle', silent: true });
  expect(editor.now().unpricedPrompt?.items).toEqual(['Oil']);
  expect(await editor.work((e) => e.answerUnpriced(false))).toBeNull();
  expect(await bills('id')).toEqual([]);

  await editor.save();
  const saved = await editor.work((e) => e.answerUnpriced(true));
  if (!saved?.ok) throw new Error('it is saved as it is');
  const again = await open({ id: saved.id });
  await again.work((e) => e.dispatch({ type: 'set', field: 'notes', value: 'Gift' }));
  expect(await again.save()).toMatchObject({ ok: true });

  const estimate = await open({ docType: 'estimate' });
  await estimate.pickParty(shop.customer);
  await estimate.add(shop.oil);
  const sent = await estimate.save();
  if (!sent.ok) throw new Error('an estimate asks nothing');
  const billed = await open({ from: { sources: [sent.id] } });
  expect(await billed.save()).toMatchObject({ message: 'sales_unpricedTitle' });
});
