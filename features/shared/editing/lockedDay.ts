import { useCallback } from 'react';
import { useSaleSettings } from '../documents/saleSettings';
import { dmyDate } from '../values/dmyDate';
import type { UserMessage } from './saveResult';

/**
 * The returned function checks the date of a stored record. It returns a message if this date is in a locked period, or
 * else null.
 */
export function useLockedDay(): (date: string | null | undefined) => UserMessage | null {
  const { lockBefore } = useSaleSettings();
  return useCallback(
    (date) =>
      date && date < lockBefore
        ? { message: 'err_lockedDay', values: { date: dmyDate(date), open: dmyDate(lockBefore) } }
        : null,
    [lockBefore],
  );
}
