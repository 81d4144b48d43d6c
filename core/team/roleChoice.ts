import { normalizeRole } from '@/domain/company/roles';

/** A system role, or "custom" and the id of one of the company's own roles. */
export interface RoleChoice {
  readonly role: string;
  readonly customRoleId: string | null;
}

const CUSTOM = 'custom:';

/** The role of a member or an invitation. Former role names are replaced by the current ones. */
export const choiceOf = (holder: { readonly role: string; readonly customRoleId?: string | null }): RoleChoice => ({
  role: normalizeRole(holder.role),
  customRoleId: holder.customRoleId ?? null,
});

/** Converts a choice to a single text, as a picker needs it. */
export const encodeChoice = ({ role, customRoleId }: RoleChoice): string =>
  role === 'custom' ? CUSTOM + (customRoleId ?? '') : role;

export const decodeChoice = (value: string): RoleChoice =>
  value.startsWith(CUSTOM)
    ? { role: 'custom', customRoleId: value.slice(CUSTOM.length) }
    : { role: value, customRoleId: null };
