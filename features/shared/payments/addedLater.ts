import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

/**
 * When money is added to a stored record, it counts for the record's date, although it may have come later. Returns
 * that date for a note on the form, or null if no money was added or the date is not in the past.
 */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor && day < todayIso() ? dmyDate(day) : null;
