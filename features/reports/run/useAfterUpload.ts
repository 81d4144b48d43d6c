import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useCompanyScope } from '@/core/company/companyContext';
import { useInFront } from '@/core/navigation/inFront';
import { useSyncIndicator } from '@/core/sync/syncIndicator';
import { useAfterUploads } from '@/core/sync/useAfterUploads';

/**
 * Calls `onUploaded` once this device's changes are uploaded and this screen is visible. Returns the number of changes
 * that still wait.
 */
export function useAfterUpload(onUploaded: () => void): number {
  const { status } = useCompanyScope();
  const { pending } = useSyncIndicator();
  const inFront = useInFront();
  const hadChanges = useRef(false);
  const notify = useEffectEvent(onUploaded);

  // Counts finished uploads. `pending` is not enough: it misses a quick upload, and is not updated while another screen
  // is on top.
  const [uploads, setUploads] = useState(0);
  useAfterUploads(() => {
    hadChanges.current = true;
    setUploads((last) => last + 1);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: `uploads` makes this run after each upload
  useEffect(() => {
    if (pending > 0) hadChanges.current = true;
    if (pending > 0 || !inFront || !hadChanges.current || status.get().dataFlowStatus.uploading) return;
    hadChanges.current = false;
    notify();
  }, [pending, inFront, status, uploads]);
  return pending;
}
