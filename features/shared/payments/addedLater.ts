import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

/**
 * If the user adds money to a record from an earlier day, returns the date of that record, since the money gets the
 * same date. Returns null otherwise.
 */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor && day < todayIso() ? dmyDate(day) : null;
