/*
 * Runs PartyRepository against a test company's database and compares what its reads return with
 * what was saved. openParties gives a test its database, the repository and a helper that saves an
 * opening balance through the normal save. openingOf and listed read back through the repository's
 * static queries and the mappers that belong to them, while journalOf and plain SQL show the rows
 * beneath. Amounts are in minor units, and in a balance a receivable is positive and a payable
 * negative.
 */
import { expect, test, vi } from 'vitest';
import { Hlc } from '../store/clock';
import type { CompanyDatabase, Row } from '../store/database';
import { documentInput, finalizerOf, journalOf } from '../testing/books';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { addressJson } from './partyAddress';
import type { PartyFilter } from './partyList';
import { type PartyOpeningInput, PartyRepository } from './partyRepository';

const { orgId, companyId, customer, otherCustomer, supplier, trader } = shop;

async function openParties() {
  const db = await openTestCompany();
  const parties = new PartyRepository(db, new Hlc(shop.deviceId), { deviceId: shop.deviceId });
  // Passes no column values, so the party's name, kind and other columns stay as the test company
  // set them.
  const opening = (id: string, side: PartyOpeningInput['side'], amountMinor: number, asOf = '2025-04-01') =>
    parties.save({ orgId, companyId, id, fields: {}, opening: { side, amountMinor, asOf } });
  return { db, parties, opening };
}

const openingOf = (db: CompanyDatabase, id: string) =>
  read(db, PartyRepository.openingLinesQuery(id), PartyRepository.mapOpening);

/**
 * Returns the ids in list order. Without a limit it also checks that the count query agrees with
 * the number of rows; with a limit the window can be shorter than the count.
 */
async function listed(db: CompanyDatabase, filter: Partial<PartyFilter> = {}) {
  const fullFilter = { companyId, ...filter };
  const { rows } = await read(db, PartyRepository.partiesQuery(fullFilter), PartyRepository.mapWindow);
  if (!filter.limit) {
    expect(await read(db, PartyRepository.partiesCountQuery(fullFilter), PartyRepository.mapCount)).toBe(rows.length);
  }
  return rows.map((row) => row.id);
}

test('a changed opening balance reverses the old one, an unchanged one writes nothing', async () => {
  const { db, opening } = await openParties();
  // An opening of 0 on a party that has none posts nothing, and it reads back as null rather than
  // as a zero amount.
  await opening(trader, 'receivable', 0);
  expect(await openingOf(db, trader)).toEqual({ value: null, asOf: null });
  await opening(trader, 'receivable', 10000);
  // Side, amount and date change together: the 10000 is reversed in full and 4000 is posted anew,
  // instead of one entry for the difference.
  await opening(trader, 'payable', 4000, '2025-05-01');
  await opening(trader, 'payable', 4000, '2025-05-01');
  expect(await journalOf(db, trader, 'party_opening')).toEqual([
    'Dr AR ravi 10000',
    'Cr OPENING_EQ 10000',
    'Dr OPENING_EQ 4000',
    'Cr AP ravi 4000',
  ]);
  expect(await journalOf(db, trader, 'party_opening_reversal')).toEqual(['Cr AR ravi 10000', 'Dr OPENING_EQ 10000']);
  expect(await openingOf(db, trader)).toEqual({ value: { side: 'payable', amountMinor: 4000n }, asOf: '2025-05-01' });
  const [row] = await read(db, PartyRepository.partiesQuery({ companyId, id: trader }), PartyRepository.mapParties);
  // 10000 - 10000 - 4000 = -4000: the first opening and its reversal cancel out.
  expect(row?.balanceMinor).toBe(-4000n);

  // A new date alone causes a reversal and a new entry. The 0 after it reverses the last opening
  // without posting another.
  await opening(trader, 'payable', 4000, '2025-06-01');
  await opening(trader, 'payable', 0);
  // Sorted by the clock stamp because an opening and its reversal share one entry_date: a reversal
  // is dated like the entry it takes back, not like the change that caused it.
  const entries = await db.getAll('SELECT source_type, entry_date, narration FROM journal_entries ORDER BY hlc');
  expect(entries.map((entry) => `${entry.entry_date} ${entry.narration}`)).toEqual([
    '2025-04-01 Opening balance',
    '2025-04-01 Reversal of opening balance',
    '2025-05-01 Opening balance',
    '2025-05-01 Reversal of opening balance',
    '2025-06-01 Opening balance',
    '2025-06-01 Reversal of opening balance',
  ]);
  expect(await openingOf(db, trader)).toEqual({ value: null, asOf: null });
});

test('a party is saved completely or not at all', async () => {
  const { db, parties } = await openParties();
  await addRow(db, 'custom_field_defs', { id: 'contact', entity: 'party', type: 'text' });
  const fields = {
    kind: 'both',
    name: "x' OR 1=1 --",
    credit_limit_minor: 500_000,
    billing_address: JSON.stringify(addressJson({ line1: ' 12 Mill Road ', city: ' ', stateCode: '27' })),
  };
  const input = { orgId, companyId, fields, customFields: { contact: 'Meena' } };
  const id = await parties.save(input);
  const party = () => read(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull);
  expect(await party()).toMatchObject({
    name: "x' OR 1=1 --",
    gstin: null,
    gstType: 'unregistered',
    billingAddress: { line1: '12 Mill Road', stateCode: '27' },
    shippingAddresses: [],
    creditLimitMinor: 500_000n,
    isActive: true,
    syncStatus: 'pending',
  });
  expect(await listed(db, { search: "' OR 1=1 --" })).toEqual([id]);

  const refused = { ...input, id, fields: { name: 'New' }, customFields: { contact: 'Raj' } };
  const opening = { side: 'receivable', amountMinor: -1, asOf: '2025-04-01' } as const;
  // save restates the opening last, when the new name and the custom value 'Raj' have already been
  // written in the transaction. The error must undo both.
  await expect(parties.save({ ...refused, opening })).rejects.toThrow('opening_negative');
  await expect(parties.save({ ...refused, fields: { nick: 'X' } })).rejects.toThrow('unknown column parties.nick');
  expect(await party()).toMatchObject({ name: "x' OR 1=1 --" });
  expect(await db.getAll('SELECT text_value FROM custom_field_values')).toEqual([{ text_value: 'Meena' }]);
});

test('lists find, filter and sort parties', async () => {
  const { db, parties, opening } = await openParties();
  // is_active is null unless a row sets it, and the lists treat null as active: zoya appears under
  // the default filter.
  const add = (id: string, row: Row) => addRow(db, 'parties', { id, name: id, is_active: null, ...row } as never);
  await add('zoya', { kind: 'customer', phone: '+91 98200-12 345', updated_at: '2026-01-01T00:00:00.000Z' });
  await add('Amit', { kind: 'supplier', group_id: 'metro', is_active: 0 });
  await add('gone', { kind: 'customer', deleted_at: '2025-01-02T00:00:00.000Z' });
  await opening(customer, 'receivable', 500);
  await opening(supplier, 'payable', 200);
  await parties.setActive(otherCustomer, false);

  // A groupId of '' selects parties without a group. With prefer, ravi comes before asha because
  // he is a supplier as well as a customer. Equal balances are ordered by name: ascending gives
  // mills, kiran, ravi, zoya, asha, of which offset 1 and limit 2 leave kiran and ravi. A phone
  // search compares digits, so '(98200) 12-3' finds '+91 98200-12 345', while '-' has no digits
  // and finds nothing although that number contains a hyphen.
  const table: [Partial<PartyFilter>, string[]][] = [
    [{}, ['asha', 'kiran', 'mills', 'ravi', 'zoya']],
    [{ status: 'inactive' }, ['Amit', 'bina']],
    [{ status: 'all', groupId: 'metro' }, ['Amit']],
    [{ status: 'all', groupId: '', kind: 'supplier' }, ['mills', 'ravi']],
    [{ kind: 'customer', prefer: 'supplier' }, ['ravi', 'asha', 'kiran', 'zoya']],
    [{ sort: 'balanceDesc' }, ['asha', 'kiran', 'ravi', 'zoya', 'mills']],
    [{ sort: 'balanceAsc', limit: 2, offset: 1 }, ['kiran', 'ravi']],
    [{ search: ' ASH ' }, ['asha']],
    [{ search: '(98200) 12-3' }, ['zoya']],
    [{ search: '27abcde' }, ['mills']],
    [{ search: '-' }, []],
  ];
  for (const [filter, ids] of table) expect([filter, await listed(db, filter)]).toEqual([filter, ids]);
  await parties.setActive(otherCustomer, true);
  expect((await listed(db, { sort: 'recent' }))[0]).toBe(otherCustomer);
  const totals = await read(db, PartyRepository.totalsQuery(companyId), PartyRepository.mapTotals);
  expect(totals).toEqual({ toReceiveMinor: 500n, toPayMinor: 200n });
  // The offset lies beyond the end. Without rows the window reports offset 0, not the requested
  // 200.
  const nothing = { companyId, search: 'nobody', offset: 200 };
  expect(await read(db, PartyRepository.partiesQuery(nothing), PartyRepository.mapWindow)).toEqual({
    offset: 0,
    rows: [],
  });
});

test('a party with a balance or with documents, even cancelled ones, cannot be deleted', async () => {
  const { db, parties, opening } = await openParties();
  const finalizer = finalizerOf(db);
  const { invoiceId } = await finalizer.finalizeNew(documentInput('sale'));
  const refusal = (id: string) => parties.delete(id).catch((error) => [error.name, error.reason, error.message]);
  // The sale leaves both an open balance and a document; the balance is reported because delete
  // checks it first.
  expect(await refusal(customer)).toEqual(['PartyInUseError', 'balance', 'party_in_use_balance']);
  await finalizer.cancelInvoice(invoiceId, 'Returned');
  expect(await refusal(customer)).toEqual(['PartyInUseError', 'documents', 'party_in_use_documents']);
  // Leaves journal entries that add up to zero, and such a history does not prevent the deletion.
  await opening(trader, 'payable', 100);
  await opening(trader, 'payable', 0);
  await parties.delete(trader);
  expect(await listed(db)).toEqual(['asha', 'bina', 'kiran', 'mills']);
});

test('a duplicate party is found by its GSTIN or phone number', async () => {
  const { db, parties } = await openParties();
  await addRow(db, 'parties', { id: 'meera', name: 'Meera', phone: '+91 (98200) 12-345' });
  const find = (gstin: string, phone: string, exceptId?: string) =>
    parties.findDuplicate({ companyId, gstin, phone, exceptId });
  // The GSTIN belongs to Mills and the phone number to Meera. The GSTIN is compared first, trimmed
  // and in upper case, so Mills is returned.
  expect(await find(' 27abcde1234f1z0 ', '98200-12345')).toEqual({ id: supplier, name: 'Mills', by: 'gstin' });
  // The leading 0 makes eleven digits. The last ten, 9820012345, are the end of the stored
  // 919820012345.
  expect(await find('', '098200-12345')).toEqual({ id: 'meera', name: 'Meera', by: 'phone' });
  expect(await find('27ABCDE1234F1Z0', '', supplier)).toBeNull();
  // Meera's number does end in 012345, but six digits are fewer than the seven needed for a
  // comparison.
  expect(await find('', '012345')).toBeNull();
});

test('shipping addresses can be added up to the limit, and invalid ones are skipped', async () => {
  const { db, parties } = await openParties();
  const billing_address = '{"line1":"","city":7}';
  const shipping_addresses = '[{},{"line1":"A","pincode":"411001"},"x"]';
  await addRow(db, 'parties', { id: 'meera', billing_address, shipping_addresses });
  // The limit counts the stored entries, including the two that are no valid address: 3 is below
  // 4, so B is added, and the next call finds 4 and returns false.
  expect(await parties.addShippingAddress('meera', { line1: 'B', line2: 'C, D' }, 4)).toBe(true);
  expect(await parties.addShippingAddress('meera', { line1: 'E' }, 4)).toBe(false);
  expect(await parties.addShippingAddress('nobody', { line1: 'E' }, 4)).toBe(false);
  expect(await read(db, PartyRepository.partyQuery('meera'), PartyRepository.mapPartyOrNull)).toMatchObject({
    billingAddress: null,
    shippingAddresses: [
      { line1: 'A', pincode: '411001' },
      { line1: 'B', line2: 'C, D' },
    ],
  });
});

test('deleting a party group keeps its parties', async () => {
  const { db, parties, opening } = await openParties();
  const groups = async () =>
    (await read(db, PartyRepository.groupsQuery(companyId), PartyRepository.mapGroups)).map(
      ({ name, sortOrder, partyCount, balanceMinor }) => [name, sortOrder, partyCount, balanceMinor],
    );
  const retail = await parties.createGroup({ orgId, companyId, name: ' Retail ' });
  const metro = await parties.createGroup({ orgId, companyId, name: 'Metro' });
  for (const id of [customer, supplier]) await parties.save({ orgId, companyId, id, fields: { group_id: retail } });
  await opening(customer, 'receivable', 500);
  await opening(supplier, 'payable', 200);
  expect(await parties.groupNamed(companyId, 'RETAIL ')).toBe(retail);
  expect(await parties.groupNamed(companyId, 'retail', retail)).toBeNull();

  await parties.reorderGroups([metro, retail]);
  // Positions count from 1. Retail's balance nets its two parties: 500 - 200 = 300.
  expect(await groups()).toEqual([
    ['Metro', 1, 0, 0n],
    ['Retail', 2, 2, 300n],
  ]);
  const stamps = () => db.getAll('SELECT hlc FROM party_groups ORDER BY id');
  const before = await stamps();
  // The groups already have this order, so nothing may be written and their stamps stay the same.
  await parties.reorderGroups([metro, retail]);
  expect(await stamps()).toEqual(before);

  await parties.deleteGroup(retail);
  await parties.renameGroup(metro, ' City ');
  expect(await groups()).toEqual([['City', 1, 0, 0n]]);
  expect(await listed(db, { groupId: '' })).toContain(customer);
  // Gets position 3 although City at 1 is the one group left: the 2 of the deleted group is not
  // given out again.
  expect(await parties.createGroup({ orgId, companyId, name: 'Third' })).toBeTruthy();
  expect(await groups()).toContainEqual(['Third', 3, 0, 0n]);
});

test('a watched list of parties is updated after every journal entry', async () => {
  const { parties, opening } = await openParties();
  const seen = vi.fn();
  const stop = parties.watchTotals(companyId, seen);
  // Waits for the first result before posting, since the zero totals could otherwise be missed.
  await vi.waitFor(() => expect(seen).toHaveBeenCalledWith({ toReceiveMinor: 0n, toPayMinor: 0n }));
  await opening(customer, 'receivable', 500);
  await vi.waitFor(() => expect(seen).toHaveBeenLastCalledWith({ toReceiveMinor: 500n, toPayMinor: 0n }));
  stop();
});
