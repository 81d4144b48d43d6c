import { isDateShaped, isRealDay } from '@/domain/shared/dateShape';

/** The usual forms of a date in India: 25/12/2026, 25-12-26, 1.4.2026. A year such as 0026 is a typing error. */
const typedShape = /^(\d{1,2})[/.-](\d{1,2})[/.-]([1-9]\d{3}|\d{2})$/;

/**
 * Converts a typed date to its stored form. Anything that is not a date is returned unchanged, so that the form can
 * refuse it.
 */
export function storedDay(typed: string): string {
  const [, day = '', month = '', year = ''] = typedShape.exec(typed.trim()) ?? [];
  const iso = `${year.length === 2 ? '20' : ''}${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  return isRealDay(iso) ? iso : typed;
}

/** A stored date as its input box shows it. Half-typed text stays as it is. */
export const shownDay = (stored: string): string =>
  isDateShaped(stored) ? stored.split('-').reverse().join('/') : stored;
