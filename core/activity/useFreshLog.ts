import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { Perm } from '@/domain/company/permissions';
import { retryUnlessOffline } from '../api/serviceReads';
import { usePermissions } from '../company/permissions';
import { useInFront } from '../navigation/inFront';
import { useAfterUploads } from '../sync/useAfterUploads';

/**
 * The rights by which the service cuts the log, for the key of a query: what was read with one of them must not stay on
 * screen when it is taken away.
 */
export const useLogRights = (): string => [Perm.activityViewAll, Perm.costView].filter(usePermissions().can).join();

/** The options of a query of the log. It asks again at each opening and after each upload: the edit just made must show. */
export function useFreshLog(queryKey: QueryKey, wanted = true) {
  const client = useQueryClient();
  const enabled = useInFront() && wanted;
  useAfterUploads(() => {
    if (!enabled) return;
    // An answer that is on its way was read before the upload.
    const filter = { queryKey, exact: true };
    void client.cancelQueries(filter).then(() => client.refetchQueries(filter, { cancelRefetch: false }));
  });
  return { queryKey, enabled, staleTime: 0, retry: retryUnlessOffline };
}
