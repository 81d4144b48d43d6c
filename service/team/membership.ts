import { createMiddleware } from 'hono/factory';
import { jsonTexts } from '@/data/store/jsonText';
import { memberPermissions, normalizeRole } from '@/domain/company/roles';
import { type SignedIn, userOrProblem } from '../auth/sessions';
import { Problem } from '../http/problem';
import { type RowData, readRow } from '../store/companyRows';
import type { Store } from '../store/store';

/** What a user may do in one company. */
export interface Membership {
  readonly companyId: string;
  readonly userId: string;
  readonly role: string;
  readonly permissions: ReadonlySet<string>;
}

const MEMBER_SQL = `SELECT data FROM company_rows
  WHERE name = 'company_members' AND data ->> 'user_id' = ? AND company_id = ? AND data ->> 'deleted_at' IS NULL`;

/** Returns null if the user is not a member, or no longer one. */
export function membershipOf(store: Store, companyId: string, userId: string): Membership | null {
  const member = store.get<{ data: string }>(MEMBER_SQL, userId, companyId);
  if (!member) return null;
  const data: RowData = JSON.parse(member.data);
  const role = normalizeRole(`${data.role}`);
  const custom = role === 'custom' ? readRow(store, companyId, 'roles', `${data.custom_role_id}`) : null;
  const keys = custom?.deleted_at === null ? jsonTexts(`${custom.permissions}`) : null;
  return { companyId, userId, role, permissions: memberPermissions(role, keys) };
}

interface WireMembership {
  readonly org_id: string;
  readonly company_id: string;
  readonly company_name: string;
  readonly role: string;
  readonly custom_role_id?: string;
}

const MEMBERSHIPS_SQL = `SELECT company_id, data FROM company_rows
  WHERE name = 'company_members' AND data ->> 'user_id' = ? AND data ->> 'deleted_at' IS NULL ORDER BY company_id`;

/** The companies of a user, with the field names that the app expects. */
export function membershipsOf(store: Store, userId: string): WireMembership[] {
  return store.all<{ company_id: string; data: string }>(MEMBERSHIPS_SQL, userId).flatMap(({ company_id, data }) => {
    const company = readRow(store, company_id, 'companies', company_id);
    if (!company || company.deleted_at) return [];
    const { role, custom_role_id }: RowData = JSON.parse(data);
    return {
      org_id: `${company.org_id}`,
      company_id,
      company_name: `${company.name}`,
      role: `${role}`,
      ...(custom_role_id && { custom_role_id: `${custom_role_id}` }),
    };
  });
}

/**
 * The membership of a user. Throws if the user is no member, or has none of the listed permissions. Without a list,
 * membership is enough.
 */
export function membershipOrProblem(
  store: Store,
  companyId: string,
  userId: string,
  ...anyOf: readonly string[]
): Membership {
  const member = membershipOf(store, companyId, userId);
  // The error is the same if the company does not exist. Otherwise anybody could find out which companies exist.
  if (!member) throw new Problem(403, 'NOT_A_MEMBER', 'You are not a member of this company.');
  if (anyOf.length > 0 && !anyOf.some((permission) => member.permissions.has(permission))) {
    throw new Problem(403, 'PERMISSION_DENIED', 'Your role does not allow this.');
  }
  return member;
}

/** Lets only signed-in members use routes below `/companies/:company`, and sets `c.var.user` and `c.var.member`. */
export const requireMember = (store: Store, ...anyOf: readonly string[]) =>
  createMiddleware<{ Variables: SignedIn & { member: Membership } }>(async (c, next) => {
    const user = userOrProblem(store, c);
    c.set('user', user);
    c.set('member', membershipOrProblem(store, c.req.param('company') ?? '', user.id, ...anyOf));
    await next();
  });
