import { useMemo } from 'react';
import { RoleQueries } from '@/data/company/roleQueries';
import { memberPermissions, normalizeRole } from '@/domain/company/roles';
import { useSession } from '../app/accessors';
import { useCompanyData } from './companyContext';
import { useRepoQuery } from './useRepoQuery';

export { normalizeRole };

interface MemberPermissions {
  readonly role: string;
  readonly customRoleName: string | null;
  readonly perms: ReadonlySet<string>;
  readonly can: (permission: string) => boolean;
}

/** The signed-in user's role and permissions in the open company. */
export function usePermissions(): MemberPermissions {
  const { companyId, membership } = useCompanyData();
  const userId = useSession((session) => session.me?.user.id ?? '');
  const { data: member } = useRepoQuery(RoleQueries.myRoleQuery(companyId, userId), RoleQueries.mapMyRole);
  // Until the user's member record is synced, the role from the user's profile applies.
  const role = normalizeRole(member?.role ?? membership.role);
  const customKeys = member?.customPermissions ?? null;
  const customRoleName = member?.customRoleName ?? null;
  return useMemo(() => {
    const perms = memberPermissions(role, customKeys);
    return { role, customRoleName, perms, can: (permission) => perms.has(permission) };
  }, [role, customRoleName, customKeys]);
}

export const useCan = (permission: string): boolean => usePermissions().can(permission);
