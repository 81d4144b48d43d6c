import { beforeEach, expect, test } from 'vitest';
import { uqcCodes } from '@/domain/gst/uqc';
import { Accounts } from '@/domain/ledger/accounts';
import { sectionOf } from '@/domain/ledger/chart';
import { AdjustmentAccounts } from '@/domain/ledger/transfer';
import { type RowData, readRows, writeRows } from '../store/companyRows';
import { openTestService } from '../testing/testService';

let service: ReturnType<typeof openTestService>;
let token: string;
beforeEach(() => {
  service = openTestService();
  token = service.signUp('asha@example.in');
});

const shop = {
  name: ' Asha Stores ',
  state_code: '27',
  gst_registration: 'regular',
  gstin: '27abcde1234f1z0',
  base_currency: 'INR',
};

async function createShop(more: Partial<typeof shop> = {}) {
  const org = (await service.call('POST', '/orgs', { token, body: { name: 'Asha' } })).body.id;
  return service.call('POST', `/orgs/${org}/companies`, { token, body: { ...shop, ...more } });
}
const rowsOf = (companyId: string, table: Parameters<typeof readRows>[2]) =>
  readRows(service.store, companyId, table).map(({ id, data }): RowData => ({ id, ...data }));

test('a new company has the rows that no device creates, and its owner is a member', async () => {
  const { status, body: company } = await createShop();
  expect({ status, ...company }).toEqual({
    status: 201,
    id: company.id,
    org_id: company.org_id,
    name: 'Asha Stores',
    state_code: '27',
    base_currency: 'INR',
    gst_registration: 'regular',
    gstin: '27ABCDE1234F1Z0',
  });
  const { user, memberships } = (await service.call('GET', '/auth/me', { token })).body;
  expect(memberships).toEqual([
    { org_id: company.org_id, company_id: company.id, company_name: 'Asha Stores', role: 'owner' },
  ]);

  expect(rowsOf(company.id, 'company_members')).toMatchObject([{ user_id: user.id, role: 'owner' }]);
  expect(rowsOf(company.id, 'firms')).toMatchObject([{ name: 'Asha Stores', state_code: '27', is_default: 1 }]);
  expect(rowsOf(company.id, 'branches')).toMatchObject([{ name: 'Main Godown', is_default: 1, godown_type: 'main' }]);
  expect(rowsOf(company.id, 'currencies')).toMatchObject([{ code: 'INR', minor_units: 2 }]);
  expect(rowsOf(company.id, 'item_code_series')).toMatchObject([{ prefix: 'ITM', next_number: 1 }]);
  expect(rowsOf(company.id, 'units').map(({ uqc }) => uqc)).toEqual(uqcCodes);
  expect((await service.call('GET', `/companies/${company.id}/branches`, { token })).body).toMatchObject([
    { name: 'Main Godown', is_default: true, code: 'MAIN' },
  ]);
});

test('every account that the app posts to exists, in a group of the same section', async () => {
  const accounts = rowsOf((await createShop()).body.id, 'accounts');
  const groups = new Map(accounts.filter(({ kind }) => kind === 'group').map((group) => [group.code, group]));
  const ledgers = accounts.filter(({ kind }) => kind === 'ledger');
  expect(new Set(ledgers.map(({ code }) => code))).toEqual(
    new Set([...Object.values(Accounts), ...Object.values(AdjustmentAccounts)]),
  );
  const misplaced = accounts.filter(({ group_code, type }) => {
    const group = groups.get(group_code);
    return group_code !== '' && sectionOf(`${group?.type}`) !== sectionOf(`${type}`);
  });
  expect(misplaced).toEqual([]);
});

test('each GST rate exists as IGST and as two halves, and no name occurs twice', async () => {
  const companyId = (await createShop()).body.id;
  const rates = rowsOf(companyId, 'tax_rates');
  const groups = rowsOf(companyId, 'tax_groups');
  const members = rowsOf(companyId, 'tax_group_members');
  const partsOf = (name: string) => {
    const group = groups.find((one) => one.name === name);
    const ids = members.filter(({ group_id }) => group_id === group?.id).map(({ rate_id }) => rate_id);
    return rates.filter(({ id }) => ids.includes(id)).map(({ component, percent }) => `${component} ${percent}`);
  };
  expect(partsOf('GST@5%')).toEqual(['sgst 2.5', 'cgst 2.5']);
  expect(partsOf('GST@28% + Cess@12%')).toEqual(['sgst 14', 'cgst 14', 'cess 12']);
  expect(groups.filter(({ exempt }) => exempt === 1)).toHaveLength(1);
  const names = [...rates, ...groups].map(({ name }) => name);
  expect(new Set(names).size).toBe(names.length);
});

test("errors name the wrong field, and nobody can create companies in another user's organisation", async () => {
  for (const [more, field] of [
    [{ gstin: '27ABCDE1234F1Z1' }, 'gstin'],
    [{ state_code: '29' }, 'gstin'],
    [{ state_code: '99' }, 'state_code'],
    [{ name: '  ' }, 'name'],
  ] as const) {
    const { status, body } = await createShop(more);
    expect([status, body.code, body.errors[0].field]).toEqual([422, 'VALIDATION_FAILED', field]);
  }
  const other = service.signUp('bina@example.in');
  const [org] = (await service.call('GET', '/orgs', { token })).body;
  expect((await service.call('GET', '/orgs', { token: other })).body).toEqual([]);
  expect((await service.call('POST', `/orgs/${org.id}/companies`, { token: other, body: shop })).status).toBe(403);
  expect((await service.call('GET', `/orgs/${org.id}/companies`, { token: other })).status).toBe(403);
  expect((await service.call('GET', `/orgs/${org.id}/companies`, { token })).body).toEqual([]);
});

test('the composition scheme applies to all firms of a business, also to those that get their GSTIN later', async () => {
  const { id } = (await createShop()).body;
  const firm = { company_id: id, is_default: 0, created_at: '2026-01-02' };
  writeRows(service.store, id, [
    { table: 'firms', id: 'south', data: { ...firm, name: 'South', gst_registration: 'regular' } },
    { table: 'firms', id: 'stall', data: { ...firm, name: 'Stall', gst_registration: 'unregistered' } },
  ]);
  const schemes = async (gst_registration: string) => {
    await service.call('PATCH', `/companies/${id}`, { token, body: { gst_registration } });
    return Object.fromEntries(rowsOf(id, 'firms').map((row) => [row.name, row.gst_registration]));
  };
  const all = (scheme: string) => ({ 'Asha Stores': scheme, South: scheme, Stall: scheme });
  expect(await schemes('composition')).toEqual(all('composition'));
  expect(await schemes('regular')).toEqual(all('regular'));
});

test("a company's new name and GST registration are saved, the registration in its default firm", async () => {
  const { id } = (await createShop()).body;
  const change = (body: object, as = token) => service.call('PATCH', `/companies/${id}`, { token: as, body });

  expect((await change({ gst_registration: 'composition' })).body).toMatchObject({ gst_registration: 'composition' });
  expect((await change({ name: 'Asha & Co' })).body).toMatchObject({
    name: 'Asha & Co',
    gstin: shop.gstin.toUpperCase(),
  });
  expect((await change({ gst_registration: 'unregistered' })).body).toMatchObject({ gstin: null });
  expect(rowsOf(id, 'firms')).toMatchObject([{ name: 'Asha Stores', gst_registration: 'unregistered', gstin: '' }]);
  expect((await change({ name: 'Mine' }, service.signUp('bina@example.in'))).status).toBe(403);
});
