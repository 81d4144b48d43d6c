import type { CustomRoleSummary } from '@/data/company/roleQueries';
import { OWNER_ONLY, permissionGroups } from '@/domain/company/permissions';
import { customRolePermissions } from '@/domain/company/roles';

export interface RoleDraft {
  /** Null for a new role. */
  readonly id: string | null;
  readonly name: string;
  readonly description: string;
  readonly permissions: ReadonlySet<string>;
  /** The system role that this role was copied from. Empty if there is none. */
  readonly basedOn: string;
  /**
   * For each group that was partly ticked when the user tapped its heading: the permissions that were ticked then.
   * Further taps on the heading restore them.
   */
  readonly partly?: ReadonlyMap<string, readonly string[]>;
}

/** The longest name that the service accepts. */
export const ROLE_NAME_MAX = 60;
export const ROLE_DESCRIPTION_MAX = 200;

export const customRoleGroups = permissionGroups
  .map(({ key, permissions }) => ({ key, permissions: permissions.filter((each) => !OWNER_ONLY.includes(each)) }))
  .filter(({ permissions }) => permissions.length > 0);

export const customRolePermissionCount = customRoleGroups.flatMap(({ permissions }) => permissions).length;

const keysOf = (group: string) => customRoleGroups.find(({ key }) => key === group)?.permissions ?? [];

export function groupState(draft: RoleDraft | null, group: string): 'none' | 'some' | 'all' {
  const keys = keysOf(group);
  const ticked = keys.filter((key) => draft?.permissions.has(key)).length;
  if (ticked === 0) return 'none';
  return ticked === keys.length ? 'all' : 'some';
}

const groupOf = (permission: string) =>
  customRoleGroups.find(({ permissions }) => permissions.includes(permission))?.key;

export function togglePermission(draft: RoleDraft, key: string): RoleDraft {
  const permissions = new Set(draft.permissions);
  if (!permissions.delete(key)) permissions.add(key);
  return {
    ...draft,
    permissions,
    partly: new Map([...(draft.partly ?? [])].filter(([group]) => group !== groupOf(key))),
  };
}

/**
 * Switches a group when its heading is tapped: from some permissions to all, from all to none, and from none back to
 * the permissions that were ticked at first. So a tap by mistake loses nothing.
 */
export function toggleGroup(draft: RoleDraft, group: string): RoleDraft {
  const keys = keysOf(group);
  const others = [...draft.permissions].filter((key) => !keys.includes(key));
  const ticked = keys.filter((key) => draft.permissions.has(key));
  const partly = new Map(draft.partly);
  if (ticked.length > 0 && ticked.length < keys.length) partly.set(group, ticked);
  const next = ticked.length === keys.length ? [] : ticked.length === 0 ? (partly.get(group) ?? keys) : keys;
  return { ...draft, permissions: new Set([...others, ...next]), partly };
}

export const copyDraft = (source: Pick<RoleDraft, 'basedOn'> & { permissions: Iterable<string> }, name: string) =>
  ({
    id: null,
    name,
    description: '',
    permissions: customRolePermissions([...source.permissions]),
    basedOn: source.basedOn,
  }) satisfies RoleDraft;

export function roleDraftError(
  draft: RoleDraft,
  custom: readonly Pick<CustomRoleSummary, 'id' | 'name'>[],
): 'roles_nameRequired' | 'roles_nameTaken' | null {
  const name = draft.name.trim();
  if (name === '' || name.length > ROLE_NAME_MAX) return 'roles_nameRequired';
  const taken = custom.some((other) => other.id !== draft.id && other.name.trim().toLowerCase() === name.toLowerCase());
  return taken ? 'roles_nameTaken' : null;
}
