/*
 * Manages the roles that a company defines itself, and decides which role a member or an
 * invitation may get. The routes for members and invitations send each choice through roleColumns,
 * which turns it into the two columns they store. Creating and changing a role share one save
 * function, which must run inside the caller's transaction, as it checks the name before it
 * writes. A role cannot be changed by somebody who holds it, nor deleted while a member or an open
 * invitation refers to it.
 */
import { Hono } from 'hono';
import { v7 } from 'uuid';
import * as v from 'valibot';
import { Perm } from '@/domain/company/permissions';
import { isSystemRole, normalizeCustomPermissions, Role } from '@/domain/company/roles';
import { recordActivity } from '../activity/activity';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { readRow, readRows, replaceRow, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import { type Membership, requireMember } from './membership';

/** A system role, or "custom" with the id of one of the company's own roles. */
export const RoleChoice = v.object({ role: v.string(), custom_role_id: v.optional(v.nullable(v.string())) });
/**
 * Shares its name with the schema, so one import brings both the check at run time and the type.
 */
export type RoleChoice = v.InferOutput<typeof RoleChoice>;

/**
 * The columns of a member with this role. Throws if the role does not exist. The role of the owner cannot be given to
 * anybody.
 */
export function roleColumns(store: Store, companyId: string, { role, custom_role_id: customRoleId }: RoleChoice) {
  // The role is looked up in this company, so the id of another company's role is refused like an
  // unknown one. A "custom" without a valid id falls through to the 422 below.
  if (role === 'custom' && customRoleId && readRow(store, companyId, 'roles', customRoleId)) {
    return { role, custom_role_id: customRoleId };
  }
  // Drops an id that was sent along: "biller" with custom_role_id "x" is stored as "biller" with
  // null. holdersOf relies on this, or former holders would still count.
  if (isSystemRole(role) && role !== Role.owner) return { role, custom_role_id: null };
  const errors = [{ field: 'role', message: 'No such role' }];
  throw new Problem(422, 'VALIDATION_FAILED', 'There is no such role to give.', { errors });
}

/**
 * The name is trimmed before its length is checked, so a name of blanks is refused. Permission
 * keys are normalized rather than rejected: unknown keys disappear without an error.
 */
const RoleBody = v.object({
  name: v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(60)),
  permissions: v.pipe(
    v.array(v.string()),
    v.transform((keys) => normalizeCustomPermissions(keys)),
  ),
  description: v.optional(v.pipe(v.string(), v.trim())),
  based_on: v.optional(v.nullable(v.string())),
});

/** The routes to create, change and delete a company's own roles. Devices read the roles by sync. */
export function roleRoutes(store: Store) {
  const app = new Hono();
  const manager = requireMember(store, Perm.membersManage);

  /** Fields that are missing in the body stay as they are. */
  function save({ companyId, userId }: Membership, id: string, body: v.InferOutput<typeof RoleBody>) {
    // Ignores case, so "COUNTER" collides with "Counter". The role itself is skipped, or it could
    // not be saved under its present name.
    const taken = readRows(store, companyId, 'roles').some(
      (other) => other.id !== id && `${other.data.name}`.toLowerCase() === body.name.toLowerCase(),
    );
    if (taken) throw new Problem(409, 'ROLE_NAME_TAKEN', 'Another role has this name.');
    // Finds nothing for a new role, which then gets empty texts and the current user as its
    // creator. A later change keeps the first creator.
    const stored = readRow(store, companyId, 'roles', id);
    const data = {
      name: body.name,
      permissions: JSON.stringify(body.permissions),
      description: body.description ?? stored?.description ?? '',
      based_on: body.based_on ?? stored?.based_on ?? '',
      created_by: stored?.created_by ?? userId,
    };
    writeRows(store, companyId, [{ table: 'roles', id, data }]);
  }

  app.post('/companies/:company/roles', manager, async (c) => {
    const { companyId, userId } = c.var.member;
    const role = await readBody(c, RoleBody);
    const id = v7();
    store.transaction(() => {
      save(c.var.member, id, role);
      const about = { companyId, userId, table: 'roles', rowId: id };
      recordActivity(store, { ...about, action: 'role.create', after: { name: role.name } });
    });
    return c.json(wireRole(store, companyId, id), 201);
  });

  app.patch('/companies/:company/roles/:role', manager, async (c) => {
    const { companyId, userId } = c.var.member;
    const role = await readBody(c, RoleBody);
    const id = c.req.param('role');
    store.transaction(() => {
      // Takes the old name before save overwrites it, as the log entry shows both names. It also
      // gives a 404 for an unknown id, for which save would create a role.
      const { name } = roleOrProblem(store, companyId, id);
      // Without this, managers with a custom role could add permissions to it and so extend their
      // own rights.
      if (holdersOf(store, companyId, id).some(({ data }) => data.user_id === userId)) {
        throw new Problem(409, 'CANNOT_CHANGE_OWN_ROLE', 'Somebody else must change the role that you hold.');
      }
      save(c.var.member, id, role);
      const about = { companyId, userId, table: 'roles', rowId: id };
      recordActivity(store, { ...about, action: 'role.update', before: { name }, after: { name: role.name } });
    });
    return c.json(wireRole(store, companyId, id));
  });

  app.delete('/companies/:company/roles/:role', manager, (c) => {
    const { companyId, userId } = c.var.member;
    const id = c.req.param('role');
    store.transaction(() => {
      const { name } = roleOrProblem(store, companyId, id);
      const held = holdersOf(store, companyId, id).length > 0;
      // An invitation that ran out still has the state "open" and blocks the deletion too. It can
      // be resent, and would then need the role again.
      const offered = store.get("SELECT 1 FROM invitations WHERE custom_role_id = ? AND state = 'open'", id);
      if (held || offered) throw new Problem(409, 'ROLE_IN_USE', 'Someone has this role or is invited to it.');
      replaceRow(store, companyId, 'roles', id, null);
      const about = { companyId, userId, table: 'roles', rowId: id };
      recordActivity(store, { ...about, action: 'role.delete', before: { name } });
    });
    return c.body(null, 204);
  });

  return app;
}

/**
 * Compares the id alone, which is enough because roleColumns sets it to null for every system
 * role.
 */
const holdersOf = (store: Store, companyId: string, id: string) =>
  readRows(store, companyId, 'company_members').filter(({ data }) => data.custom_role_id === id);

/**
 * Looks in the given company only, so the id of another company's role gives the same 404 as an
 * unknown id.
 */
function roleOrProblem(store: Store, companyId: string, id: string) {
  const role = readRow(store, companyId, 'roles', id);
  if (!role) throw new Problem(404, 'NOT_FOUND', 'There is no such role.');
  return role;
}

function wireRole(store: Store, companyId: string, id: string) {
  const { name, description, permissions, based_on, updated_at } = roleOrProblem(store, companyId, id);
  return { id, name, description, permissions: JSON.parse(`${permissions}`), based_on, updated_at };
}
