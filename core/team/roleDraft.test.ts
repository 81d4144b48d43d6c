/*
 * Checks that repeated taps on a permission or on a group heading lead back to the draft they
 * started from, with every second permission ticked at the start.
 */
import { expect, test } from 'vitest';
import { copyDraft, customRoleGroups, groupState, type RoleDraft, toggleGroup, togglePermission } from './roleDraft';

test('taps on the heading of a group restore the permissions that were ticked by hand', () => {
  const every = customRoleGroups.flatMap(({ permissions }) => permissions);
  const half: RoleDraft = {
    ...copyDraft({ permissions: [], basedOn: '' }, 'Clerk'),
    permissions: new Set(every.filter((_, at) => at % 2 === 0)),
  };
  // Sorted, because a key that is removed and ticked again moves to the end of the set, and the
  // comparison of arrays depends on order.
  const sortedPermissions = (draft: RoleDraft) => [...draft.permissions].sort();
  for (const key of every)
    expect(sortedPermissions(togglePermission(togglePermission(half, key), key))).toEqual(sortedPermissions(half));
  for (const { key: group, permissions } of customRoleGroups) {
    const taps = [half];
    // Collects the starting draft and three taps, each applied to the result of the tap before.
    while (taps.length < 4) taps.push(toggleGroup(taps.at(-1) ?? half, group));
    const states = taps.map((draft) => groupState(draft, group));
    // A group with one permission is never partly ticked: it goes from all to none to all, or the
    // reverse. It is therefore back at its start after two taps, not three.
    if (states[0] === 'some') {
      expect(states).toEqual(['some', 'all', 'none', 'some']);
      expect(sortedPermissions(taps[3] as RoleDraft)).toEqual(sortedPermissions(half));
    } else expect(sortedPermissions(taps[2] as RoleDraft)).toEqual(sortedPermissions(half));

    // Ticking a permission by hand forgets the former selection, so the next tap on the heading ticks all.
    const [first = ''] = permissions;
    const emptied = togglePermission(togglePermission(taps[2] as RoleDraft, first), first);
    if (states[2] === 'none') expect(groupState(toggleGroup(emptied, group), group)).toBe('all');
  }
});
