/*
 * Loads the company's activity log page by page and turns it into the model of a screen: entries
 * described in words, grouped by day, and filtered by kind and person. `useActivityScreen` works
 * out which filters the user may use and passes them to `useLogPages`, which owns the query and
 * its cache entry. A change of company, filter or rights gives another query key, so the log then
 * starts at its first page again.
 */
import { type InfiniteData, useInfiniteQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useState } from 'react';
import { Perm } from '@/domain/company/permissions';
import { serviceFailure } from '../api/serviceReads';
import { useApi } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { usePermissions } from '../company/permissions';
import { memberName, useMembers } from '../team/members';
import type { ActivityLabels } from './activityChanges';
import { groupByDay } from './activityDays';
import { type ActivityKind, activityKinds } from './activityKinds';
import { useDescriber } from './useDescriber';
import { useFreshLog, useLogRights } from './useFreshLog';

const PAGE_SIZE = 50;

function useLogPages(kind: ActivityKind, userId: string | null) {
  const api = useApi();
  const client = useQueryClient();
  const { companyId } = useCompanyData();
  const rights = useLogRights();
  // Must stay the same array between renders. The effect below depends on it, so a new array at
  // each render would run the cleanup each time and drop the pages loaded by `loadMore`.
  const queryKey = useMemo(() => ['activity', companyId, kind, userId, rights], [companyId, kind, userId, rights]);
  // On leaving, keeps only the first page in the query cache. The next opening would otherwise reload all pages, one
  // after another.
  useEffect(() => {
    // Both lists are cut to the same length, since each page belongs to the parameter at the same
    // index. A log that has not loaded stays undefined, and nothing is written.
    const firstPage = (log?: InfiniteData<unknown>) =>
      log && { pages: log.pages.slice(0, 1), pageParams: log.pageParams.slice(0, 1) };
    return () => void client.setQueryData(queryKey, firstPage);
  }, [client, queryKey]);
  const log = useInfiniteQuery({
    ...useFreshLog(queryKey),
    refetchOnWindowFocus: false,
    initialPageParam: null as string | null,
    queryFn: ({ pageParam: before }) =>
      api.listActivity(companyId, { kind: kind === 'all' ? null : kind, userId, before, limit: PAGE_SIZE }),
    // Null means that there is no older page, and makes `hasNextPage` false.
    getNextPageParam: ({ nextBefore }) => nextBefore,
  });
  /** Loads the next page. Cancels a running reload, but not a running `loadMore`. */
  const loadMore = () =>
    void log.fetchNextPage({ cancelRefetch: !client.getQueryState(queryKey)?.fetchMeta?.fetchMore });
  return { ...log, loadMore };
}

export type ActivityScreenModel = ReturnType<typeof useActivityScreen>;

/** The company's activity log, with its filters. */
export function useActivityScreen({ activityLabels }: { readonly activityLabels?: readonly ActivityLabels[] } = {}) {
  const { companyName } = useCompanyData().membership;
  const { can } = usePermissions();
  const canViewAll = can(Perm.activityViewAll);
  const choosesPerson = canViewAll && can(Perm.membersManage);
  const members = useMembers(choosesPerson).data;
  const [kind, setKind] = useState<ActivityKind>('all');
  const [chosenPerson, setPerson] = useState<string | null>(null);
  // Ignores the chosen person if the user may no longer choose one: the filter is then hidden, and the user could not
  // reset it.
  const person = choosesPerson ? chosenPerson : null;
  const log = useLogPages(kind, person);
  const describe = useDescriber(activityLabels);
  const pages = log.data?.pages;
  const days = useMemo(
    () => groupByDay(pages && describe ? pages.flatMap(({ items }) => items.map(describe)) : [], new Date()),
    [pages, describe],
  );
  // Without the describer, `days` is empty even if entries have loaded, so this still counts as
  // loading and not as an empty log.
  const isLoading = log.isPending || !describe;
  return {
    canViewAll,
    companyName,
    kinds: activityKinds,
    kind,
    setKind,
    people: (choosesPerson && members ? members : []).map((member) => ({
      id: member.userId,
      name: memberName(member),
    })),
    person,
    setPerson,
    days,
    isLoading,
    isEmpty: !isLoading && days.length === 0,
    ...serviceFailure(log.error),
    retry: () => void log.refetch(),
    hasMore: !isLoading && log.hasNextPage,
    loadingMore: log.isFetchingNextPage,
    loadMore: log.loadMore,
  };
}
