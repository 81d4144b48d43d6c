/*
 * Tests the routes for members, roles and invitations through requests to a service with a fresh
 * test company. Calls without a token have the rights of a manager, and a token as the last
 * argument makes the call as somebody else. Links and reset codes are read from the spied
 * console.log, where the service prints them, so a test must take a link before anything else is
 * printed. What a user has joined is read from /auth/me and not from the database.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Perm } from '@/domain/company/permissions';
import { noteSharedAddress } from '../http/sharedAddress';
import { openTestCompany } from '../testing/testCompany';

let shop: Awaited<ReturnType<typeof openTestCompany>>;
/**
 * Replaced for the whole run, since the log is the only place where a test can get the token of an
 * invitation.
 */
const log = vi.spyOn(console, 'log');

beforeEach(async () => {
  // The reset drops the calls of the previous test and its implementation as well, so the silent
  // one has to be set again.
  log.mockReset().mockImplementation(() => undefined);
  shop = await openTestCompany();
});
// Stands here and not at the end of the test with the false clock, so the real clock returns even
// if that test fails.
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Status and error code in one value, so a failed comparison shows both. A successful answer has
 * no code, which gives [200, undefined].
 */
const codeOf = ({ status, body }: { status: number; body: { code?: string } }) => [status, body.code];
/**
 * The roles of the user behind the token, one for each company. An empty list means a valid login
 * without a membership.
 */
const rolesOf = async (token: string) =>
  (await shop.service.call('GET', '/auth/me', { token })).body.memberships.map(({ role }: { role: string }) => role);

/** Adds a member and signs them in. */
async function join(email: string, choice: object) {
  // The fixed password only has to satisfy the rules for a new one, as signIn needs nothing but
  // the email.
  const { member } = (await shop.post('members', { email, name: email, password: '0123456789', ...choice })).body;
  return { member, token: shop.service.signIn(email) };
}

test('a member is added with a login, gets another role, and leaves again', async () => {
  const { post, patch, remove, get } = shop;
  // The capital letter is deliberate: the answer below must show the address in lower case.
  const bina = { email: 'Bina@example.in', name: 'Bina', password: 'a first password', role: 'biller' };
  const added = await post('members', bina);
  expect(added).toMatchObject({
    status: 201,
    body: { existing_login: false, member: { email: 'bina@example.in', name: 'Bina', role: 'biller' } },
  });
  // The address has a login by now, but the membership is checked first, so the code is not
  // EMAIL_TAKEN.
  expect(codeOf(await post('members', bina))).toEqual([409, 'ALREADY_MEMBER']);

  const { member, token: chitra } = await join('chitra@example.in', { role: 'accountant' });
  expect(await rolesOf(chitra)).toEqual(['accountant']);

  const id = member.user_id;
  // The owner's role exists but cannot be given, so it gets the same error as an unknown role.
  expect(codeOf(await patch(`members/${id}`, { role: 'owner' }))).toEqual([422, 'VALIDATION_FAILED']);
  // The user_id in the answer also shows that changing the role kept the rest of the member's row.
  expect((await patch(`members/${id}`, { role: 'salesman' })).body).toMatchObject({ user_id: id, role: 'salesman' });
  // The same token now belongs to a salesman, who may not manage members and is refused even the
  // list.
  expect((await get('members', chitra)).status).toBe(403);
  expect((await remove(`members/${id}`)).status).toBe(204);
  // The token still works after the removal, since only the membership is gone and not the login.
  expect(await rolesOf(chitra)).toEqual([]);
  expect((await get('members')).body.map(({ role }: { role: string }) => role)).toEqual(['owner', 'biller']);
});

test('an address with a login can only be invited, since a stranger may have signed up with it', async () => {
  const { post, service } = shop;
  // Takes the address before its owner does, without any proof that it belongs to them.
  const stranger = service.signUp('chitra@example.in');
  const chitra = { email: 'chitra@example.in', name: 'Chitra', password: 'a first password', role: 'accountant' };
  expect(codeOf(await post('members', chitra))).toEqual([409, 'EMAIL_TAKEN']);
  expect((await post('invitations', { email: chitra.email, role: 'accountant' })).status).toBe(201);
  // Being invited changes nothing for the stranger's session, because only accepting makes a
  // member.
  expect(await rolesOf(stranger)).toEqual([]);

  // Only the owner of the address gets the link, and the code with which she sets a new password.
  const [, link] = /\/invite\/(\S+)/.exec(`${log.mock.lastCall}`) ?? [];
  await service.call('POST', '/auth/password/forgot', { body: { email: chitra.email } });
  const code = /\b\d{6}\b/.exec(`${log.mock.lastCall}`)?.[0];
  await service.call('POST', '/auth/password/reset', {
    body: { email: chitra.email, code, password: 'her own words' },
  });
  // The new password has ended the stranger's session, so that login can no longer accept the
  // link.
  expect((await service.call('GET', '/auth/me', { token: stranger })).status).toBe(401);
  const token = service.signIn(chitra.email);
  await service.call('POST', `/invitations/${link}/accept`, { token });
  expect(await rolesOf(token)).toEqual(['accountant']);
});

test('nobody changes the owner, or themselves', async () => {
  const { get, patch, remove } = shop;
  const [owner] = (await get('members')).body;
  // This role may manage members, so the errors below come from the rules about owners and oneself
  // and not from a missing permission.
  const { member, token: admin } = await join('admin@example.in', { role: 'secondary_admin' });
  expect(codeOf(await patch(`members/${owner.user_id}`, { role: 'biller' }, admin))).toEqual([409, 'OWNER_IS_FIXED']);
  expect(codeOf(await remove(`members/${owner.user_id}`, admin))).toEqual([409, 'OWNER_IS_FIXED']);
  expect(codeOf(await patch(`members/${member.user_id}`, { role: 'biller' }, admin))).toEqual([
    409,
    'CANNOT_CHANGE_OWN_ROLE',
  ]);
  // Removing oneself has a code of its own, different from that for changing one's own role.
  expect(codeOf(await remove(`members/${member.user_id}`, admin))).toEqual([409, 'CANNOT_REMOVE_SELF']);
});

test("a company's own role grants the listed permissions, and cannot be deleted while somebody has it", async () => {
  const { get, post, patch, remove } = shop;
  // Of these four keys two survive, in another order: the unknown key is dropped, and so is
  // companyManage, which a custom role cannot have.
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
  // Differs from "Counter" only in case, which is not enough for a second role.
  expect(codeOf(await post('roles', { name: 'COUNTER', permissions: [] }))).toEqual([409, 'ROLE_NAME_TAKEN']);
  const { id } = role.body;

  const { member, token } = await join('dev@example.in', { role: 'custom', custom_role_id: id });
  // Listing members needs membersManage, so the 200 proves that the permission comes from the
  // custom role.
  expect((await get('members', token)).status).toBe(200);
  // Changes only the case of the role's own name, which is no collision. based_on is not sent and
  // must stay "biller".
  expect((await patch(`roles/${id}`, { name: 'counter', permissions: [], description: 'Bills' })).body).toMatchObject({
    name: 'counter',
    description: 'Bills',
    based_on: 'biller',
  });
  // The same token is refused at once, as the permissions are read anew for each request and not
  // fixed at sign-in.
  expect((await get('members', token)).status).toBe(403);

  expect(codeOf(await remove(`roles/${id}`))).toEqual([409, 'ROLE_IN_USE']);
  // Moving the member to a system role clears the reference to the custom role, which makes the
  // deletion below possible.
  await patch(`members/${member.user_id}`, { role: 'biller' });
  expect((await remove(`roles/${id}`)).status).toBe(204);
  // A deleted role can no longer be given, even to the member who had it before.
  expect(codeOf(await patch(`members/${member.user_id}`, { role: 'custom', custom_role_id: id }))).toEqual([
    422,
    'VALIDATION_FAILED',
  ]);
});

test('nobody can edit their own role', async () => {
  const { post, patch } = shop;
  const roleOf = async (name: string) => (await post('roles', { name, permissions: [Perm.membersManage] })).body.id;
  // Two roles with equal permissions, so the different results below depend only on which one the
  // member holds.
  const [own, other] = [await roleOf('Staff office'), await roleOf('Deputy')];
  const { token } = await join('bina@example.in', { role: 'custom', custom_role_id: own });
  const more = { name: 'More', permissions: [Perm.membersManage, Perm.salesCancel] };
  expect(codeOf(await patch(`roles/${own}`, more, token))).toEqual([409, 'CANNOT_CHANGE_OWN_ROLE']);
  // The same body and token succeed here, so it was holding the role that stopped the first
  // attempt.
  expect((await patch(`roles/${other}`, more, token)).status).toBe(200);
});

test('an invitation link lets the invited address join, once', async () => {
  const { post, get, companyId, service } = shop;
  // Falls back to an empty string, so a missing link shows up as a failed request and not as a
  // type error.
  const lastLink = () => /\/invite\/(\S+)/.exec(`${log.mock.lastCall}`)?.[1] ?? '';
  const preview = (link: string) => service.call('GET', `/invitations/${link}`);
  const accept = (link: string, token: string) => service.call('POST', `/invitations/${link}/accept`, { token });

  const { id } = (await post('invitations', { email: 'Esha@example.in', role: 'biller' })).body;
  const first = lastLink();
  expect((await post(`invitations/${id}/resend`)).body).toMatchObject({ id, email: 'esha@example.in' });
  const link = lastLink();
  // Resending replaced the hash, so the first link is unknown (404) and not merely ended (410).
  expect(codeOf(await preview(first))).toEqual([404, 'INVITATION_NOT_FOUND']);
  expect((await preview(link)).body).toMatchObject({ company_name: 'Asha Stores', email: 'esha@example.in' });

  const stranger = service.signUp('farid@example.in');
  // The link is valid and the stranger is signed in, but with another address. The failed attempt
  // must leave the invitation open for the right person.
  expect(codeOf(await accept(link, stranger))).toEqual([403, 'INVITATION_EMAIL_MISMATCH']);
  const esha = service.signUp('esha@example.in');
  expect((await accept(link, esha)).body).toMatchObject({ company_id: companyId, role: 'biller' });
  expect(await rolesOf(esha)).toEqual(['biller']);
  // The invitation is already accepted, yet a member is told about the membership and not about an
  // expired link.
  expect(codeOf(await accept(link, esha))).toEqual([409, 'ALREADY_MEMBER']);
  // The preview knows no user, so here the used link does count as ended.
  expect(codeOf(await preview(link))).toEqual([410, 'INVITATION_EXPIRED']);
  expect((await get('invitations')).body).toEqual([]);
});

test("an invitation created on the service's own PC has a link that works on other devices", async () => {
  const invited = async () => {
    await shop.post('invitations', { email: 'esha@example.in', role: 'biller' });
    return /http\S+(?=\/invite)/.exec(`${log.mock.lastCall}`)?.[0];
  };
  expect(await invited()).toBe('http://localhost');
  // With a shared address on record, a link made on localhost must carry that address instead.
  noteSharedAddress(shop.store, 'https://192.168.1.20:8443');
  expect(await invited()).toBe('https://192.168.1.20:8443');
  // Taking the address back restores the origin of the request, so nothing of it was kept with the
  // earlier invitations.
  noteSharedAddress(shop.store, null);
  expect(await invited()).toBe('http://localhost');
});

test('an invitation ends after a week, or when it is cancelled', async () => {
  // Only Date is replaced. Timers stay real, so the awaited requests still finish while the clock
  // stands still.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { post, remove, service } = shop;
  const opened = async () => {
    // Cancelling prints nothing, so the last call still holds the link of the cancelled
    // invitation.
    const link = /\/invite\/(\S+)/.exec(`${log.mock.lastCall}`)?.[1];
    return codeOf(await service.call('GET', `/invitations/${link}`));
  };
  const { id } = (await post('invitations', { email: 'esha@example.in', role: 'biller' })).body;
  expect((await remove(`invitations/${id}`)).status).toBe(204);
  expect(await opened()).toEqual([410, 'INVITATION_EXPIRED']);

  // A cancelled invitation does not block a new one to the same address, which gets a link of its
  // own.
  await post('invitations', { email: 'esha@example.in', role: 'biller' });
  expect(await opened()).toEqual([200, undefined]);
  // One millisecond more than the lifetime, because an invitation is still open at the exact
  // moment of its end.
  vi.setSystemTime(Date.now() + 7 * 24 * 3600_000 + 1);
  expect(await opened()).toEqual([410, 'INVITATION_EXPIRED']);
});
