import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { NetworkError } from '@/core/api/errors';
import type { ReportParams } from '@/core/api/reports';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { Perm } from '@/domain/company/permissions';
import { isRealDay } from '@/domain/shared/dateShape';
import type { ReportRange } from '../model/reportPeriods';
import { reportQueryOptions } from '../run/reportQueryOptions';

export interface GstReviewTarget extends ReportRange {
  readonly firmId: string | null;
}

interface CheckOptions {
  readonly unitsAsOthers?: boolean;
  readonly emptyStateIntra?: boolean;
  /** Keeps showing the last result until the one for changed options has arrived. */
  readonly keep?: boolean;
}

/** Lets the service check the data of GSTR-1 for errors. */
export function useGstCheck(target: GstReviewTarget | null, options: CheckOptions = {}) {
  const { unitsAsOthers = true, emptyStateIntra = true, keep = false } = options;
  const api = useApi();
  const { companyId } = useCompanyData();
  const allowed = useCan(Perm.reportsView);
  const { from = '', to = '', firmId } = target ?? {};
  const params: ReportParams = { from, to, ...(firmId && { firm_id: firmId }) };
  const dated = isRealDay(from) && isRealDay(to);
  const enabled = dated && allowed;
  const check = useQuery({
    ...reportQueryOptions,
    queryKey: ['gst-errors', companyId, params, unitsAsOthers, emptyStateIntra],
    queryFn: () => api.reviewGstErrors(companyId, 'gstr1', { params, unitsAsOthers, emptyStateIntra }),
    enabled,
    placeholderData: keep ? keepPreviousData : undefined,
  });
  const failure = enabled && !check.isFetching ? check.error : null;
  const offline = failure instanceof NetworkError;
  return {
    params,
    allowed,
    dated,
    review: (enabled && check.data) || null,
    loading: enabled && check.isPending,
    offline,
    failure: offline ? null : failure,
    /** Runs the check again. Returns true if the service has answered. */
    recheck: async () => enabled && (await check.refetch()).isSuccess,
  };
}
