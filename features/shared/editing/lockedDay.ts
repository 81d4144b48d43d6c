import { useCallback } from 'react';
import { useSaleSettings } from '../documents/saleSettings';
import { dmyDate } from '../values/dmyDate';
import type { Told } from './saveResult';

/** Why nothing of a stored record's day can be changed any more; null while the day is open, or without one. */
export function useLockedDay(): (date: string | null | undefined) => Told | null {
  const { lockBefore } = useSaleSettings();
  return useCallback(
    (date) =>
      date && date < lockBefore
        ? { message: 'err_lockedDay', values: { date: dmyDate(date), lockDate: dmyDate(lockBefore) } }
        : null,
    [lockBefore],
  );
}
