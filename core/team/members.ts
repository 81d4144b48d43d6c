import { useQuery } from '@tanstack/react-query';
import { Role } from '@/domain/company/roles';
import type { GarvelApi } from '../api/garvelApi';
import { retryUnlessOffline } from '../api/serviceReads';
import type { Member } from '../api/team';
import { useApi } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { choiceOf, type RoleChoice } from './roleChoice';

export interface MemberRow {
  readonly userId: string;
  readonly email: string;
  readonly name: string;
  readonly choice: RoleChoice;
  readonly isOwner: boolean;
  readonly isYou: boolean;
  readonly editable: boolean;
}

export const memberName = ({ name, email }: Pick<Member, 'name' | 'email'>): string => name || email;

/** The owner first, the others by name. */
export function memberRows(members: readonly Member[], signedInId: string): MemberRow[] {
  const rank = ({ role }: Member) => (role === Role.owner ? 0 : 1);
  return [...members]
    .sort((a, b) => rank(a) - rank(b) || a.name.localeCompare(b.name))
    .map((member) => {
      const { userId, email } = member;
      const [isOwner, isYou] = [member.role === Role.owner, userId === signedInId];
      const editable = !isOwner && !isYou;
      return { userId, email, name: memberName(member), choice: choiceOf(member), isOwner, isYou, editable };
    });
}

export const membersKey = (companyId: string) => ['members', companyId] as const;

const MEMBERS_FRESH_MS = 60_000;

/**
 * Query options for screens that only need the members' names, and also work without them. They use a list that is up
 * to a minute old, and do not repeat a failed request.
 */
export const membersQuery = (api: Pick<GarvelApi, 'listMembers'>, companyId: string) => ({
  queryKey: membersKey(companyId),
  queryFn: () => api.listMembers(companyId),
  staleTime: MEMBERS_FRESH_MS,
  retry: false,
});

/** The company's members. The service gives them only to users who may manage members. */
export function useMembers(enabled: boolean) {
  const api = useApi();
  const { companyId } = useCompanyData();
  const { queryKey, queryFn } = membersQuery(api, companyId);
  return useQuery({ queryKey, queryFn, enabled, retry: retryUnlessOffline });
}
