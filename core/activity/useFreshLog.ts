import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { Perm } from '@/domain/company/permissions';
import { retryUnlessOffline } from '../api/serviceReads';
import { usePermissions } from '../company/permissions';
import { useInFront } from '../navigation/inFront';
import { useAfterUploads } from '../sync/useAfterUploads';

/**
 * The rights on which the service's answer depends. They are part of the query key, so that entries loaded with a right
 * disappear when the right is taken away.
 */
export const useLogRights = (): string => [Perm.activityViewAll, Perm.costView].filter(usePermissions().can).join();

/**
 * Query options for the activity log. It is loaded again at each opening and after each upload, so that the user's
 * latest edit is in it.
 */
export function useFreshLog(queryKey: QueryKey, wanted = true) {
  const client = useQueryClient();
  const enabled = useInFront() && wanted;
  useAfterUploads(() => {
    if (!enabled) return;
    // Cancels a request that is already running, because it may have read the log before this upload.
    const filter = { queryKey, exact: true };
    void client.cancelQueries(filter).then(() => client.refetchQueries(filter, { cancelRefetch: false }));
  });
  return { queryKey, enabled, staleTime: 0, retry: retryUnlessOffline };
}
