import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

/**
 * If the user raises the amount paid on a stored document or payment that is dated before today, returns the record's
 * date for a note in the form: the added money gets this date, too. Returns null otherwise.
 */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor && day < todayIso() ? dmyDate(day) : null;
