import { normalizeRole } from '@/domain/company/roles';

/** A system role, or "custom" with one of the company's own. */
export interface RoleChoice {
  readonly role: string;
  readonly customRoleId: string | null;
}

const CUSTOM = 'custom:';

/** The role of a member or an invitation. An older name stands for a role of today. */
export const choiceOf = (holder: { readonly role: string; readonly customRoleId?: string | null }): RoleChoice => ({
  role: normalizeRole(holder.role),
  customRoleId: holder.customRoleId ?? null,
});

/** The one text that stands for a choice in a picker. */
export const encodeChoice = ({ role, customRoleId }: RoleChoice): string =>
  role === 'custom' ? CUSTOM + (customRoleId ?? '') : role;

export const decodeChoice = (value: string): RoleChoice =>
  value.startsWith(CUSTOM)
    ? { role: 'custom', customRoleId: value.slice(CUSTOM.length) }
    : { role: value, customRoleId: null };
