/*
 * Lists, adds, changes and removes the members of a company. A membership is a row of the synced
 * table company_members that points to a login in the users table, so answers are put together
 * from both. Each route first passes the check for the permission to manage members, and changes
 * run in a transaction together with their entry in the activity log. Two rules hold throughout:
 * the owner's row stays as it is, and managers cannot change or remove themselves. The invitation
 * routes share the lookup, addMember and the answer format.
 */
import { Hono } from 'hono';
import { v7 } from 'uuid';
import * as v from 'valibot';
import { Perm } from '@/domain/company/permissions';
import { Role } from '@/domain/company/roles';
import { recordActivity } from '../activity/activity';
import { createUser, Email, NewPassword, PersonName, userByEmail } from '../auth/users';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { type CompanyRow, readRows, replaceRow, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import { requireMember } from './membership';
import { RoleChoice, roleColumns } from './roles';

/**
 * Takes the entries of RoleChoice instead of nesting it, so the role fields lie beside the email
 * in the body.
 */
const NewMember = v.object({ email: Email, name: PersonName, password: NewPassword, ...RoleChoice.entries });

/**
 * Goes through the company's rows, as the user's id lies inside the data and is not the id of the
 * row. Routes name a member by the user's id, while writes need row.id.
 */
export function memberRow(store: Store, companyId: string, userId: string): CompanyRow | undefined {
  return readRows(store, companyId, 'company_members').find(({ data }) => data.user_id === userId);
}

/**
 * A function and not a constant, so each throw gets an error of its own.
 */
export const alreadyMember = () => new Problem(409, 'ALREADY_MEMBER', 'This person is already in the company.');

/** Adds a user to a company. Throws if the user is a member already. */
export function addMember(store: Store, companyId: string, userId: string, choice: RoleChoice): void {
  // Callers run this inside a transaction, so that no other write comes between this check and the
  // new row.
  if (memberRow(store, companyId, userId)) throw alreadyMember();
  const data = { user_id: userId, ...roleColumns(store, companyId, choice) };
  writeRows(store, companyId, [{ table: 'company_members', id: v7(), data }]);
}

export const wireMember = (store: Store, companyId: string, userId: string) =>
  wireRow(store, companyId, memberOrProblem(store, companyId, userId));

/**
 * If the login is not found, spreading the empty result adds nothing, and the member is returned
 * without email and name.
 */
function wireRow(store: Store, companyId: string, { data }: CompanyRow) {
  const { role, custom_role_id, created_at } = data;
  const userId = `${data.user_id}`;
  const user = store.get<{ email: string; name: string }>('SELECT email, name FROM users WHERE id = ?', userId);
  return { user_id: userId, company_id: companyId, ...user, role, created_at, custom_role_id };
}

/** The member's name for the activity log, which is also read after the member was removed. */
function nameOf(store: Store, companyId: string, row: CompanyRow) {
  const { name, email } = wireRow(store, companyId, row);
  // An empty name also falls back to the email, which is why this is not "??".
  return name || email;
}

function memberOrProblem(store: Store, companyId: string, userId: string): CompanyRow {
  const row = memberRow(store, companyId, userId);
  if (!row) throw new Problem(404, 'NOT_FOUND', 'There is no such member.');
  return row;
}

export function memberRoutes(store: Store) {
  const app = new Hono();
  const manager = requireMember(store, Perm.membersManage);

  app.get('/companies/:company/members', manager, (c) => {
    const { companyId } = c.var.member;
    return c.json(readRows(store, companyId, 'company_members').map((row) => wireRow(store, companyId, row)));
  });

  app.post('/companies/:company/members', manager, async (c) => {
    const { companyId, userId } = c.var.member;
    const { email, name, password, ...choice } = await readBody(c, NewMember);
    // Runs before createUser although addMember checks the role again. Otherwise a wrong role
    // would fail only after the login was created, and leave a login without a membership.
    const role = roleColumns(store, companyId, choice);
    const known = userByEmail(store, email);
    // Without this check, adding a member twice would end in the error about a taken address
    // instead of "already a member".
    if (known && memberRow(store, companyId, known.id)) throw alreadyMember();
    // Throws if the address already has a login, since a stranger may have signed up with this address. The new member
    // must then be invited: only the owner of the address receives the link.
    const id = await createUser(store, { email, name, password, accountType: 'seller', queue: userId });
    // The login is created before this, because createUser must be awaited and the callback of the
    // transaction is synchronous.
    store.transaction(() => {
      addMember(store, companyId, id, choice);
      // Settles an invitation that was still waiting for this address, so it leaves the list and
      // its link no longer opens.
      store.run("UPDATE invitations SET state = 'accepted' WHERE company_id = ? AND email = ?", companyId, email);
      const about = { companyId, userId, table: 'company_members', rowId: id };
      recordActivity(store, { ...about, action: 'member.invite', after: { email, ...role } });
    });
    return c.json({ member: wireMember(store, companyId, id), existing_login: false }, 201);
  });

  app.patch('/companies/:company/members/:user', manager, async (c) => {
    const { companyId, userId } = c.var.member;
    const choice = await readBody(c, RoleChoice);
    const id = c.req.param('user');
    store.transaction(() => {
      const row = memberOrProblem(store, companyId, id);
      // Comes before the check for the own role, so an owner who tries to change their own role is
      // told that the owner is fixed.
      assertNoOwner(row);
      if (id === userId) throw new Problem(409, 'CANNOT_CHANGE_OWN_ROLE', 'Somebody else must change your role.');
      const who = nameOf(store, companyId, row);
      const role = roleColumns(store, companyId, choice);
      // Gives only the two role columns. The other fields, such as user_id, must survive the
      // write, since wireMember finds the row by user_id right afterwards. A system role sets
      // custom_role_id to null and so lets go of the former custom role.
      writeRows(store, companyId, [{ ...row, data: role }]);
      const about = { companyId, userId, table: 'company_members', rowId: id };
      recordActivity(store, { ...about, action: 'member.role_change', after: { ...role, member: who } });
    });
    return c.json(wireMember(store, companyId, id));
  });

  // Removes the membership and leaves the login in the users table, so the person can still sign
  // in and be invited again.
  app.delete('/companies/:company/members/:user', manager, (c) => {
    const { companyId, userId } = c.var.member;
    const id = c.req.param('user');
    if (id === userId) throw new Problem(409, 'CANNOT_REMOVE_SELF', 'Somebody else must remove you.');
    store.transaction(() => {
      const row = memberOrProblem(store, companyId, id);
      assertNoOwner(row);
      const who = nameOf(store, companyId, row);
      // The row is removed and not marked as deleted, because this file counts every row of the table as a member.
      replaceRow(store, companyId, 'company_members', row.id, null);
      const about = { companyId, userId, table: 'company_members', rowId: id };
      recordActivity(store, { ...about, action: 'member.remove', after: { member: who } });
    });
    return c.body(null, 204);
  });

  return app;
}

/**
 * Together with roleColumns, which refuses to give the owner's role, this keeps the routes from
 * adding, demoting or removing an owner.
 */
function assertNoOwner({ data }: CompanyRow): void {
  if (data.role === Role.owner) throw new Problem(409, 'OWNER_IS_FIXED', 'The owner stays.');
}
