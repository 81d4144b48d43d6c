import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { useAfterUpload } from '../run/useAfterUpload';
import type { GstFixes } from './gstFixes';

/**
 * After a save, GSTR-1 is normally checked again as soon as the corrections are uploaded. If no check has included them
 * after this time, one is started anyway, unless changes still wait for upload.
 */
const UNSEEN_UPLOAD_MS = 2500;

/**
 * The corrections saved on this device that the service's check does not include yet. Calls `onKnown` once the check
 * includes them.
 */
export function useSavedFixes(recheck: () => Promise<boolean>, onKnown: (saved: GstFixes) => void) {
  const [saved, setSaved] = useState<GstFixes | null>(null);
  const pendingOnDevice = useAfterUpload(() => void refresh());
  const latest = useRef({ saved, pendingOnDevice });
  useLayoutEffect(() => {
    latest.current = { saved, pendingOnDevice };
  });

  async function refresh() {
    const answered = await recheck();
    // Keeps the saved corrections if some of them may be missing in the result of the check: more were saved since the
    // check was requested, or changes still wait for upload.
    if (!answered || !saved || latest.current.saved !== saved || latest.current.pendingOnDevice > 0) return;
    setSaved(null);
    onKnown(saved);
  }

  const refreshUnlessWaiting = useEffectEvent(() => {
    if (pendingOnDevice === 0) void refresh();
  });
  useEffect(() => {
    if (!saved) return;
    const timer = setTimeout(() => refreshUnlessWaiting(), UNSEEN_UPLOAD_MS);
    return () => clearTimeout(timer);
  }, [saved]);

  return { saved, setSaved, pendingOnDevice, refresh };
}
