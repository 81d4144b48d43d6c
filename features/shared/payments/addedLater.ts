import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

/** Returns the date that the added money will get if the record is from an earlier day, or else null. */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor && day < todayIso() ? dmyDate(day) : null;
