/*
 * Lets two phones, the counter and the office, change the same records, and checks what the
 * service keeps, once with the local service and once with a server that numbers its operations
 * differently. The cases are made of functions: a `Work` makes a change on a phone, and a `Shown`
 * reads a result from the service's data. The two tests differ in whether the office had received
 * the counter's changes before it made its own. All cases of a test share one shop.
 */
import { describe, expect, onTestFinished, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { openTestShop, type TestShop } from '@/service/testing/testShop';
import { openPhones, type Phone } from './phones';
import { openProductionServer } from './productionServer';

type Work = (phone: Phone) => Promise<unknown>;
type Shown = (company: TestShop) => unknown;
const { orgId, companyId, customer, otherCustomer, supplier } = shop;
const owner = { orgId, companyId };

const make =
  (docType: DocumentInput['docType'], id: string | undefined, more: Partial<DocumentInput> = {}): Work =>
  ({ deviceId, finalizer }) => {
    // Each phone numbers its bills under a letter of its own, 'C' for `phone0` and 'O' for the
    // other, so that numbers given out while they are apart do not coincide. `issue` replaces one
    // given in `more`.
    const issue = { kind: 'letter', letter: deviceId === 'phone0' ? 'C' : 'O' } as const;
    return finalizer.finalizeNew(documentInput(docType, { ...more, issue }), { id });
  };
const order = (id: string) => make('sale_order', id, { lines: [line('plain', '10')] });
/**
 * Bills 6 of the 10 pieces of an order. The id of the order line is read from the phone's own
 * database when the work runs, so the order must have been made or received there first. Two such
 * bills make 12 of 10: both are kept if the second phone knew of the first bill, but one is
 * refused if neither knew of the other's.
 */
const billSix =
  (orderId: string): Work =>
  async (phone) => {
    const { id } = await phone.db.get('SELECT id FROM invoice_lines WHERE invoice_id = ?', [orderId]);
    const lines = [line('plain', '6', { sourceLineId: `${id}` })];
    await make('sale', undefined, { lines, conversion: { sources: [orderId], bulk: false, keepOpen: true } })(phone);
  };
const at = (unitPrice: string, qty = '2') => ({ lines: [line('plain', qty, { unitPrice })] });
const reprice: Work = ({ finalizer }) => finalizer.amendInvoice('sold', documentInput('sale', at('80')));
const phone =
  (id: string, number: string): Work =>
  ({ repos }) =>
    repos.parties.save({ ...owner, id, fields: { phone: number } });
/**
 * `from` is the list before the edit and `to` the list after it. Both are needed to tell a removal
 * from an address that the phone did not know: from Mill and Shop to Shop removes Mill, while from
 * nothing to Shop leaves another phone's Mill in place.
 */
const addresses =
  (id: string, from: readonly string[], to: readonly string[]): Work =>
  ({ repos }) => {
    const [filled, typed] = [from, to].map((lines) => lines.map((line1) => ({ line1 }))) as [object[], object[]];
    return repos.parties.save({ ...owner, id, fields: {}, shipping: { filled, typed } });
  };
/**
 * Adds entries to a setting stored as a JSON array, then takes out those whose JSON text contains
 * `drop`. With Packing and Freight stored, dropping 'Freight' leaves Packing. `stored` is parsed
 * without a check, so it must be the text of an array.
 */
const list =
  (key: string, add: readonly object[], drop = ''): Work =>
  ({ repos }) =>
    repos.settings.change({ ...owner, key }, (stored) => {
      const entries: readonly object[] = JSON.parse(`${stored}`);
      return JSON.stringify([...entries, ...add].filter((entry) => !drop || !JSON.stringify(entry).includes(drop)));
    });
const choices =
  (filled: readonly string[], typed: readonly string[]): Work =>
  ({ repos }) =>
    repos.masters.updateCustomField('colour', {}, { filled, typed });
/**
 * `open` writes the tax rates with their percentage as id, so `percent` serves as a rate id here.
 */
const rate =
  (id: string, percent: string): Work =>
  ({ repos }) =>
    repos.tax.updateGroup(id, { ...owner, name: id, rateIds: [percent] });
const owes =
  (amountMinor: bigint): Work =>
  ({ repos }) => {
    const opening = { side: 'receivable', amountMinor, asOf: '2025-04-01' } as const;
    return repos.parties.save({ ...owner, id: supplier, fields: {}, opening });
  };
/**
 * The lock date is a month after the opening of 2025-04-01, so the office's later correction falls
 * into closed books.
 */
const close: Work = ({ repos }) => repos.settings.set({ ...owner, key: 'tax.lock_before', value: '2025-05-01' });

/**
 * Picks the capitalised words out of stored JSON: `[{"name":"Packing"}]` gives Packing, without
 * the lower-case key. Sorting makes their order irrelevant. A text without such a word gives
 * undefined, not an empty list.
 */
const words = (value: unknown) => `${value}`.match(/[A-Z]\w+/g)?.sort();
const column =
  (table: 'parties' | 'custom_field_defs', id: string, name: string): Shown =>
  ({ row }) =>
    row(table, id)?.[name];
const wordsOf =
  (...about: Parameters<typeof column>): Shown =>
  (company) =>
    words(column(...about)(company));
const setting =
  (key: string): Shown =>
  ({ rows }) =>
    words(rows('company_settings').find(({ data }) => data.key === key)?.data.value);
const ratesOf =
  (id: string): Shown =>
  ({ rows }) =>
    rows('tax_group_members').flatMap(({ data }) => (data.group_id === id && !data.deleted_at ? [data.rate_id] : []));
const billsOf =
  (id: string): Shown =>
  ({ rows }) =>
    rows('document_links').filter(({ data }) => data.source_id === id).length;
/**
 * Sums debits minus credits over the supplier's journal lines. After the correction this must give
 * 700; if the first opening still counted beside the new one, it would be 1200.
 */
const owed: Shown = ({ rows }) =>
  rows('journal_lines').reduce((sum, { data }) => {
    return data.party_id === supplier ? sum + Number(data.debit_minor) - Number(data.credit_minor) : sum;
  }, 0);
const refusals: Shown = (company) => company.refusals();

/**
 * Each case lists its name, the changes made on the counter's device, a change that the office's device makes after it
 * has received them, the value to check, and the expected value.
 */
const afterSync: readonly (readonly [string, readonly Work[], Work, Shown, unknown])[] = [
  [
    'an address is removed',
    [addresses(customer, [], ['Mill', 'Shop'])],
    addresses(customer, ['Mill', 'Shop'], ['Shop']),
    wordsOf('parties', customer, 'shipping_addresses'),
    ['Shop'],
  ],
  [
    'a charge is removed',
    [list('sale.charges', [{ name: 'Packing' }]), list('sale.charges', [{ name: 'Freight' }])],
    list('sale.charges', [], 'Freight'),
    setting('sale.charges'),
    ['Packing'],
  ],
  [
    'a choice is removed',
    [choices(['Red'], ['Red', 'Blue'])],
    choices(['Red', 'Blue'], ['Red']),
    wordsOf('custom_field_defs', 'colour', 'options'),
    ['Red'],
  ],
  [
    'more than the rest of an order is billed',
    [order('order'), billSix('order')],
    billSix('order'),
    billsOf('order'),
    2,
  ],
  ['an opening is corrected in closed books', [owes(500n), close], owes(700n), owed, 700],
  [
    'goods are returned at the corrected price',
    [make('sale', 'sold', at('100')), reprice],
    make('credit_note', undefined, { ...at('80', '1'), refInvoiceId: 'sold' }),
    refusals,
    [],
  ],
];

/**
 * Makes no change. The last case of `withoutSync` uses it for both phones, because it checks the
 * refusal that the bills of the case before it caused.
 */
const nobody: Work = async () => undefined;

/**
 * Like `afterSync`, but here the counter and the office each make a change before they receive the other's. The
 * office's clock is behind, so its changes count as the older ones.
 */
const withoutSync: readonly (readonly [string, Work, Work, Shown, unknown])[] = [
  [
    'each adds an address',
    addresses(otherCustomer, [], ['Mill']),
    addresses(otherCustomer, [], ['Shop']),
    wordsOf('parties', otherCustomer, 'shipping_addresses'),
    ['Mill', 'Shop'],
  ],
  [
    'each adds a size',
    list('barcode.custom_sizes', [{ id: 'Big' }]),
    list('barcode.custom_sizes', [{ id: 'Small' }]),
    setting('barcode.custom_sizes'),
    ['Big', 'Small'],
  ],
  ['a number', phone(otherCustomer, '1'), phone(otherCustomer, '2'), column('parties', otherCustomer, 'phone'), '1'],
  ['a tax', rate('tea', '12'), rate('tea', '5'), ratesOf('tea'), ['12']],
  ['six of ten ordered are billed twice', billSix('other'), billSix('other'), billsOf('other'), 1],
  ['and one device gets a notice', nobody, nobody, refusals, ['source_converted sale']],
];

/** The actual and the expected result of each case. */
function results(company: TestShop, cases: readonly (readonly [string, ...unknown[], Shown, unknown])[]) {
  const each = (value: (one: (typeof cases)[number]) => unknown) =>
    Object.fromEntries(cases.map((one) => [one[0], value(one)]));
  return [each((one) => (one.at(-2) as Shown)(company)), each((one) => one.at(-1))];
}

// Undefined makes `openPhones` fall back to its default, the local service.
describe.each([
  ['the local service', () => undefined],
  ['a server with a sync service of its own', openProductionServer],
])('%s', (_, openServer) => {
  async function open() {
    const company = await openTestShop();
    company.write('custom_field_defs', 'colour', { entity: 'party', label: 'Colour', options: '["Red"]' });
    for (const percent of ['5', '12'])
      company.write('tax_rates', percent, { component: 'igst', percent, name: percent });
    company.write('tax_groups', 'tea', { name: 'Tea' });
    // The office's clock is 120 seconds behind, so where only one value can stay, the counter's
    // wins: phone number '1' over '2'.
    const { phones, close } = await openPhones(company, [0, -120_000], openServer(company));
    onTestFinished(close);
    return { company, phones: phones as [Phone, Phone] };
  }

  test('knows which changes a device had received when it made its own', async () => {
    const { company, phones } = await open();
    const [counter, office] = phones;
    for (const work of afterSync.flatMap(([, known]) => known)) await work(counter);
    await counter.sync();
    await office.sync();
    for (const [, , work] of afterSync) await work(office);
    await office.sync();
    const [actual, expected] = results(company, afterSync);
    expect(actual).toEqual(expected);
  });

  test.each([
    [0, 1],
    [1, 0],
  ])('gives the same result for two conflicting changes, whichever arrives first: %i', async (first, second) => {
    const { company, phones } = await open();
    const [counter, office] = phones;
    await order('other')(counter);
    for (const phone of phones) await phone.sync();
    for (const [, ofCounter, ofOffice] of withoutSync) {
      await ofCounter(counter);
      await ofOffice(office);
    }
    // The phone that syncs first does so again, to receive what the other uploaded after it. With
    // 1 first, the office's older changes arrive before the counter's newer ones, and the result
    // must be the same.
    for (const index of [first, second, first]) await phones[index]?.sync();
    const [actual, expected] = results(company, withoutSync);
    expect(actual).toEqual(expected);
  });
});
