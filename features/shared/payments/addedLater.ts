import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

/**
 * Returns the date of a stored document or payment if it is before today and the user raises the amount paid. The form
 * then notes that the added money gets this date, too. Returns null otherwise.
 */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor && day < todayIso() ? dmyDate(day) : null;
