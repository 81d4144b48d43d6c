import { todayIso } from '@/core/calendar/calendar';
import { dmyDate } from '../values/dmyDate';

const ifPast = (day: string): string | null => (day < todayIso() ? dmyDate(day) : null);

/**
 * Returns the date of a stored document or payment if it is before today and the user raises the amount paid. The form
 * then notes that the added money gets this date, too. Returns null otherwise.
 */
export const addedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor > storedMinor ? ifPast(day) : null;

/** Like `addedLater`, for money that is paid back because a document is made smaller. */
export const refundedLater = (day: string, storedMinor: bigint, nowMinor: bigint): string | null =>
  nowMinor < storedMinor ? ifPast(day) : null;
