/*
 * Builds the function that turns log entries into views for the screen and the history of a
 * record. It gathers the translations, role labels and item names first, and hands them to
 * `describeActivity` as lookups. The function keeps its identity until one of these inputs
 * changes, so callers can use it as a dependency of `useMemo`.
 */
import { useMemo } from 'react';
import { MasterRepository } from '@/data/items/masterRepository';
import type { ActivityEntry } from '../api/activity';
import { useCompanyData } from '../company/companyContext';
import { useRepoQuery } from '../company/useRepoQuery';
import { useT } from '../messages/useT';
import { useRoleOptions } from '../team/roleOptions';
import type { ActivityLabels } from './activityChanges';
import { type ActivityView, type DescribeOptions, describeActivity } from './describeActivity';

/**
 * Returns a function that describes an entry of the activity log in words, or null while the names and roles for these
 * texts are loading.
 */
export function useDescriber(activityLabels?: readonly ActivityLabels[]) {
  const t = useT();
  const { companyId } = useCompanyData();
  const { labelOf, read } = useRoleOptions();
  const { data: names, isLoading } = useRepoQuery(MasterRepository.namesQuery(companyId), MasterRepository.mapNames);
  const ready = !isLoading && !read.isLoading;
  return useMemo(() => {
    if (!ready) return null;
    const options: DescribeOptions = {
      roleLabel: (role, customRoleId) => role && labelOf({ role, customRoleId }),
      nameOf: (id) => names.get(id),
      activityLabels,
    };
    // Entries that were described before keep their view object when another page is added. The
    // map is made anew with the function, so no text in an old language or with old names is
    // reused.
    const described = new WeakMap<ActivityEntry, ActivityView>();
    return (entry: ActivityEntry) => {
      const view = described.get(entry) ?? describeActivity(entry, t, options);
      described.set(entry, view);
      return view;
    };
  }, [ready, t, labelOf, names, activityLabels]);
}
