import { useEffect, useEffectEvent } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { showResult } from '../shared/editing/useAction';

/** Closes a record's sheet once the record is deleted, and shows a message. */
export function useCloseWhenGone(
  missing: boolean,
  onClose: () => void,
  message: PlainMessageId = 'parties_notFoundBody',
): void {
  const t = useT();
  const close = useEffectEvent(() => {
    showResult(t, { ok: false, message });
    onClose();
  });
  useEffect(() => {
    if (missing) close();
  }, [missing]);
}
