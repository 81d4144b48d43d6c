/*
 * Builds the roles to choose from out of two queries on synced data: the company's custom roles
 * and the member counts of the system roles. Both kinds become the same RoleOption shape, so a
 * screen can list them together and tell them apart by isCustom. The hook also returns the custom
 * roles as they were read, a function that names a RoleChoice, and the combined read state of both
 * queries.
 */
import { useMemo } from 'react';
import { type CustomRoleSummary, RoleQueries } from '@/data/company/roleQueries';
import { customRolePermissions, normalizeRole, Role, roleOrder, systemRolePermissions } from '@/domain/company/roles';
import { useCompanyData } from '../company/companyContext';
import { allReads, useRepoQuery } from '../company/useRepoQuery';
import type { CodeId } from '../messages/codeId';
import { type T, useT } from '../messages/useT';
import { encodeChoice, type RoleChoice } from './roleChoice';
import { roleDescId, roleLabelId } from './teamLabels';

/** A role that a member can be given. System roles have message ids, custom roles have texts of their own. */
export interface RoleOption {
  /**
   * The choice as a single text. decodeChoice turns it back into the choice.
   */
  readonly value: string;
  readonly choice: RoleChoice;
  readonly labelId: CodeId | null;
  readonly name: string | null;
  readonly descriptionId: CodeId | null;
  readonly description: string | null;
  readonly permissions: ReadonlySet<string>;
  readonly memberCount: number;
  readonly isCustom: boolean;
}

/**
 * Counts are keyed by the role name as stored, which can be a former one. All names that normalize
 * to this role are added up: two such names with 2 and 3 members give 5. A role without an entry
 * gets 0.
 */
function systemOption(role: Role, counts: ReadonlyMap<string, number>): RoleOption {
  return {
    value: role,
    choice: { role, customRoleId: null },
    labelId: roleLabelId(role),
    name: null,
    descriptionId: roleDescId(role),
    description: null,
    permissions: systemRolePermissions(role),
    memberCount: [...counts].reduce((sum, [stored, n]) => (normalizeRole(stored) === role ? sum + n : sum), 0),
    isCustom: false,
  };
}

/**
 * The value carries the prefix, so a custom role cannot be mistaken for a system role: id "r7"
 * gives "custom:r7". An empty description becomes null, so a caller needs to test for null alone.
 */
function customOption({ id, name, description, permissions, memberCount }: CustomRoleSummary): RoleOption {
  const choice = { role: 'custom', customRoleId: id };
  return {
    value: encodeChoice(choice),
    choice,
    labelId: null,
    name,
    descriptionId: null,
    description: description || null,
    permissions: customRolePermissions(permissions),
    memberCount,
    isCustom: true,
  };
}

/**
 * The owner role is left out, so it cannot be picked for a member. System roles keep the sequence
 * of roleOrder, and custom roles follow as they were read.
 */
export const assignableRoles = (custom: readonly CustomRoleSummary[], counts: ReadonlyMap<string, number>) => [
  ...roleOrder.filter((role) => role !== Role.owner).map((role) => systemOption(role, counts)),
  ...custom.map(customOption),
];

/** The name of a role. A custom role that is missing on this device is called "Custom role". */
function choiceLabel({ role, customRoleId }: RoleChoice, custom: readonly CustomRoleSummary[], t: T): string {
  if (role !== 'custom') return t(roleLabelId(normalizeRole(role)));
  return custom.find(({ id }) => id === customRoleId)?.name ?? t('role_custom');
}

/** The company's roles, as far as they were synced to this device. */
export function useRoleOptions() {
  const { companyId } = useCompanyData();
  const t = useT();
  const roles = useRepoQuery(RoleQueries.customRolesQuery(companyId), RoleQueries.mapCustomRoles);
  const counts = useRepoQuery(RoleQueries.systemRoleCountsQuery(companyId), RoleQueries.mapCounts);
  const custom = roles.data;
  const options = useMemo(() => assignableRoles(custom, counts.data), [custom, counts.data]);
  // Memoized like the options, so the function keeps its identity until the custom roles or the
  // language function change.
  const labelOf = useMemo(() => (choice: RoleChoice) => choiceLabel(choice, custom, t), [custom, t]);
  return { options, custom, labelOf, read: allReads(roles, counts) };
}
