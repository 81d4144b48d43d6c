import { useEffect, useEffectEvent } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { showResult } from '../shared/editing/useAction';

/** Closes the sheet of a record that does not exist, e.g. because it was deleted meanwhile, and shows a message. */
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
