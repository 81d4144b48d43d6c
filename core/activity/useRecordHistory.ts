/*
 * Loads a short list of log entries about one record and describes them for display. It shares the
 * loading rules of `useFreshLog` and the texts of `useDescriber` with the activity screen, but
 * asks for a single page and ignores `nextBefore`.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo } from 'react';
import { serviceFailure } from '../api/serviceReads';
import { useApi } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import type { ActivityLabels } from './activityChanges';
import { useDescriber } from './useDescriber';
import { useFreshLog, useLogRights } from './useFreshLog';

export type RecordHistoryModel = ReturnType<typeof useRecordHistory>;

/** The newest log entries about one record. Loads nothing if `rowId` is null. */
export function useRecordHistory(rowId: string | null, limit = 8, activityLabels?: readonly ActivityLabels[]) {
  const api = useApi();
  const { companyId } = useCompanyData();
  const rights = useLogRights();
  const enabled = Boolean(rowId);
  const { data, error, isPending, refetch } = useQuery({
    ...useFreshLog(['activity', companyId, 'row', rowId, limit, rights], enabled),
    queryFn: () => api.listActivity(companyId, { rowId, limit }),
  });
  const describe = useDescriber(activityLabels);
  const items = useMemo(() => (data && describe ? data.items.map(describe) : []), [data, describe]);
  // A query that is not enabled stays pending. Without the check of `enabled`, a record without an
  // id would seem to load forever.
  return {
    items,
    enabled,
    isLoading: enabled && (isPending || !describe),
    ...serviceFailure(error),
    retry: () => void refetch(),
  };
}
