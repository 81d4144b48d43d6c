/*
 * Connects the app's API client directly to the service, without a network, and calls it through
 * the life of a new company: sign-up, company, roles, members, invitations and devices. The
 * expected values are mostly the ones that were sent, so a field that either side names or
 * converts differently makes the test fail. Each step builds on the state that the earlier ones
 * left in the store.
 */
import { expect, test, vi } from 'vitest';
import { GarvelApi } from '@/core/api/garvelApi';
import { MemoryTokenStore } from '@/core/session/tokenStore';
import { createApp } from '@/service/app';
import { Store } from '@/service/store/store';

test("the app's client can read the service's answers about a company", async () => {
  // The service logs the links of invitations, since it sends no mail.
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
  const app = createApp({ store: new Store(':memory:') });
  // Hands each request to the app in memory. No port is opened; the base address below just
  // completes the URLs.
  const fetch = async (url: string, init?: RequestInit) => app.request(url, init);
  const api = new GarvelApi({ baseUrl: 'http://localhost', fetch, tokens: new MemoryTokenStore() });
  const device = { deviceId: 'counter', platform: 'web', name: 'Counter' };
  await api.signup({ email: 'asha@example.in', password: '0123456789', name: 'Asha', accountType: 'seller', device });
  const org = await api.createOrg('Asha');
  const fields = { name: 'Asha Stores', stateCode: '27', gstRegistration: 'unregistered' } as const;
  const { id } = await api.createCompany(org.id, fields);
  const { user, memberships } = await api.me();

  // `toEqual` compares whole objects, so a field that the client adds or loses is noticed as well.
  const company = { id, orgId: org.id, baseCurrency: 'INR', ...fields };
  expect(memberships).toEqual([{ orgId: org.id, companyId: id, companyName: 'Asha Stores', role: 'owner' }]);
  expect(await api.listOrgs()).toEqual([org]);
  expect(await api.listCompanies(org.id)).toEqual([company]);
  // Sends the name alone; the other fields must stay. This has to follow the checks above, which
  // expect the old name.
  expect(await api.updateCompany(id, { name: 'Asha' })).toEqual({ ...company, name: 'Asha' });
  // Nobody created this godown: it comes with the company. The list must have exactly this one
  // entry.
  expect(await api.listBranches(id)).toMatchObject([
    { companyId: id, name: 'Main Godown', isDefault: true, code: 'MAIN' },
  ]);

  const role = await api.createRole(id, { name: 'Counter', permissions: ['print'] });
  expect(role).toMatchObject({ name: 'Counter', permissions: ['print'], description: '', basedOn: '' });
  const counter = { role: 'custom', customRoleId: role.id };
  const bina = { email: 'bina@example.in', name: 'Bina', password: '0123456789' };
  // `existingLogin` is false because nobody has signed up with this address before.
  const { member, existingLogin } = await api.addMember(id, { ...bina, ...counter });
  expect([member, existingLogin]).toMatchObject([{ email: bina.email, companyId: id, ...counter }, false]);
  expect(await api.listMembers(id)).toMatchObject([{ userId: user.id, role: 'owner' }, counter]);
  expect(await api.updateMemberRole(id, member.userId, { role: 'biller' })).toMatchObject({ role: 'biller' });
  const invitation = await api.inviteMember(id, { email: 'esha@example.in', role: 'biller' });
  expect(await api.listInvitations(id)).toEqual([invitation]);
  // Also proves that the client turns the time into a `Date`, since text has no `getTime`.
  expect(invitation.expiresAt.getTime()).toBeGreaterThan(Date.now());

  expect(await api.issueSyncToken(id, 'counter', 0)).toMatchObject({ token: expect.stringMatching(/./) });
  expect(await api.listNumberingDevices(id)).toMatchObject([{ deviceId: 'counter', letter: 'A', sole: true }]);
  // The newest team entry comes first, so a limit of one gives the invitation and not the earlier
  // changes to members.
  const { items } = await api.listActivity(id, { kind: 'team', limit: 1 });
  expect(items).toMatchObject([{ userName: 'Asha', action: 'member.invite', after: { email: 'esha@example.in' } }]);
  expect(await api.searchHsnCodes('bathing soap')).toMatchObject({ total: 1, items: [{ kind: 'hsn', code: '3401' }] });
  expect(await api.imageUsage(id)).toMatchObject({ usedBytes: 0, images: 0 });
  // No item with this id exists. The check is about the form of the address alone.
  expect((await api.itemImageUrl(id, 'soap')).url).toMatch(/^http:\/\/localhost\/v1\/companies\//);
  expect(await api.siteName('shop.example.in')).toBeNull();
  expect(await api.reachable()).toBe(true);
});
