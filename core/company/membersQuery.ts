import type { GarvelApi } from '../api/garvelApi';

const MEMBERS_FRESH_MS = 60_000;

/** The company's members in the query cache: whoever has fetched them has done so for all screens. */
export const membersQuery = (api: Pick<GarvelApi, 'listMembers'>, companyId: string) => ({
  queryKey: ['members', companyId] as const,
  queryFn: () => api.listMembers(companyId),
  staleTime: MEMBERS_FRESH_MS,
  retry: false,
});
