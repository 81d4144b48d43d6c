/*
 * Tests the team screens and their models against a test shop that plays the server, with a
 * connection that records the calls. `openTeam` fills the shop, copies its rows into the app's
 * local database and signs a user in. Most tests then press and type as a user would, and compare
 * the texts on the screen with the requests sent. Replacing `connection.answer` makes requests
 * fail partway through a test. Tests of a single model use `renderHook` without the screen.
 */
import { act, fireEvent, render, renderHook, screen, waitFor, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { addUserErrors } from '@/core/team/addUser';
import { useRolesScreen } from '@/core/team/useRolesScreen';
import { useUsersScreen } from '@/core/team/useUsersScreen';
import { reply } from '@/core/testing';
import { allPermissions, OWNER_ONLY, permissionGroups } from '@/domain/company/permissions';
import { testConnection } from '@/service/testing/testConnection';
import { openTestShop } from '@/service/testing/testShop';
import { leave } from '@/ui/testing/router';
import { UsersScreen } from './UsersScreen';

/** Prepares the app for the owner, a biller, or Chitra, who has the custom role "Manager". */
async function openTeam(as: 'owner' | 'chitra' | 'biller' = 'owner') {
  const shop = await openTestShop();
  // Both `join` calls run whoever is chosen, so Chitra and the biller are members of the shop in
  // each test that uses this.
  const tokens = { owner: shop.token, chitra: shop.join('chitra'), biller: shop.join('biller') };
  const connection = testConnection(shop, tokens[as]);
  // The role "staff" is an old name, needed by the test that expects it to be shown as "Biller &
  // Salesman".
  shop.join('older', 'staff');
  // Chitra gets the role "manager", whose only permission is to manage members. Nobody has the
  // role "spare", so it can be deleted or given to someone.
  shop.write('company_members', 'chitra', { role: 'custom', custom_role_id: 'manager' });
  shop.write('roles', 'manager', { name: 'Manager', permissions: '["members.manage"]' });
  shop.write('roles', 'spare', { name: 'Spare', permissions: '[]' });
  const { wrapper, core, data } = await openTestScope({
    role: as === 'chitra' ? 'secondary_admin' : as,
    platform: { fetch: connection.fetch },
  });
  // Fills the local database by hand with what the shop holds at this moment. Rows that change in
  // the shop later aren't copied by this loop.
  for (const table of ['roles', 'company_members'] as const) {
    for (const { id, data: row } of shop.rows(table)) {
      await data.db.execute(`INSERT OR REPLACE INTO ps_data__${table} (id, data) VALUES (?, ?)`, [
        id,
        JSON.stringify(row),
      ]);
    }
  }
  const me = core.session.getState().me;
  // Gives the app's user the id used by the connection. Otherwise the app wouldn't know which
  // member and which role are the user's own.
  if (me) core.session.setState({ me: { ...me, user: { ...me.user, id: connection.userId } } });
  // A function rather than a list, so that it covers the calls made up to the moment it is used.
  // An entry has the method and the path, e.g. "POST members".
  const writes = () => connection.calls.filter((call) => !call.startsWith('GET'));
  return { shop, connection, wrapper, writes };
}

/**
 * Takes the last match because a sheet comes after the page that it covers. "Add user", for
 * example, is a button on the page and also in the sheet, and the second press has to hit the one
 * in the sheet.
 */
const last = async (role: string, name: string | RegExp) =>
  (await screen.findAllByRole(role, { name })).at(-1) as HTMLElement;
const press = async (name: string | RegExp, role = 'button') => fireEvent.click(await last(role, name));
/**
 * Replaces the whole value in one event instead of typing letter by letter.
 */
const type = (label: string | RegExp, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const closed = () => waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
/**
 * Imitates a broken connection: `fetch` rejects with a `TypeError` when it gets no answer.
 */
const lost = () => Promise.reject(new TypeError('fetch failed'));

// The first password has ten characters including its spaces and is accepted, while nine and 129
// characters are refused. So spaces count and aren't trimmed, as only eight characters would be
// left. In an email address, spaces around it are accepted, but one inside it isn't.
test.each([
  ['password', '  345678 0', null],
  ['password', '123456789', 'err_weakPassword'],
  ['password', 'x'.repeat(129), 'err_weakPassword'],
  ['email', ' a@b.co.in ', null],
  ['email', 'a@b@c.in', 'err_emailInvalid'],
  ['email', 'a b@c.in', 'err_emailInvalid'],
  ['email', 'a.b@c.', 'err_emailInvalid'],
  ['role', 'owner', 'err_checkFields'],
  ['role', 'custom:', 'err_checkFields'],
] as const)('a new user with the %s "%s"', (field, value, error) => {
  // The other fields stay empty and may have errors of their own, so only the error of the tested
  // field is compared.
  expect(addUserErrors({ name: '', email: '', password: '', role: '', [field]: value })[field]).toBe(error);
});

test('a form with three errors shows them all, returns the first and sends nothing; a valid form is sent once', async () => {
  const { wrapper, writes } = await openTeam();
  const { result } = renderHook(useUsersScreen, { wrapper });
  // Reads `result.current` anew for each call, as a render replaces it. A stored `invite` would go
  // on working with old values.
  const invite = () => result.current.invite;
  expect(await act(() => invite().send())).toMatchObject({ error: { message: 'err_nameRequired' } });
  expect(invite()).toMatchObject({
    nameError: 'err_nameRequired',
    emailError: 'err_emailInvalid',
    passwordError: 'err_weakPassword',
  });
  expect(writes()).toEqual([]);
  act(() => {
    invite().setName(' Dev ');
    invite().setEmail(' dev@example.in');
    invite().setPassword('0123456789');
    invite().setRole('custom:spare');
  });
  // The second call starts before the first has its answer. The single "POST members" shows that
  // it sends nothing of its own, and the result shows that the spaces around the name and the
  // address were removed.
  const [added] = await act(() => Promise.all([invite().send(), invite().send()]));
  expect([added, writes()]).toEqual([
    { ok: true, name: 'Dev', email: 'dev@example.in', existingLogin: false },
    ['POST members'],
  ]);
  // A success empties the text fields but keeps the chosen role for the next user.
  expect(invite()).toMatchObject({ name: '', email: '', password: '', role: 'custom:spare', nameError: null });
});

test('if the answer to "Add user" was lost, the next try says that the user is a member, and the list shows them', async () => {
  const { wrapper, connection } = await openTeam();
  render(<UsersScreen />, { wrapper });
  expect(screen.queryByText(english.users_emptyTitle)).toBeNull();
  await press('Add user');
  type('Name', 'Dev');
  type('Email', 'dev@example.in');
  type('Password', '0123456789');
  expect(screen.getByLabelText('Password').getAttribute('autocomplete')).toBe('new-password');
  // The service handles the request first and only then is its answer dropped. Dev is therefore a
  // member already, although the app reports a network error.
  connection.answer = (_, served) => served().then(lost);
  await press('Add user');
  await screen.findByText(english.err_network, {}, { timeout: 10_000 });
  connection.answer = (_, served) => served();
  await press('Add user');
  await screen.findByText(english.err_alreadyMember);
  // No role was picked in the form, so Dev appears with the role that it starts with.
  await screen.findByLabelText('Dev, Biller');
}, 30_000);

test('if the email address has a login, an invitation is offered until another address is typed', async () => {
  const { wrapper, shop, writes } = await openTeam();
  // Creates a login for the address without making it a member of the company.
  shop.service.signUp('dev@example.in');
  render(<UsersScreen />, { wrapper });
  await press('Add user');
  type('Name', 'Dev');
  type('Email', 'dev@example.in');
  type('Password', '0123456789');
  await press('Add user');
  await screen.findByText(english.users_hasLogin);
  type('Email', 'deva@example.in');
  await waitFor(() => expect(screen.queryByText(english.users_hasLogin)).toBeNull());
  // Going back to the first address brings the offer back without asking the service again. The
  // final check proves it, as it lists one "POST members" only.
  type('Email', 'dev@example.in');
  await press('Send invitation');
  await closed();
  await screen.findByText('Invitation sent to dev@example.in');
  // The text before was the message. This one matches the address alone, so it must be the entry
  // in the list of invitations.
  await screen.findByText('dev@example.in');
  expect(writes()).toEqual(['POST members', 'POST invitations']);
}, 30_000);

test('an old role name is shown as the current role, and a changed role is kept even if the list cannot be reloaded', async () => {
  const { wrapper, connection, shop } = await openTeam();
  render(<UsersScreen />, { wrapper });
  await press('Roles', 'radio');
  await last('button', /^Biller & Salesman.*1 person$/);
  await press('People', 'radio');
  await press('older@example.in, Biller & Salesman');
  const roles = within(screen.getByRole('dialog'));
  expect(roles.getByRole('radio', { checked: true }).textContent).toMatch(/^Biller & Salesman/);
  // From here on reads fail and writes succeed, so the role changes on the server but the list
  // can't be loaded again.
  connection.answer = (call, served) => (call.startsWith('GET') ? lost() : served());
  await press('Spare', 'radio');
  await screen.findByText('older@example.in is now Spare');
  await screen.findByText(english.users_online);
  // Checks the shop as well, since the message alone wouldn't prove that the new role was stored.
  expect(shop.row('company_members', 'older')).toMatchObject({ role: 'custom', custom_role_id: 'spare' });
}, 30_000);

test('invitations that cannot be loaded show an error, and a listed one can be sent again and cancelled', async () => {
  const { wrapper, connection, shop } = await openTeam();
  const body = { email: 'esha@example.in', role: 'salesman' };
  // Sent straight to the service, so the app learns of the invitation only by loading the list.
  await shop.service.call('POST', `/companies/${shop.companyId}/invitations`, { token: shop.token, body });
  // Only the list of invitations fails. Other requests are answered as usual.
  connection.answer = async (call, served) => (call === 'GET invitations' ? (reply(500) as Response) : served());
  render(<UsersScreen />, { wrapper });
  await screen.findByText(english.err_server, {}, { timeout: 10_000 });
  connection.answer = (_, served) => served();
  await press('Try again');
  await press('Send again');
  await screen.findByText('Sent again');
  await press('Cancel invitation');
  await screen.findByText('Invitation cancelled');
  await waitFor(() => expect(screen.queryByText(body.email)).toBeNull());
}, 30_000);

test('a default role can be copied and saved, and the name of the copy is taken even before the next sync', async () => {
  const { wrapper, shop, writes } = await openTeam();
  render(<UsersScreen />, { wrapper });
  await press('Roles', 'radio');
  // The description must follow the name directly, which rules out "Biller & Salesman".
  await press(/^Biller\s*Counter/);
  // The checkbox of a default role is disabled, so this press must change nothing. The copy made
  // below still starts with 6 permissions.
  await press('Cancel or correct sales', 'checkbox');
  await screen.findByText('Works only together with “See purchase price and profit”.');
  await screen.findByText(/^Without “See purchase price and profit”, returns can only be typed in by hand/);
  // Permissions reserved for the owner aren't offered, so they are left out of the total. The
  // number of checkboxes is this total plus one for each group.
  const rights = allPermissions.length - OWNER_ONLY.length;
  expect(screen.getAllByRole('checkbox')).toHaveLength(permissionGroups.length + rights);
  await press('Copy and edit');
  await screen.findByText(`6 of ${rights} selected`);
  expect((await last('checkbox', 'Sales')).getAttribute('aria-checked')).toBe('mixed');
  // The copy has 6 permissions, 3 of them in the group "Sales". The first press completes the
  // group, which makes 9. The second clears its 6, so the 3 that are saved below remain.
  await press('Sales', 'checkbox');
  await screen.findByText(`9 of ${rights} selected`);
  await press('Sales', 'checkbox');
  // Pressing "Save" twice in a row must create one role, not two.
  await Promise.all([press('Save'), press('Save')]);
  await closed();
  expect(writes()).toEqual(['POST roles']);
  expect(shop.rows('roles').at(-1)?.data).toMatchObject({
    name: 'Biller (copy)',
    based_on: 'biller',
    permissions: '["parties.write","reports.own_sales","print"]',
  });

  await press('New role');
  // Both names are in use, but written with other capitals, and one also with spaces around it.
  // Neither difference makes a name new.
  for (const name of [' SPARE ', 'biller (copy)']) {
    type(/^Role name/, name);
    // Typing has to clear the error first. Otherwise the search after "Save" could find the error
    // of the previous name.
    await waitFor(() => expect(screen.queryByText(english.roles_nameTaken)).toBeNull());
    await press('Save');
    await screen.findByText(english.roles_nameTaken);
  }
  // Two names were refused, but only one more request was sent. "Spare" is in the local list, so
  // the app refuses it by itself, while the copy hasn't been synced yet and is refused by the
  // service.
  expect(writes()).toEqual(['POST roles', 'POST roles']);
}, 30_000);

test("the browser's Back closes a form, not the page, and typed text is kept or asked about", async () => {
  const { wrapper } = await openTeam();
  render(<UsersScreen />, { wrapper });
  await press('Add user');
  type('Name', 'Dev');
  // The form for a new user closes without a question, because its text is kept and is there again
  // when it is reopened. The form for a role asks instead, as the steps below show.
  act(() => void leave());
  await closed();
  await press('Add user');
  expect(screen.getByLabelText<HTMLInputElement>('Name').value).toBe('Dev');
  await press('Cancel');
  await press('Roles', 'radio');
  await press('New role');
  type(/^Role name/, 'Night shift');
  act(() => void leave());
  await press('Keep editing');
  expect(screen.getByLabelText<HTMLInputElement>(/^Role name/).value).toBe('Night shift');
  await press('Cancel');
  await press('Discard');
  await closed();
}, 30_000);

test('a manager cannot change or delete their own role, but can change and delete others', async () => {
  const { wrapper, writes } = await openTeam('chitra');
  const { result } = renderHook(useRolesScreen, { wrapper });
  // Waits for the roles "Manager" and "Spare" to be read from the local database, since the loop
  // below needs both.
  await waitFor(() => expect(result.current.customRoles).toHaveLength(2));
  const endings = [];
  for (const role of result.current.customRoles) {
    act(() => result.current.openEdit(role));
    // The elements of the list are evaluated in order, so saving has ended before the removal
    // starts.
    endings.push(await act(() => result.current.editor.save()), await act(() => result.current.remove(role)));
  }
  // The first two results belong to Chitra's own role and the last two to "Spare". Comparing them
  // with the requests shows where a refusal came from: changing the own role was sent and refused,
  // while deleting a role in use was stopped before any request.
  expect(endings.map((ending) => ending.ok || ending.error.message)).toEqual([
    'err_ownRole',
    'err_roleInUse',
    true,
    true,
  ]);
  expect(writes()).toEqual(['PATCH roles/manager', 'PATCH roles/spare', 'DELETE roles/spare']);
});

test('without the permission, the page shows nothing, and no action sends a request', async () => {
  const { wrapper, connection } = await openTeam('biller');
  render(<UsersScreen />, { wrapper });
  screen.getByText(english.users_noAccessTitle);
  const { users, roles } = renderHook(() => ({ users: useUsersScreen(), roles: useRolesScreen() }), { wrapper }).result
    .current;
  // A function, so that the five calls start inside `act`, which then waits for their state
  // changes.
  const tries = () => [
    users.changeRole('x', 'biller'),
    users.remove('x'),
    users.resend({ id: 'x' }),
    users.revoke({ id: 'x' }),
    roles.remove({ id: 'spare', memberCount: 0 }),
  ];
  for (const ending of await act(() => Promise.all(tries())))
    expect(ending).toMatchObject({ error: { message: 'err_noPermission' } });
  // Compares all calls, not only the writes, so the hooks mustn't even have tried to read the
  // invitations.
  expect(connection.calls).toEqual([]);
});
