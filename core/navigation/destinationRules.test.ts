/*
 * Tests which areas of the navigation a user sees and which area a path belongs to. The permission
 * tests passed in are built from a list of permissions or from a role, and the expected ids are
 * mostly derived from `destinations`, so a new area that is open to all workers needs no change
 * here.
 */
import { expect, test } from 'vitest';
import { Perm } from '@/domain/company/permissions';
import { hasPermission, roleOrder } from '@/domain/company/roles';
import { shortcuts } from '../shortcuts/shortcuts';
import { activeDestination, visibleDestinations } from './destinationRules';
import { destinations } from './destinations';

const holding =
  (...permissions: Perm[]) =>
  (permission: string) =>
    permissions.some((own) => own === permission);
const ids = (...args: Parameters<typeof visibleDestinations>) => visibleDestinations(...args).map(({ id }) => id);

/**
 * Its path lies below that of `sales`, so "/sales/weigh/1" matches both areas and the longer path
 * has to win.
 */
const weigh = { id: 'dorna.weigh', path: '/sales/weigh', labelId: 'save', icon: 'package', shortcut: 'w' } as const;

test('a user who may only look things up gets no areas for work', () => {
  // Neither permission counts as work, so only areas with neither `work` nor `perm` remain.
  expect(ids(holding(Perm.print, Perm.assistantUse))).toEqual(['items', 'rejections', 'settings']);
  const all = destinations.map(({ id }) => id);
  expect(ids(holding(Perm.print, Perm.salesInvoice))).toEqual(
    all.filter((id) => id !== 'users' && id !== 'accounting'),
  );
  expect(ids(holding(Perm.membersManage))).toEqual(all.filter((id) => id !== 'accounting'));
});

test("a helper's menu has neither accounting nor users, and an accountant's menu has accounting", () => {
  const missing = (role: string) => {
    const seen = ids((permission) => hasPermission(role, permission));
    return destinations.map(({ id }) => id).filter((id) => !seen.includes(id));
  };
  const helper = ['accounting', 'users'];
  expect(Object.fromEntries(roleOrder.map((role) => [role, missing(role)]))).toEqual({
    owner: [],
    secondary_admin: [],
    biller: helper,
    salesman: helper,
    biller_salesman: helper,
    field_salesman: helper,
    stock_keeper: helper,
    accountant: ['users'],
    accountant_edit: ['users'],
  });
});

test('a product shows the areas that it names, in its order', () => {
  const can = () => true;
  // "gone" matches no area and is skipped without leaving a gap.
  expect(ids(can, ['dorna.weigh', 'items', 'gone', 'dashboard'], [weigh])).toEqual([
    'dorna.weigh',
    'items',
    'dashboard',
  ]);
  // An empty order is still an order: it names no area, so none is shown.
  expect(ids(can, [])).toEqual([]);
});

test.each([
  ['/', 'dashboard'],
  ['/sales', 'sales'],
  ['/sales/returns/r1', 'sales'],
  ['/items/godowns', 'items'],
  ['/sales/weigh/1', 'dorna.weigh'],
  ['/salesman', null],
])('%s belongs to %s', (pathname, id) => {
  // "/salesman" has no area because a match must end at a slash, and "/" matches only itself.
  expect(activeDestination(pathname, [weigh])).toBe(id);
});

test('the shortcuts of all areas are defined', () => {
  const known = shortcuts.map(({ id }) => id);
  expect(destinations.filter(({ shortcut }) => !known.includes(shortcut))).toEqual([]);
});
