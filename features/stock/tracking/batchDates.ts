import type { PickerMode } from '@/core/calendar/calendar';
import { storedDay } from '@/core/calendar/typedDay';
import { isDateShaped, isRealDay } from '@/domain/shared/dateShape';
import { type BatchDateForm, storedDate } from '@/domain/stock/batchDate';
import { dmyDate } from '../../shared/values/dmyDate';

const monthAndYear = /^\d{1,2}[/.-](\d{2}|\d{4})$/;

/** Some packs show only month and year. Such a date is read as the first day of the month. */
function isoOfTyped(typed: string, form: BatchDateForm): string {
  if (form === 'dd_mm_yy') return storedDay(typed);
  return monthAndYear.test(typed) ? storedDay(`1/${typed}`) : '';
}

/** Converts a date as it is printed on a pack to its stored form. Returns null for a blank text. */
export function parseBatchDate(text: string, form: BatchDateForm): string | null | 'invalid' {
  const typed = text.trim();
  if (!typed) return null;
  const iso = isDateShaped(typed) ? typed : isoOfTyped(typed, form);
  // A year below 1000 is a typing error.
  return isRealDay(iso) && !iso.startsWith('0') ? storedDate(iso, form) : 'invalid';
}

/** Formats a stored date as 05/2026 or 17/05/2026. Empty if the text is not a stored date. */
export function formatBatchDate(date: string | null | undefined, form: BatchDateForm): string {
  const stored = date?.trim() ?? '';
  if (!isDateShaped(stored)) return '';
  return form === 'mm_yy' ? dmyDate(stored).slice(3) : dmyDate(stored);
}

export const batchDatePickMode = (form: BatchDateForm): PickerMode => (form === 'mm_yy' ? 'month' : 'day');

export const batchDatePickedText = (picked: string, form: BatchDateForm): string =>
  formatBatchDate(storedDate(picked, form), form);

/** Returns the stored date for an entered text, or null if the text is blank or invalid. */
export function batchDateSelected(text: string, form: BatchDateForm): string | null {
  const date = parseBatchDate(text, form);
  return date === 'invalid' ? null : date;
}
