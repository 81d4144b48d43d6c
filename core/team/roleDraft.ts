import type { CustomRoleSummary } from '@/data/company/roleQueries';
import { OWNER_ONLY, permissionGroups } from '@/domain/company/permissions';
import { customRolePermissions } from '@/domain/company/roles';

/** A role as its editor holds it. */
export interface RoleDraft {
  /** Null until it is saved. */
  readonly id: string | null;
  readonly name: string;
  readonly description: string;
  readonly permissions: ReadonlySet<string>;
  /** The system role that it was copied from; empty for none. */
  readonly basedOn: string;
}

/** What the service takes. */
export const ROLE_NAME_MAX = 60;
export const ROLE_DESCRIPTION_MAX = 200;

export const customRoleGroups = permissionGroups
  .map(({ key, permissions }) => ({ key, permissions: permissions.filter((each) => !OWNER_ONLY.includes(each)) }))
  .filter(({ permissions }) => permissions.length > 0);

export const customRolePermissionCount = customRoleGroups.flatMap(({ permissions }) => permissions).length;

const keysOf = (group: string) => customRoleGroups.find(({ key }) => key === group)?.permissions ?? [];

export function groupState(draft: RoleDraft | null, group: string): 'none' | 'some' | 'all' {
  const keys = keysOf(group);
  const held = keys.filter((key) => draft?.permissions.has(key)).length;
  if (held === 0) return 'none';
  return held === keys.length ? 'all' : 'some';
}

/** Takes the keys away if the draft has all of them, and else gives them. */
function toggled(draft: RoleDraft, keys: readonly string[]): RoleDraft {
  const held = [...draft.permissions];
  const hasAll = keys.every((key) => draft.permissions.has(key));
  return { ...draft, permissions: new Set(hasAll ? held.filter((key) => !keys.includes(key)) : [...held, ...keys]) };
}

export const togglePermission = (draft: RoleDraft, key: string): RoleDraft => toggled(draft, [key]);

export const toggleGroup = (draft: RoleDraft, group: string): RoleDraft => toggled(draft, keysOf(group));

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
