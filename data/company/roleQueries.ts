import type { Row } from '../store/database';
import { jsonTexts } from '../store/jsonText';
import { int, str, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** The signed-in user's role in the company. */
export interface MyRole {
  readonly role: string;
  readonly customRoleId: string | null;
  /** Null if the user has no custom role, or if that role was deleted or has not been downloaded yet. */
  readonly customPermissions: readonly string[] | null;
  readonly customRoleName: string | null;
}

export interface CustomRoleSummary {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly permissions: readonly string[];
  /** The built-in role that this role was copied from. Empty if there is none. */
  readonly basedOn: string;
  readonly memberCount: number;
}

// Condition for the current row `m` of a member. If a member has several live rows, only the latest counts, so that no
// old role applies.
const current = `m.deleted_at IS NULL AND NOT EXISTS (SELECT 1 FROM company_members n
  WHERE n.company_id = m.company_id AND n.user_id = m.user_id AND n.deleted_at IS NULL
    AND (n.updated_at, n.id) > (m.updated_at, m.id))`;

function myRoleQuery(companyId: string, userId: string): SqlQuery {
  return sql`SELECT m.role, m.custom_role_id, r.permissions, r.name AS role_name
    FROM company_members m LEFT JOIN roles r ON r.id = m.custom_role_id AND r.deleted_at IS NULL
    WHERE m.company_id = ${companyId} AND m.user_id = ${userId} AND m.deleted_at IS NULL
    ORDER BY m.updated_at DESC, m.id DESC LIMIT 1`;
}

function mapMyRole(rows: readonly Row[]): MyRole | null {
  const [row] = rows;
  if (!row) return null;
  const customRoleId = str(row, 'custom_role_id');
  const permissions = str(row, 'permissions');
  return {
    role: text(row, 'role'),
    customRoleId,
    customPermissions: customRoleId && permissions !== null ? jsonTexts(permissions) : null,
    customRoleName: str(row, 'role_name'),
  };
}

function customRolesQuery(companyId: string): SqlQuery {
  return {
    sql: `SELECT r.id, r.name, r.description, r.permissions, r.based_on,
        (SELECT COUNT(*) FROM company_members m
          WHERE m.company_id = r.company_id AND m.custom_role_id = r.id AND ${current}) AS member_count
      FROM roles r WHERE r.company_id = ? AND r.deleted_at IS NULL ORDER BY LOWER(r.name)`,
    params: [companyId],
  };
}

function mapCustomRoles(rows: readonly Row[]): CustomRoleSummary[] {
  return rows.map((row) => ({
    id: text(row, 'id'),
    name: text(row, 'name'),
    description: text(row, 'description'),
    permissions: jsonTexts(str(row, 'permissions')),
    basedOn: text(row, 'based_on'),
    memberCount: int(row, 'member_count') ?? 0,
  }));
}

/** Counts the members of each built-in role. */
function systemRoleCountsQuery(companyId: string): SqlQuery {
  return {
    sql: `SELECT m.role, COUNT(*) AS n FROM company_members m
      WHERE m.company_id = ? AND m.role <> 'custom' AND ${current} GROUP BY m.role`,
    params: [companyId],
  };
}

function mapCounts(rows: readonly Row[]): Map<string, number> {
  return new Map(rows.map((row) => [text(row, 'role'), int(row, 'n') ?? 0]));
}

/** Reads roles and members. Only the service writes them. */
export const RoleQueries = {
  myRoleQuery,
  mapMyRole,
  customRolesQuery,
  mapCustomRoles,
  systemRoleCountsQuery,
  mapCounts,
} as const;
