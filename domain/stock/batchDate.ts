import { isDateShaped } from '../shared/dateShape';

/** Whether a batch's dates are entered as a day, or only as a month. */
export type BatchDateForm = 'dd_mm_yy' | 'mm_yy';

/**
 * Converts a batch's date to the date that is stored. A date entered as a month is stored as the first day of that
 * month, so that the batch's id does not depend on the day that was picked.
 */
export function storedDate(text: string | null, form: BatchDateForm): string | null {
  const date = text?.trim();
  if (!date) return null;
  if (!isDateShaped(date)) throw new Error(`batch date must be YYYY-MM-DD: ${text}`);
  return form === 'mm_yy' ? `${date.slice(0, 8)}01` : date;
}

function lastDay(year: number, month: number): number {
  const leap = (year % 4 === 0 && year % 100 !== 0) || year % 400 === 0;
  if (month === 2) return leap ? 29 : 28;
  return [4, 6, 9, 11].includes(month) ? 30 : 31;
}

/** The last day on which a batch can be used. For a date entered as a month, this is the month's last day. */
export function expiresOn(text: string, form: BatchDateForm): string {
  const date = text.trim();
  if (!isDateShaped(date)) throw new Error(`expiry date must be YYYY-MM-DD: ${text}`);
  if (form === 'dd_mm_yy') return date;
  return `${date.slice(0, 8)}${lastDay(Number(date.slice(0, 4)), Number(date.slice(5, 7)))}`;
}

export function isExpired(expDate: string | null, form: BatchDateForm, today: string): boolean {
  return !!expDate?.trim() && expiresOn(expDate, form) < today.trim();
}
