import {
  type GstErrorTab,
  gstErrorCount,
  gstErrorsPath,
  gstErrorTabLabels,
  gstErrorTabs,
  needsLook,
} from './gstErrors';
import { type GstReviewTarget, useGstCheck } from './useGstCheck';

export type GstErrorsBarModel = ReturnType<typeof useGstErrorsBar>;

/** The number of GSTR-1 errors in each group, with links to the review. */
export function useGstErrorsBar(
  target: GstReviewTarget | null,
  { navigate }: { readonly navigate?: (path: string) => void } = {},
) {
  const { params, review, loading, offline, failure, recheck } = useGstCheck(target);
  const open = (tab: GstErrorTab = 'business') => navigate?.(gstErrorsPath(params, tab));
  return {
    shown: target !== null,
    loading,
    unavailable: failure !== null,
    offline,
    chips: gstErrorTabs.map((tab) => {
      const count = gstErrorCount(review?.counts, tab);
      return { tab, label: gstErrorTabLabels[tab].chip, count, ok: review !== null && !needsLook(review, tab) };
    }),
    total: gstErrorCount(review?.counts, 'total'),
    open,
    seeAll: () => open(),
    refresh: () => void recheck(),
  };
}
