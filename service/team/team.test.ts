import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Perm } from '@/domain/company/permissions';
import { openTestCompany } from '../testing/testCompany';

let shop: Awaited<ReturnType<typeof openTestCompany>>;
const log = vi.spyOn(console, 'log');

beforeEach(async () => {
  log.mockReset().mockImplementation(() => undefined);
  shop = await openTestCompany();
});
afterEach(() => {
  vi.useRealTimers();
});

const codeOf = ({ status, body }: { status: number; body: { code?: string } }) => [status, body.code];
const rolesOf = async (token: string) =>
  (await shop.service.call('GET', '/auth/me', { token })).body.memberships.map(({ role }: { role: string }) => role);

test('a member is added with a login, or with the one they have, and leaves again', async () => {
  const { post, patch, remove, get, service } = shop;
  const bina = { email: 'Bina@example.in', name: 'Bina', password: 'a first password', role: 'biller' };
  const added = await post('members', bina);
  expect(added).toMatchObject({
    status: 201,
    body: { existing_login: false, member: { email: 'bina@example.in', name: 'Bina', role: 'biller' } },
  });
  expect(codeOf(await post('members', bina))).toEqual([409, 'ALREADY_MEMBER']);

  const chitra = service.signUp('chitra@example.in');
  expect(await rolesOf(chitra)).toEqual([]);
  const known = await post('members', { ...bina, email: 'chitra@example.in', role: 'accountant' });
  expect(known.body).toMatchObject({ existing_login: true, member: { name: 'chitra@example.in' } });
  expect(await rolesOf(chitra)).toEqual(['accountant']);

  const id = known.body.member.user_id;
  expect(codeOf(await patch(`members/${id}`, { role: 'owner' }))).toEqual([422, 'VALIDATION_FAILED']);
  expect((await patch(`members/${id}`, { role: 'salesman' })).body).toMatchObject({ user_id: id, role: 'salesman' });
  expect((await get('members', chitra)).status).toBe(403);
  expect((await remove(`members/${id}`)).status).toBe(204);
  expect(await rolesOf(chitra)).toEqual([]);
  expect((await get('members')).body.map(({ role }: { role: string }) => role)).toEqual(['owner', 'biller']);
});

test('nobody changes the owner, or themselves', async () => {
  const { get, post, patch, remove, service } = shop;
  const [owner] = (await get('members')).body;
  const admin = service.signUp('admin@example.in');
  const { member } = (
    await post('members', { email: 'admin@example.in', name: 'A', password: '0123456789', role: 'secondary_admin' })
  ).body;
  expect(codeOf(await patch(`members/${owner.user_id}`, { role: 'biller' }, admin))).toEqual([409, 'OWNER_IS_FIXED']);
  expect(codeOf(await remove(`members/${owner.user_id}`, admin))).toEqual([409, 'OWNER_IS_FIXED']);
  expect(codeOf(await patch(`members/${member.user_id}`, { role: 'biller' }, admin))).toEqual([
    409,
    'CANNOT_CHANGE_OWN_ROLE',
  ]);
  expect(codeOf(await remove(`members/${member.user_id}`, admin))).toEqual([409, 'CANNOT_REMOVE_SELF']);
});

test('a role of the company gives what it lists, and stays as long as someone has it', async () => {
  const { get, post, patch, remove, service } = shop;
  const keys = [Perm.membersManage, Perm.companyManage, Perm.salesInvoice, 'no.such.key'];
  const role = await post('roles', { name: ' Counter ', permissions: keys, based_on: 'biller' });
  expect(role).toMatchObject({
    status: 201,
    body: {
      name: 'Counter',
      description: '',
      permissions: [Perm.salesInvoice, Perm.membersManage],
      based_on: 'biller',
    },
  });
  expect(codeOf(await post('roles', { name: 'COUNTER', permissions: [] }))).toEqual([409, 'ROLE_NAME_TAKEN']);
  const { id } = role.body;

  const token = service.signUp('dev@example.in');
  const dev = { email: 'dev@example.in', name: 'Dev', password: '0123456789', role: 'custom', custom_role_id: id };
  const { member } = (await post('members', dev)).body;
  expect((await get('members', token)).status).toBe(200);
  expect((await patch(`roles/${id}`, { name: 'counter', permissions: [], description: 'Bills' })).body).toMatchObject({
    name: 'counter',
    description: 'Bills',
    based_on: 'biller',
  });
  expect((await get('members', token)).status).toBe(403);

  expect(codeOf(await remove(`roles/${id}`))).toEqual([409, 'ROLE_IN_USE']);
  await patch(`members/${member.user_id}`, { role: 'biller' });
  expect((await remove(`roles/${id}`)).status).toBe(204);
  expect(codeOf(await patch(`members/${member.user_id}`, { role: 'custom', custom_role_id: id }))).toEqual([
    422,
    'VALIDATION_FAILED',
  ]);
});

test('nobody edits the role that they hold', async () => {
  const { post, patch, service } = shop;
  const roleOf = async (name: string) => (await post('roles', { name, permissions: [Perm.membersManage] })).body.id;
  const [own, other] = [await roleOf('Staff office'), await roleOf('Deputy')];
  const token = service.signUp('bina@example.in');
  const bina = { email: 'bina@example.in', name: 'Bina', password: '0123456789' };
  await post('members', { ...bina, role: 'custom', custom_role_id: own });
  const more = { name: 'More', permissions: [Perm.membersManage, Perm.salesCancel] };
  expect(codeOf(await patch(`roles/${own}`, more, token))).toEqual([409, 'CANNOT_CHANGE_OWN_ROLE']);
  expect((await patch(`roles/${other}`, more, token)).status).toBe(200);
});

test('an invitation link lets the invited address join, once', async () => {
  const { post, get, companyId, service } = shop;
  const lastLink = () => /\/invite\/(\S+)/.exec(`${log.mock.lastCall}`)?.[1] ?? '';
  const preview = (link: string) => service.call('GET', `/invitations/${link}`);
  const accept = (link: string, token: string) => service.call('POST', `/invitations/${link}/accept`, { token });

  const { id } = (await post('invitations', { email: 'Esha@example.in', role: 'biller' })).body;
  const first = lastLink();
  expect((await post(`invitations/${id}/resend`)).body).toMatchObject({ id, email: 'esha@example.in' });
  const link = lastLink();
  expect(codeOf(await preview(first))).toEqual([404, 'INVITATION_NOT_FOUND']);
  expect((await preview(link)).body).toMatchObject({ company_name: 'Asha Stores', email: 'esha@example.in' });

  const stranger = service.signUp('farid@example.in');
  expect(codeOf(await accept(link, stranger))).toEqual([403, 'INVITATION_EMAIL_MISMATCH']);
  const esha = service.signUp('esha@example.in');
  expect((await accept(link, esha)).body).toMatchObject({ company_id: companyId, role: 'biller' });
  expect(await rolesOf(esha)).toEqual(['biller']);
  expect(codeOf(await accept(link, esha))).toEqual([409, 'ALREADY_MEMBER']);
  expect(codeOf(await preview(link))).toEqual([410, 'INVITATION_EXPIRED']);
  expect((await get('invitations')).body).toEqual([]);
});

test('an invitation ends after a week, or when it is cancelled', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { post, remove, service } = shop;
  const opened = async () => {
    const link = /\/invite\/(\S+)/.exec(`${log.mock.lastCall}`)?.[1];
    return codeOf(await service.call('GET', `/invitations/${link}`));
  };
  const { id } = (await post('invitations', { email: 'esha@example.in', role: 'biller' })).body;
  expect((await remove(`invitations/${id}`)).status).toBe(204);
  expect(await opened()).toEqual([410, 'INVITATION_EXPIRED']);

  await post('invitations', { email: 'esha@example.in', role: 'biller' });
  expect(await opened()).toEqual([200, undefined]);
  vi.setSystemTime(Date.now() + 7 * 24 * 3600_000 + 1);
  expect(await opened()).toEqual([410, 'INVITATION_EXPIRED']);
});
