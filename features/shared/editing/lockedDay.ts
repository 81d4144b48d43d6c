import { useCallback } from 'react';
import { useSaleSettings } from '../documents/saleSettings';
import { dmyDate } from '../values/dmyDate';
import type { Told } from './saveResult';

/** Why nothing of a day can be changed any more. */
export const lockedDayTold = (date: string, lockDate: string): Told => ({
  message: 'err_lockedDay',
  values: { date: dmyDate(date), lockDate: dmyDate(lockDate) },
});

/** The same for the day of a stored record, before anything is tried; null while the day is open, or without one. */
export function useLockedDay(): (date: string | null | undefined) => Told | null {
  const { lockBefore } = useSaleSettings();
  return useCallback((date) => (date && date < lockBefore ? lockedDayTold(date, lockBefore) : null), [lockBefore]);
}
