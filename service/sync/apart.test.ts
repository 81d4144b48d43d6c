import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { TaxRepository } from '@/data/company/taxRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { selectedPrefix } from '@/data/finalizer/numbering/numbers';
import { PrintingRepository } from '@/data/printing/printingRepository';
import type { LineBatch } from '@/data/stock/batches';
import type { SqlQuery } from '@/data/store/sql';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { replaceRow } from '../store/companyRows';
import { openTestDevice, type TestDevice } from '../testing/testDevice';
import { openTestShop, type TestShop } from '../testing/testShop';

let company: TestShop;
let counter: TestDevice;
let office: TestDevice;

beforeEach(async () => {
  company = await openTestShop();
  counter = await openTestDevice(company, 'counter1');
  office = await openTestDevice(company, 'office01');
  await together();
});

type Work = (device: TestDevice) => Promise<unknown>;
const owner = { orgId: shop.orgId, companyId: shop.companyId };
const minute = 60_000;

/** The device `counter` does the work and uploads it. Then both devices download the result. */
async function together(...works: Work[]) {
  await counter.pull();
  for (const work of works) await work(counter);
  await counter.push();
  await Promise.all([counter.pull(), office.pull()]);
}

/** Each device does its work without knowing of the other's. The device `counter` uploads its changes first. */
async function apart(first: Work, second: Work) {
  await first(counter);
  await second(office);
  await counter.push();
  await office.push();
}

/** Gives the stored rows of these tables an old `hlc`, so that any edit in a test counts as later. */
function age(...tables: Parameters<TestShop['rows']>[0][]) {
  for (const { table, id, data } of tables.flatMap(company.rows)) {
    replaceRow(company.store, shop.companyId, table, id, { ...data, hlc: '1' });
  }
}

const issue = ({ deviceId }: TestDevice) => ({ kind: 'letter', letter: deviceId[0]?.toUpperCase() ?? '' }) as const;
const save =
  (docType: DocumentInput['docType'], more: Partial<DocumentInput> = {}, id?: string): Work =>
  (device) =>
    device.finalizer.finalizeNew(documentInput(docType, { ...more, issue: issue(device) }), { id });
const pay =
  (amountMinor: bigint, more: Parameters<typeof paymentInput>[1] = {}, id?: string): Work =>
  (device) =>
    device.finalizer.finalizePayment(paymentInput(amountMinor, { ...more, issue: issue(device) }), { id });
const amend =
  (id: string, docType: DocumentInput['docType'], more: Partial<DocumentInput>): Work =>
  (device) =>
    device.finalizer.amendInvoice(id, documentInput(docType, { ...more, issue: issue(device) }));
const cancel =
  (id: string): Work =>
  (device) =>
    device.finalizer.cancelInvoice(id, 'a mistake');
const live = (table: Parameters<TestShop['rows']>[0]) => company.rows(table).filter(({ data }) => !data.deleted_at);
const balance = (column: string, id: string) =>
  live('journal_lines').reduce(
    (sum, { data }) => sum + (data[column] === id ? Number(data.debit_minor) - Number(data.credit_minor) : 0),
    0,
  );

describe.each([true, false])(
  'edits of one party on two devices, with the header X-Synced-Through: %s',
  (sendsPosition) => {
    beforeEach(async () => {
      for (const { uploadOptions } of [counter, office]) uploadOptions.sendsPosition = sendsPosition;
      age('parties', 'items');
      await together();
    });
    const edit =
      (fields: Record<string, string>): Work =>
      (device) =>
        device.parties.save({ ...owner, id: shop.customer, fields });
    const party = () => company.row('parties', shop.customer);

    test('edits of different columns are both kept', async () => {
      office.clock.aheadMs = -2 * minute;
      await apart(edit({ phone: '98' }), edit({ gstin: '27X' }));
      expect(party()).toMatchObject({ phone: '98', gstin: '27X' });
    });

    test.each([
      ['the later edit wins, though it arrives first', -minute, -2 * minute, 'counter'],
      ['the later edit wins when it arrives last', -2 * minute, -minute, 'office'],
      ['a clock that is years ahead does not win', 1e11, 1000, 'office'],
    ])('edits of the same column: %s', async (_, counterMs, officeMs, stays) => {
      counter.clock.aheadMs = counterMs;
      office.clock.aheadMs = officeMs;
      await apart(edit({ phone: 'counter' }), edit({ phone: 'office', notes: 'seen' }));
      expect(party()).toMatchObject({ phone: stays, notes: 'seen' });
    });

    test("an item's price that was changed offline on Monday never beats Tuesday's", async () => {
      const price =
        (sale_price: string): Work =>
        (device) =>
          device.items.save({ ...owner, id: shop.soap, fields: { sale_price } });
      const day = 24 * 60 * minute;
      counter.clock.aheadMs = -day;
      office.clock.aheadMs = -2 * day;
      await apart(price('222'), price('111'));
      expect(company.row('items', shop.soap)?.sale_price).toBe('222');
    });

    test("the later edit wins, even if the service's clock was set back a day between the two", async () => {
      const day = 24 * 60 * minute;
      await edit({ phone: 'counter' })(counter);
      await counter.push();
      vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - day });
      onTestFinished(() => void vi.useRealTimers());
      office.clock.aheadMs = day + minute;
      await edit({ phone: 'office' })(office);
      await office.push();
      expect(party()?.phone).toBe('office');
    });

    test('an edit that knew the stored one wins, even if its clock is slow', async () => {
      office.clock.aheadMs = -2 * minute;
      await together(edit({ phone: 'counter' }));
      await edit({ phone: 'office' })(office);
      await office.push();
      expect(party()?.phone).toBe('office');
    });
  },
);

describe('lists that two devices changed without knowing of each other', () => {
  const address = (line1: string) => ({ line1 });
  const ship =
    (filled: readonly string[], typed: readonly string[]): Work =>
    (device) =>
      device.parties.save({
        ...owner,
        id: shop.customer,
        fields: {},
        shipping: { filled: filled.map(address), typed: typed.map(address) },
      });
  const addresses = () =>
    JSON.parse(`${company.row('parties', shop.customer)?.shipping_addresses}`).map(
      (each: { line1: string }) => each.line1,
    );

  test('keep the entries that either device added, and lose those that either removed', async () => {
    await together(ship([], ['Mill', 'Shop']));
    await ship(['Mill', 'Shop'], ['Mill', 'Shop', 'Yard'])(counter);
    await apart(ship(['Mill', 'Shop', 'Yard'], ['Shop', 'Yard', 'Dock']), ship(['Mill', 'Shop'], ['Mill', 'Home']));
    expect(addresses()).toEqual(['Home', 'Yard', 'Dock']);
    await together();
    await ship(['Home', 'Yard', 'Dock'], ['Yard'])(office);
    await office.push();
    expect(addresses()).toEqual(['Yard']);
  });

  test('keep the charges that both devices have added', async () => {
    const names = () => {
      const row = company.rows('company_settings').find(({ data }) => data.key === 'sale.charges');
      return JSON.parse(JSON.parse(`${row?.data.value}`)).map(({ name }: { name: string }) => name);
    };
    const add =
      (name: string): Work =>
      ({ settings }) =>
        settings.change({ ...owner, key: 'sale.charges' }, (stored) =>
          JSON.stringify([...JSON.parse(`${stored}`), { name }]),
        );
    company.set('sale.charges', '[{"name":"Packing"}]');
    await together();
    await apart(add('Freight'), add('Loading'));
    expect(names()).toEqual(['Packing', 'Loading', 'Freight']);
  });

  test('merge both edits of the standard payment terms, which were not stored before', async () => {
    const terms = async ({ settings }: TestDevice) =>
      JSON.parse(`${(await settings.read(shop.companyId))['sale.payment_terms']}`) as { name: string; days: number }[];
    const standard = await terms(office);
    const agree =
      (days: number, dropped = 0): Work =>
      ({ settings }) => {
        const value = JSON.stringify([...standard.slice(dropped), { name: `Net ${days}`, days }]);
        return settings.set({ ...owner, key: 'sale.payment_terms', value });
      };
    office.clock.aheadMs = -minute;
    await apart(agree(21, 1), agree(90));
    await together();
    const both = [...standard.slice(1).map(({ days }) => days), 90, 21];
    expect((await terms(office)).map(({ days }) => days)).toEqual(both);
    await together(agree(7));
    expect((await terms(office)).at(-1)?.days).toBe(7);
  });

  test.each([
    ['sale.charges', 'name'],
    ['barcode.custom_sizes', 'id'],
  ])('in %s keep the first entry of one device and those that the other adds one by one', async (key, name) => {
    const entries = async ({ settings }: TestDevice) =>
      JSON.parse(`${(await settings.read(shop.companyId))[key]}`).map((entry: Record<string, string>) => entry[name]);
    const add =
      (...values: string[]): Work =>
      async ({ settings }) => {
        for (const value of values)
          await settings.change({ ...owner, key }, (stored) =>
            JSON.stringify([...JSON.parse(`${stored}`), { [name]: value }]),
          );
      };
    await apart(add('packing'), add('freight', 'loading'));
    // Neither device has received the other's row yet, so each edits the row that it created.
    await apart(add('octroi'), add('insurance'));
    await together();
    const all = ['freight', 'insurance', 'loading', 'octroi', 'packing'];
    for (const device of [counter, office]) expect((await entries(device)).sort()).toEqual(all);
  });
});

describe.each([
  [
    'parties',
    shop.customer,
    'party_id',
    save('sale'),
    11_800,
    (device: TestDevice) => device.parties.delete(shop.customer),
  ],
  ['parties', shop.customer, 'party_id', pay(100n), -100, (device: TestDevice) => device.parties.delete(shop.customer)],
  [
    'bank_accounts',
    shop.bankId,
    'bank_account_id',
    pay(100n, { mode: 'upi', bankAccountId: shop.bankId }),
    600,
    (device: TestDevice) => device.banks.delete(shop.bankId),
  ],
  [
    'accounts',
    'TEA',
    'account_code',
    save('expense', { expenseAccountCode: 'TEA', lines: [line('plain', '1', { gstRate: toDecimal('0') })] }),
    10_000,
    (device: TestDevice) => device.accounts.delete('TEA'),
  ],
] as const)(
  'a row of %s that another device has used is not deleted (%#)',
  (table, id, column, use, standing, remove) => {
    beforeEach(async () => {
      company.write('accounts', 'TEA', { code: 'TEA', name: 'Tea', type: 'expense', kind: 'ledger' });
      await together(({ db, banks }) =>
        db.writeTransaction((tx) =>
          banks.restateOpening(
            tx,
            shop.orgId,
            shop.companyId,
            shop.bankId,
            { amountMinor: 500n, asOf: '2025-04-01' },
            '2025',
          ),
        ),
      );
    });

    test.each([
      ['first', [remove, use], []],
      ['last', [use, remove], ['changed_elsewhere other']],
    ] as const)('when the deletion arrives %s', async (_, [first, second], refusals) => {
      await apart(first, second);
      expect([company.row(table, id)?.deleted_at, balance(column, id), company.refusals()]).toEqual([
        null,
        standing,
        refusals,
      ]);
    });
  },
);

test('a user who lost a permission while offline gets a notice with the name of each refused record, and records that need it are refused, too', async () => {
  const member = await openTestDevice(company, 'member01', company.join('bina', 'secondary_admin'));
  await member.pull();
  const itemId = await member.items.save({ ...owner, fields: { name: 'Salt', track_stock: 1 } });
  await member.items.save({ ...owner, id: shop.soap, fields: { sale_price: '120' } });
  await save('sale', { lines: [line('plain', '1', { itemId })] })(member);
  await save('sale')(member);
  company.write('company_members', 'bina', { role: 'biller' });
  await member.push();
  expect(company.rows('sync_rejections').map(({ data }) => [data.doc_type, data.payload, data.message])).toEqual([
    ['other', '{"name":"Salt"}', 'Your role does not allow this.'],
    ['other', '{"name":"Soap"}', 'Your role does not allow this.'],
    ['sale', '{"invoice":{"Op":"PUT"}}', 'It needs Salt, which was sent back.'],
  ]);
  expect(live('stock_movements').map(({ data }) => data.item_id)).toEqual([shop.soap]);
});

test('a batch that came with a refused bill is kept for the next bill', async () => {
  const lines = [line('syrup', '1', { batch: { batchNo: 'B1' } })];
  await save('purchase', { lines, docDate: '2025-05-01' })(counter);
  await save('purchase', { lines })(counter);
  company.set('tax.lock_before', '2025-06-01');
  await counter.push();
  expect(company.refusals()).toEqual(['period_locked purchase']);
  expect(live('stock_movements').map(({ data }) => data.batch_id)).toEqual(live('item_batches').map(({ id }) => id));
});

const cheque = pay(100n, { mode: 'cheque' }, 'paid');
const deposit: Work = (device) =>
  device.finalizer.saveTransfer({
    ...owner,
    kind: 'cheque_deposit',
    date: '2025-06-15',
    amountMinor: 100n,
    cheque: { sourceId: 'paid', rowId: '' },
  });
const cancelCheque: Work = (device) => device.finalizer.cancelPayment('paid', 'bounced');
const estimate = save('estimate', {}, 'source');
const order = save('sale_order', { lines: [line('plain', '10')] }, 'source');
const convert =
  (qty = '1'): Work =>
  async (device) => {
    const { id } = await device.db.get("SELECT id FROM invoice_lines WHERE invoice_id = 'source'");
    const lines = [line('plain', qty, { sourceLineId: `${id}` })];
    await save('sale', { lines, conversion: { sources: ['source'], bulk: false, keepOpen: true } })(device);
  };
const reprice = amend('source', 'estimate', { lines: [line('oil', '1')] });
const trader = { partyId: shop.trader };
const sold = save('sale', trader, 'sold');
const bought = save('purchase', trader, 'bought');
const links = (invoiceId: string, amountMinor = 11_800n) => [{ invoiceId, amountMinor }];
const advance = pay(11_800n, trader, 'paid');
const spend =
  (billId: string): Work =>
  (device) =>
    device.finalizer.applyAdvance(billId);
const settle = pay(11_800n, { ...trader, links: links('sold') });
const setOff: Work = (device) => device.finalizer.setBillLinks('sold', links('bought'));
const inCash = (id: string, docType: DocumentInput['docType']) =>
  amend(id, docType, { ...trader, paymentMode: 'cash' });
const moveSouth = amend('sold', 'sale', { ...trader, firmId: shop.otherFirmId });
const prepaid = [advance, save('sale', { ...trader, usesAdvance: true }, 'sold')];
const half = { ...trader, lines: [line('plain', '0.5')] };
/** Halves a bill that the party's advance had paid in full. Half of the payment becomes an advance again. */
const halve = amend('sold', 'sale', { ...half, paidUpToMinor: 5_900n });
const withSerial = (serial: string) => ({ lines: [line('phone', '1', { serialNos: [serial] })] });
const returnSoldGoods = save('credit_note', { ...trader, refInvoiceId: 'sold' });
const returnOf = (qty: string, refInvoiceId = 'sold') => ({ ...trader, refInvoiceId, lines: [line('plain', qty)] });
const countPhone: Work = ({ stock }) =>
  stock.adjustStock({
    ...owner,
    branchId: shop.godownId,
    itemId: shop.phone,
    delta: toDecimal('1'),
    costPerUnit: toDecimal('9000'),
    serialNos: ['S1'],
  });
const moveSoap: Work = (device) =>
  device.finalizer.saveStockTransfer({
    ...owner,
    date: '2025-06-15',
    fromGodownId: shop.godownId,
    toGodownId: shop.otherGodownId,
    lines: [{ itemId: shop.soap, qty: toDecimal('1') }],
  });

test.each<[string, Work[], Work, Work, string]>([
  ['one cheque deposited twice', [cheque], deposit, deposit, 'cheque_closed cash_transfer'],
  ['a deposited cheque cancelled', [cheque], deposit, cancelCheque, 'cheque_closed payment_in'],
  ['a cancelled cheque deposited', [cheque], cancelCheque, deposit, 'changed_elsewhere cash_transfer'],
  ['one estimate converted twice', [estimate], convert(), convert(), 'source_converted sale'],
  ['a converted estimate edited', [estimate], convert(), reprice, 'source_converted estimate'],
  ['an edited estimate converted', [estimate], reprice, convert(), 'changed_elsewhere sale'],
  ['a cancelled estimate converted', [estimate], cancel('source'), convert(), 'changed_elsewhere sale'],
  ['six of ten ordered billed twice', [order], convert('6'), convert('6'), 'source_converted sale'],
  [
    'one advance spent on two bills',
    [sold, save('sale', trader, 'other'), advance],
    spend('sold'),
    spend('other'),
    'over_allocated payment_in',
  ],
  ['an advance spent on a paid bill', [sold, advance], settle, spend('sold'), 'over_linked payment_in'],
  ['a paid bill set off', [sold, bought], settle, setOff, 'over_linked bill_link'],
  [
    'a bill set off that is a cash bill by now',
    [sold, bought],
    inCash('sold', 'sale'),
    setOff,
    'over_linked bill_link',
  ],
  [
    'a bill set off against a cash purchase',
    [sold, bought],
    inCash('bought', 'purchase'),
    setOff,
    'over_linked bill_link',
  ],
  [
    'a paid bill made smaller',
    [sold],
    settle,
    amend('sold', 'sale', { ...trader, lines: [line('plain', '0.5')] }),
    'over_linked sale',
  ],
  ['a bill paid in advance made smaller twice', prepaid, halve, halve, 'changed_elsewhere sale'],
  [
    'a bill made smaller that its advance no longer pays',
    prepaid,
    (device) => device.finalizer.setPaymentLinks('paid', []),
    halve,
    'changed_elsewhere sale',
  ],
  [
    'a paid bill made a cash bill',
    [sold],
    settle,
    amend('sold', 'sale', { ...trader, paymentMode: 'cash' }),
    'over_linked sale',
  ],
  [
    'a bill cancelled that was moved to another year',
    [sold],
    amend('sold', 'sale', { ...trader, docDate: '2025-03-31' }),
    cancel('sold'),
    'changed_elsewhere sale',
  ],
  [
    'a bill cancelled whose serial number was put right',
    [save('sale', withSerial('S1'), 'sold')],
    amend('sold', 'sale', withSerial('S2')),
    cancel('sold'),
    'changed_elsewhere sale',
  ],
  ['a paid bill moved to another firm', [sold], settle, moveSouth, 'firm_mismatch sale'],
  ['a paid bill given to another party', [sold], settle, amend('sold', 'sale', {}), 'changed_elsewhere sale'],
  ['a returned bill moved to another firm', [sold], returnSoldGoods, moveSouth, 'firm_mismatch sale'],
  ['a bill of another firm returned', [sold], moveSouth, returnSoldGoods, 'firm_mismatch credit_note'],
  ['one bill returned twice', [sold], returnSoldGoods, returnSoldGoods, 'already_returned credit_note'],
  [
    'a return made larger once the rest came back',
    [sold, save('credit_note', returnOf('0.4'), 'part')],
    save('credit_note', returnOf('0.6')),
    amend('part', 'credit_note', returnOf('1')),
    'already_returned credit_note',
  ],
  ['a returned bill cancelled', [sold], returnSoldGoods, cancel('sold'), 'already_returned sale'],
  [
    'a returned bill made smaller',
    [sold],
    returnSoldGoods,
    amend('sold', 'sale', { ...trader, lines: [line('plain', '0.5')] }),
    'already_returned sale',
  ],
  ['a cancelled bill returned', [sold], cancel('sold'), returnSoldGoods, 'changed_elsewhere credit_note'],
  [
    "another party's bill returned",
    [sold],
    amend('sold', 'sale', {}),
    returnSoldGoods,
    'changed_elsewhere credit_note',
  ],
  [
    'a returned bill given to another party',
    [sold],
    returnSoldGoods,
    amend('sold', 'sale', {}),
    'already_returned sale',
  ],
  [
    'a returned bill that is priced anew',
    [sold],
    save('credit_note', returnOf('0.5')),
    amend('sold', 'sale', { ...trader, lines: [line('plain', '1', { unitPrice: '50' })] }),
    'already_returned sale',
  ],
  [
    'a bill returned at the price that it had before',
    [sold],
    amend('sold', 'sale', { ...trader, lines: [line('plain', '1', { unitPrice: '50' })] }),
    returnSoldGoods,
    'changed_elsewhere credit_note',
  ],
  [
    'one of two phones returned twice',
    [save('sale', { ...trader, lines: [line('phone', '2', { serialNos: ['S1', 'S2'] })] }, 'sold')],
    save('credit_note', { ...trader, ...withSerial('S1'), refInvoiceId: 'sold' }),
    save('credit_note', { ...trader, ...withSerial('S1'), refInvoiceId: 'sold' }),
    'already_returned credit_note',
  ],
  [
    'a billed order given to another party',
    [order],
    convert('6'),
    amend('source', 'sale_order', {}),
    'source_converted sale_order',
  ],
  ['a billed order cancelled', [order], convert('6'), cancel('source'), 'source_converted sale_order'],
  ['one serial number counted in twice', [], countPhone, countPhone, 'changed_elsewhere stock_event'],
  ['the last piece moved twice', [bought], moveSoap, moveSoap, 'stock_short stock_transfer'],
])('%s: the second change is refused completely', async (_, known, first, second, refusal) => {
  for (const key of ['godown.enabled', 'godown.block_negative_transfer']) company.set(key, true);
  await together(...known);
  await first(counter);
  await counter.push();
  const books = () =>
    (['journal_lines', 'stock_movements', 'invoices', 'payment_allocations', 'bill_links'] as const).map(company.rows);
  const before = books();
  await second(office);
  await office.push();
  expect(company.refusals()).toEqual([refusal]);
  expect(books()).toEqual(before);
});

test.each([
  ['sale', 'party', { partyId: shop.customer }, bought, 'bought'],
  ['purchase', 'party', { partyId: shop.supplier }, sold, 'sold'],
  ['sale', 'firm', { ...trader, firmId: shop.otherFirmId }, bought, 'bought'],
  ['purchase', 'firm', { ...trader, firmId: shop.otherFirmId }, sold, 'sold'],
] as const)('a %s of the wrong %s is corrected and set off in one save', async (type, _, wrong, other, otherId) => {
  await together(other, save(type, wrong, 'bill'));
  await together(amend('bill', type, { ...trader, billLinks: links(otherId) }));
  expect(company.refusals()).toEqual([]);
  expect(company.row('invoices', 'bill')).toMatchObject({ party_id: shop.trader, firm_id: shop.firmId });
  expect(live('bill_links')).toHaveLength(1);
});

test.each([
  ['sale', 'credit_note'],
  ['purchase', 'debit_note'],
] as const)('a return stays valid if its %s has become a cash bill, and its credit can be used', async (type, note) => {
  await together(save(type, trader, 'bill'));
  await apart(
    inCash('bill', type),
    save(note, { ...returnOf('0.5', 'bill'), billLinks: links('bill', 5_900n) }, 'back'),
  );
  await together();
  expect([company.row('invoices', 'back')?.status, live('bill_links')]).toEqual(['finalized', []]);
  expect(company.refusals()).toEqual(['bill_not_linked bill_link']);
  await together(save(type, trader, 'next'), spend('next'));
  expect(live('bill_links').map(({ data }) => data.amount_minor)).toEqual([5_900]);
});

describe('a bill is corrected on one device and returned on another: both are kept, and the second device gets a notice', () => {
  const goods = (unitPrice: string, soap = '1') => ({ lines: [line('plain', '2', { unitPrice }), line('oil', soap)] });
  const notice = ['returned_apart other'];

  test.each<[string, DocumentInput['docType'], DocumentInput['docType'], Partial<DocumentInput>, string[]]>([
    ['its price', 'sale', 'credit_note', goods('80'), notice],
    ['its discount', 'sale', 'credit_note', { docDiscount: toDecimal('10') }, notice],
    ['the price of a purchase', 'purchase', 'debit_note', goods('80'), notice],
    ['the price of other goods', 'sale', 'credit_note', goods('100', '2'), []],
    ['its notes alone', 'sale', 'credit_note', { notes: 'Call first' }, []],
  ])('%s', async (_, type, note, corrected, refusals) => {
    const billed = { ...trader, ...goods('100') };
    await together(save(type, billed, 'sold'));
    await apart(amend('sold', type, { ...billed, ...corrected }), save(note, returnOf('1')));
    await together();
    expect(company.refusals()).toEqual(refusals);
  });
});

test('if transfers may not make stock negative, the second box can be moved after the first was sold by the bottle', async () => {
  for (const key of ['godown.enabled', 'godown.block_negative_transfer']) company.set(key, true);
  const bottle = { lines: [line('soap', '1', { unitFactor: toDecimal('6') })] };
  const days = [1, 2, 3, 4, 5, 6].map((day) => save('sale', { ...bottle, docDate: `2025-06-0${day}` }));
  await together(save('purchase', { ...trader, lines: [line('soap', '2')], docDate: '2025-05-01' }), ...days);
  await together(moveSoap);
  expect([company.refusals(), live('stock_transfers').length]).toEqual([[], 1]);
});

test('an expiry date that is corrected on its purchase is corrected on every device', async () => {
  const syrup = (expDate: string) => ({ lines: [line('syrup', '10', { batch: { batchNo: 'B1', expDate } })] });
  await together(save('purchase', { ...trader, ...syrup('2026-05-01') }, 'bought'));
  await apart(amend('bought', 'purchase', { ...trader, ...syrup('2026-06-01') }), save('sale', syrup('2026-05-01')));
  await together();
  expect(company.refusals()).toEqual([]);
  expect(live('item_batches').map(({ data }) => data.exp_date)).toEqual(['2026-06-01']);
  expect(new Set(live('stock_movements').map(({ data }) => data.batch_id)).size).toBe(1);
});

test('an order that names only a batch number is billed from the batch that another device has purchased since', async () => {
  const syrup = (qty: string, batch: LineBatch) => ({ lines: [line('syrup', qty, { batch })] });
  const purchasedBatch = { batchNo: 'B9', expDate: '2040-05-01' };
  await apart(
    save('sale_order', syrup('2', { batchNo: 'B9' })),
    save('purchase', { ...trader, ...syrup('10', purchasedBatch) }),
  );
  await together();
  const [ordered] = live('invoice_lines').filter(({ data }) => `${data.qty}`.startsWith('2'));
  await together(save('sale', syrup('2', { id: `${ordered?.data.batch_id}`, batchNo: 'B9' })));
  expect(company.refusals()).toEqual([]);
  const batchOf = (id: unknown) => live('item_batches').find((batch) => batch.id === id)?.data.exp_date;
  expect(live('stock_movements').map(({ data }) => [data.qty_delta, batchOf(data.batch_id)])).toEqual([
    ['10', purchasedBatch.expDate],
    ['-2', purchasedBatch.expDate],
  ]);
});

test('two devices give the same code to two items: both are kept, and the second device gets a notice', async () => {
  const coded =
    (id: string): Work =>
    (device) =>
      device.db.execute("UPDATE items SET sku = 'ITM0001' WHERE id = ?", [id]);
  await apart(coded(shop.soap), coded(shop.oil));
  expect(live('items').filter(({ data }) => data.sku === 'ITM0001')).toHaveLength(2);
  expect(company.refusals()).toEqual(['code_taken other']);
});

test('two devices sell the same serial number: both bills are kept, and both devices get a notice', async () => {
  await together(save('purchase', { ...trader, ...withSerial('S1') }));
  await apart(save('sale', withSerial('S1'), 'first'), save('sale', withSerial('s1'), 'second'));
  await together();
  const notices = () => live('sync_rejections').map(({ data }) => `${data.reason} ${data.device_id}`.slice(0, 20));
  expect(notices()).toEqual(['serial_sold office01', 'serial_sold counter1']);
  expect(live('invoices').filter(({ data }) => data.doc_type === 'sale')).toHaveLength(2);
  // No further notices: the second bill now has another serial number, and the new sale was saved by a device that knew
  // that S1 was sold.
  await together(amend('second', 'sale', withSerial('S2')), save('sale', withSerial('S1')));
  expect(notices()).toHaveLength(2);
});

test('two devices can each bill a part of an order, and a device that knows of both parts can bill more than was ordered', async () => {
  await together(order);
  await apart(convert('4'), convert('5'));
  await together(convert('3'));
  expect([company.refusals(), live('document_links').length]).toEqual([[], 3]);
});

test.each([true, false])(
  'a device that knows of the bill can cancel its order, with the header X-Synced-Through: %s',
  async (sendsPosition) => {
    await together(order, convert('6'));
    office.uploadOptions.sendsPosition = sendsPosition;
    await cancel('source')(office);
    await office.push();
    expect([company.refusals(), company.row('invoices', 'source')?.status]).toEqual([[], 'cancelled']);
  },
);

describe('received money is kept', () => {
  test('on a bill that was paid twice, until the excess is moved to advance', async () => {
    await together(sold);
    await apart(settle, settle);
    expect([live('payments').length, live('payment_allocations').length]).toEqual([2, 2]);
    await together((device) => device.finalizer.moveExtraToAdvance('sold'));
    expect([company.refusals(), live('payment_allocations').length]).toEqual([[], 1]);
  });

  test.each([
    ['cancelled', cancel('sold'), 11_800, 'payment_not_linked'],
    ['moved to another firm', moveSouth, 11_800, 'payment_not_linked'],
    ['given to another party', amend('sold', 'sale', {}), 11_800, 'payment_not_linked'],
    // The bill counts as paid in cash now, and the payment is added to that.
    ['marked as paid', inCash('sold', 'sale'), 23_600, 'bill_marked_paid'],
  ])(
    'as an advance if its bill was %s, and the device gets a notice about the link',
    async (_, first, cash, reason) => {
      await together(sold);
      await apart(first, settle);
      expect([balance('account_code', 'CASH'), live('payment_allocations')]).toEqual([cash, []]);
      expect(company.rows('sync_rejections').map(({ data }) => [data.reason, data.payload])).toEqual([
        [reason, '{"payment":{"Op":"PATCH"}}'],
      ]);
    },
  );

  test('as an advance if its bill was refused', async () => {
    await save('sale', { ...trader, docDate: '2025-05-01' }, 'sold')(counter);
    await settle(counter);
    company.set('tax.lock_before', '2025-06-01');
    await counter.push();
    expect([balance('account_code', 'CASH'), live('payment_allocations')]).toEqual([11_800, []]);
  });

  test('and also pays the next bill, once its own was made smaller', async () => {
    await together(...prepaid);
    await together(halve, save('sale', { ...half, usesAdvance: true }));
    expect([company.refusals(), live('payment_allocations').map(({ data }) => data.amount_minor)]).toEqual([
      [],
      [5_900, 5_900],
    ]);
  });

  test('and settles only the first of two bills that both used the same advance: the second stays unpaid', async () => {
    const billed = (id: string) => save('sale', { ...trader, usesAdvance: true }, id);
    await together(advance);
    await apart(billed('first'), billed('second'));
    expect([live('invoices').length, live('payment_allocations').map(({ data }) => data.invoice_id)]).toEqual([
      2,
      ['first'],
    ]);
    expect(company.refusals()).toEqual(['bill_not_linked payment_in']);
  });
});

describe('two devices change the same setting: the result is valid, whichever arrives first', () => {
  const minutes = [
    ['the later', -minute, -2 * minute, 0],
    ['the earlier', -2 * minute, -minute, 1],
  ] as const;

  test.each(minutes)('a tax group gets the rates of the later edit: %s arrives first', async (_, one, other, stays) => {
    const rates = ['5', '12', '18'];
    for (const percent of rates) company.write('tax_rates', percent, { component: 'igst', percent, name: percent });
    company.write('tax_rates', 'cess', { component: 'cess', percent: '1', name: 'Cess' });
    company.write('tax_groups', 'group', { name: 'Food' });
    company.write('tax_group_members', 'former', { group_id: 'group', rate_id: '18' });
    const taxes = ({ db, hlc }: TestDevice) => new TaxRepository(db, hlc);
    const group = (...rateIds: string[]) => ({ ...owner, name: 'Food', rateIds });
    age('tax_groups', 'tax_group_members');
    await together();
    counter.clock.aheadMs = one;
    office.clock.aheadMs = other;
    await apart(
      (device) => taxes(device).updateGroup('group', group('12', 'cess')),
      (device) => taxes(device).updateGroup('group', group('5')),
    );
    await together();
    const { gstRate, cessRate } = await taxes(office).ratesForGroup('group');
    expect([`${gstRate}`, `${cessRate}`, company.refusals()]).toEqual([['12', '5'][stays], '1', []]);
  });

  test.each(minutes)(
    'a levy that both devices add to a tax group is there only once: %s arrives first',
    async (_, one, other) => {
      const rate = (id: string, component: string) =>
        company.write('tax_rates', id, { component, percent: id, name: id });
      for (const percent of ['5', '12']) rate(percent, 'igst');
      rate('1', 'other');
      company.write('tax_groups', 'group', { name: 'Food' });
      company.write('tax_group_members', 'former', { group_id: 'group', rate_id: '12' });
      age('tax_groups', 'tax_group_members');
      await together();
      const set =
        (...rateIds: string[]): Work =>
        ({ db, hlc }) =>
          new TaxRepository(db, hlc).updateGroup('group', { ...owner, name: 'Food', rateIds });
      counter.clock.aheadMs = one;
      office.clock.aheadMs = other;
      await apart(set('12', '1'), set('5', '1'));
      const members = live('tax_group_members').filter(({ data }) => data.group_id === 'group');
      expect(members.map(({ data }) => data.rate_id).sort()).toEqual(['1', '5']);
    },
  );

  test.each(minutes)(
    'new bills get the prefix that the settings show: %s arrives first',
    async (_, one, other, stays) => {
      counter.clock.aheadMs = one;
      office.clock.aheadMs = other;
      const choose =
        (prefix: string): Work =>
        ({ db, hlc }) =>
          new InvoiceRepository(db, hlc).addDocPrefix({
            ...owner,
            firmId: shop.firmId,
            docType: 'sale',
            prefix,
            select: true,
          });
      await apart(choose('C'), choose('O'));
      await together();
      const { sql, params } = InvoiceRepository.docPrefixesQuery(shop.companyId);
      const shown = InvoiceRepository.mapDocPrefixes(await office.db.getAll(sql, params)).filter((row) => row.selected);
      const usedPrefix = await selectedPrefix(office.db, shop.companyId, shop.firmId, 'sale');
      expect([shown.map((row) => row.prefix), usedPrefix]).toEqual(
        [
          [['C'], 'C'],
          [['O'], 'O'],
        ][stays],
      );
    },
  );

  test('a party keeps the delivery addresses that both devices added', async () => {
    const addresses =
      (...lines: string[]): Work =>
      ({ parties }) => {
        const shipping_addresses = JSON.stringify(lines.map((line1) => ({ line1 })));
        return parties.save({ ...owner, id: shop.customer, fields: { shipping_addresses } });
      };
    await together(addresses('Shop'));
    await apart(addresses('Shop', 'North'), addresses('Shop', 'South'));
    await together();
    await apart(addresses('Shop', 'North', 'South', 'East'), addresses('North', 'South'));
    expect(JSON.parse(`${company.row('parties', shop.customer)?.shipping_addresses}`)).toEqual(
      ['North', 'South', 'East'].map((line1) => ({ line1 })),
    );
  });

  test.each(minutes)(
    'screens and prints show the latest logo of a firm: %s arrives first',
    async (_, one, other, stays) => {
      counter.clock.aheadMs = one;
      office.clock.aheadMs = other;
      const logo =
        (data: string): Work =>
        ({ db, hlc }) =>
          new PrintingRepository(db, hlc).saveAsset({ ...owner, kind: 'logo', data, width: 1, height: 1 });
      await apart(logo('counter'), logo('office'));
      await together();
      const { assetsQuery, firmAssetsQuery, mapAssets } = PrintingRepository;
      const shown = async () => {
        const read = async ({ sql, params }: SqlQuery) => mapAssets(await office.db.getAll(sql, params));
        return [await read(assetsQuery(shop.companyId)), await read(firmAssetsQuery(shop.companyId))].flat();
      };
      const logos = await shown();
      expect(logos.map(({ data }) => data)).toEqual(Array(2).fill(['counter', 'office'][stays]));
      await new PrintingRepository(office.db, office.hlc).deleteAsset(`${logos[0]?.id}`);
      expect(await shown()).toEqual([]);
    },
  );
});

test.each([
  ['after the group was deleted', 0],
  ['before', 1],
])('a party that is added to a group which another device deletes has no group, if it arrives %s', async (_, order) => {
  company.write('party_groups', 'group', { name: 'Wholesale' });
  await together();
  const works: Work[] = [
    ({ parties }) => parties.deleteGroup('group'),
    ({ parties }) => parties.save({ ...owner, id: shop.customer, fields: { group_id: 'group' } }),
  ];
  const [first, second] = order === 0 ? works : works.toReversed();
  await apart(first as Work, second as Work);
  expect([company.row('parties', shop.customer)?.group_id, company.refusals()]).toEqual([null, []]);
});

test('two devices delete an item with its opening stock: it is taken out of the accounts once', async () => {
  const place = { ...owner, branchId: shop.godownId, itemId: shop.oil };
  const goods = { qty: toDecimal('64'), costPerUnit: toDecimal('200'), asOf: new Date('2025-04-01') };
  const remove = ({ stock }: TestDevice) => stock.deleteWithOpening(shop.oil, '');
  const state = () => [balance('account_code', 'INVENTORY'), company.refusals()];
  await together(({ stock }) => stock.recordOpeningStock({ ...place, ...goods }));
  await together(async (device) => (await remove(device))?.());
  expect(state()).toEqual([1_280_000, []]);
  await apart(remove, remove);
  expect(state()).toEqual([0, ['changed_elsewhere stock_event']]);
});

test('a lower number that arrives late does not set a number series back', async () => {
  await together((device) => device.finalizer.finalizeNew(documentInput('sale')));
  const [series] = live('number_series');
  const numbered =
    (n: number): Work =>
    ({ finalizer }) => {
      const issue = { kind: 'issued', seriesId: series?.id ?? '', n, number: `${series?.data.prefix}${n}` } as const;
      return finalizer.finalizeNew(documentInput('sale', { issue }));
    };
  await apart(numbered(8), numbered(5));
  expect(live('number_series').map(({ data }) => data.next_number)).toEqual([9]);
});
