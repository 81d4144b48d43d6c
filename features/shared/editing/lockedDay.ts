import { useCallback } from 'react';
import { useSaleSettings } from '../documents/saleSettings';
import { dmyDate } from '../values/dmyDate';
import type { UserMessage } from './saveResult';

/**
 * Returns a function that takes the date of a stored record. If the date is in a locked period, it returns the message
 * that the record can't be changed, or else null.
 */
export function useLockedDay(): (date: string | null | undefined) => UserMessage | null {
  const { lockBefore } = useSaleSettings();
  return useCallback(
    (date) => (date && date < lockBefore ? { message: 'err_lockedDay', values: { date: dmyDate(date) } } : null),
    [lockBefore],
  );
}
