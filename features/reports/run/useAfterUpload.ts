import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useCompanyScope } from '@/core/company/companyContext';
import { useInFront } from '@/core/navigation/inFront';
import { useSyncIndicator } from '@/core/sync/syncIndicator';
import { useAfterUploads } from '@/core/sync/useAfterUploads';

/**
 * Calls `then` whenever the changes that waited on this device have all reached the service; under another screen, on the
 * return. Gives their count.
 */
export function useAfterUpload(then: () => void): number {
  const { status } = useCompanyScope();
  const { pending } = useSyncIndicator();
  const inFront = useInFront();
  const waited = useRef(false);
  const uploaded = useEffectEvent(then);

  // The count misses a quick upload, and is not kept up under another screen.
  const [uploads, setUploads] = useState(0);
  useAfterUploads(() => {
    waited.current = true;
    setUploads((last) => last + 1);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the end of each upload is a moment to look again
  useEffect(() => {
    if (pending > 0) waited.current = true;
    if (pending > 0 || !inFront || !waited.current || status.get().dataFlowStatus.uploading) return;
    waited.current = false;
    uploaded();
  }, [pending, inFront, status, uploads]);
  return pending;
}
