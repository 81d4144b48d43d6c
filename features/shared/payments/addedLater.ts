import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

/**
 * The day on which money counts that is added to what is stored, though it may have come since: it enters the cash of the
 * record's own day. Null where none is added, or that day is not over.
 */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor && day < todayIso() ? dmyDate(day) : null;
