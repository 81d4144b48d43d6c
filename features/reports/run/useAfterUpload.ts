import { useEffect, useEffectEvent, useRef } from 'react';
import { useCompanyScope } from '@/core/company/companyContext';
import { useInFront } from '@/core/navigation/inFront';
import { useSyncIndicator } from '@/core/sync/syncIndicator';

/** Calls `then` whenever the changes that waited on this device have all reached the service. Gives their count. */
export function useAfterUpload(then: () => void): number {
  const { status } = useCompanyScope();
  const { pending } = useSyncIndicator();
  const inFront = useInFront();
  const waited = useRef(false);
  const uploaded = useEffectEvent(then);

  // Nothing is counted under another screen: a bill that was changed there would come and go unseen.
  useEffect(() => {
    if (inFront) return;
    return status.subscribe(() => {
      if (status.get().dataFlowStatus.uploading) waited.current = true;
    });
  }, [status, inFront]);

  useEffect(() => {
    if (pending > 0) waited.current = true;
    if (pending > 0 || !inFront || !waited.current) return;
    waited.current = false;
    uploaded();
  }, [pending, inFront]);
  return pending;
}
