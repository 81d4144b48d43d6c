import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { useAfterUpload } from '../run/useAfterUpload';
import type { GstFixes } from './gstFixes';

/** A save that changed nothing, or was uploaded before it was counted, is followed by no fall of the count. */
const UNSEEN_UPLOAD_MS = 2500;

/** The fixes that are written on this device, until a check that knows them has come back. */
export function useSavedFixes(recheck: () => Promise<boolean>, onKnown: (saved: GstFixes) => void) {
  const [saved, setSaved] = useState<GstFixes | null>(null);
  const pendingOnDevice = useAfterUpload(() => void refresh());
  const now = useRef({ saved, pendingOnDevice });
  useLayoutEffect(() => {
    now.current = { saved, pendingOnDevice };
  });

  async function refresh() {
    const answered = await recheck();
    // The answer knows nothing of a save that was made after it was asked for.
    if (!answered || !saved || now.current.saved !== saved || now.current.pendingOnDevice > 0) return;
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
