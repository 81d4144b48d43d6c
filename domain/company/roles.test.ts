/*
 * Checks which permissions a member ends up with, from the stored role name to the final set, for
 * system, older and custom roles.
 */
import { expect, test } from 'vitest';
import { allPermissions } from './permissions';
import * as roles from './roles';

test('each system role has its permissions, and other names have none', () => {
  const counts = Object.fromEntries(roles.roleOrder.map((role) => [role, roles.systemRolePermissions(role).size]));
  // The second admin has one permission fewer than the owner, since "company.manage" is reserved.
  expect(counts).toEqual({
    owner: 33,
    secondary_admin: 32,
    biller: 6,
    salesman: 6,
    biller_salesman: 7,
    field_salesman: 6,
    stock_keeper: 7,
    accountant: 7,
    accountant_edit: 25,
  });
  expect(roles.hasPermission('secondary_admin', 'company.manage')).toBe(false);
  expect(roles.hasPermission('salesman', 'sales.invoice')).toBe(false);
  expect(roles.hasPermission('biller', 'sales.invoice')).toBe(true);
  // Names are case-sensitive. "constructor" is a property that plain objects inherit, so it must
  // not pass as a role here or in the older names below.
  for (const name of ['custom', 'admin', 'viewer', 'Owner', '', 'constructor']) {
    expect(roles.isSystemRole(name)).toBe(false);
    expect(roles.memberPermissions(name, null)).toEqual(new Set());
  }
});

test.each([
  ['admin', 'secondary_admin'],
  ['staff', 'biller_salesman'],
  ['viewer', 'accountant'],
  // Not mapped to "accountant_edit", although an older role of this name could edit the books.
  ['accountant', 'accountant'],
  ['custom', 'custom'],
  ['constructor', 'constructor'],
])('a member stored as "%s" is "%s"', (stored, role) => {
  expect(roles.normalizeRole(stored)).toBe(role);
});

test('a custom role holds known keys only, and never the owner’s', () => {
  // The unknown key, the reserved key and the duplicate are dropped, which leaves two of five.
  const keys = ['reports.view', 'company.manage', 'foo.bar', 'reports.view', 'sales.invoice'];
  expect(roles.memberPermissions('custom', keys)).toEqual(new Set(['reports.view', 'sales.invoice']));
  expect(roles.normalizeCustomPermissions(keys)).toEqual(['sales.invoice', 'reports.view']);
  // Custom keys have no effect on a system role.
  expect(roles.memberPermissions('accountant', allPermissions)).toEqual(roles.systemRolePermissions('accountant'));
});

test('changing a returned set does not change the role', () => {
  // Each call must build a new set, or this would grant the key to all billers.
  roles.systemRolePermissions('biller').add('company.manage');
  expect(roles.systemRolePermissions('biller').has('company.manage')).toBe(false);
});
