import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

/**
 * Returns a stored record's date if money is added to it on a later day, or else null. The form shows this date,
 * because the added money will be dated on it, too.
 */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor && day < todayIso() ? dmyDate(day) : null;
