/*
 * Runs the role queries against a test company database and checks the mapped results. Each test
 * opens its own database with openMembers, adds rows through the helpers it returns, and reads
 * them back with a query and its matching map function.
 */
import { expect, test } from 'vitest';
import type { SqlValue } from '../store/database';
import { addRow, openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { RoleQueries } from './roleQueries';

const { companyId } = shop;

async function openMembers() {
  const db = await openTestCompany();
  // The row id doubles as the user id. `more` is spread last, so it can override that and give one
  // user several rows.
  const member = (id: string, role: string, more: Record<string, SqlValue> = {}) =>
    addRow(db, 'company_members', { id, user_id: id, role, ...more });
  const myRole = (userId: string) => read(db, RoleQueries.myRoleQuery(companyId, userId), RoleQueries.mapMyRole);
  return { db, member, myRole };
}

test('a custom role grants its listed permissions until it is deleted', async () => {
  const { db, member, myRole } = await openMembers();
  // Only the text in the permissions list survives the mapping; the number and the null are
  // dropped.
  await addRow(db, 'roles', { id: 'till', name: 'till', permissions: '["sales.invoice",1,null]', based_on: 'biller' });
  await addRow(db, 'roles', { id: 'spoilt', name: 'Spoilt', permissions: 'sales.invoice' });
  await member('asha', 'custom', { custom_role_id: 'till' });
  // No role has this id, so the left join keeps the member but leaves the role's columns null.
  await member('bina', 'custom', { custom_role_id: 'gone' });
  const role = { role: 'custom', customRoleId: 'till', customPermissions: ['sales.invoice'], customRoleName: 'till' };
  expect(await myRole('asha')).toEqual(role);
  expect(await myRole('bina')).toMatchObject({ customPermissions: null, customRoleName: null });
  expect(await myRole('nobody')).toBeNull();

  expect(await read(db, RoleQueries.customRolesQuery(companyId), RoleQueries.mapCustomRoles)).toEqual([
    { id: 'spoilt', name: 'Spoilt', description: '', permissions: [], basedOn: '', memberCount: 0 },
    { id: 'till', name: 'till', description: '', permissions: ['sales.invoice'], basedOn: 'biller', memberCount: 1 },
  ]);
  await db.execute("UPDATE roles SET deleted_at = 'now'");
  expect(await myRole('asha')).toMatchObject({ customPermissions: null, customRoleName: null });
});

test('a member who was removed and added again has only the new role', async () => {
  const { db, member, myRole } = await openMembers();
  await member('1', 'owner', { user_id: 'asha', deleted_at: '2025-01-02' });
  await member('2', 'biller', { user_id: 'asha', updated_at: '2025-01-04' });
  await member('3', 'accountant', { user_id: 'asha', updated_at: '2025-01-03' });
  await member('4', 'biller');
  await member('5', 'owner');
  await member('6', 'custom');
  // Row 2 wins over row 3 by its later `updated_at`, although its id is lower.
  expect(await myRole('asha')).toMatchObject({ role: 'biller' });
  const counts = await read(db, RoleQueries.systemRoleCountsQuery(companyId), RoleQueries.mapCounts);
  // Biller counts rows 2 and 4, owner only row 5. Row 1 is deleted, row 3 is superseded by row 2,
  // and custom roles are left out.
  expect(Object.fromEntries(counts)).toEqual({ biller: 2, owner: 1 });
});
