import { useCallback } from 'react';
import { useSaleSettings } from '../documents/saleSettings';
import { dmyDate } from '../values/dmyDate';
import type { Told } from './saveResult';

/** Tells that a stored record is in a locked period, and so can't be changed. Null if its date is not locked, or missing. */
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
