import { isDateShaped, isRealDay } from '@/domain/shared/dateShape';

/** As India writes a day: 25/12/2026, 25-12-26, 1.4.2026. A year below 1000 is a slip of the finger. */
const typedShape = /^(\d{1,2})[/.-](\d{1,2})[/.-]([1-9]\d{3}|\d{2})$/;

/** The stored form of a day that was typed. What is no real day comes back as it is, for the form to refuse. */
export function storedDay(typed: string): string {
  const [, day = '', month = '', year = ''] = typedShape.exec(typed.trim()) ?? [];
  const iso = `${year.length === 2 ? '20' : ''}${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`;
  return isRealDay(iso) ? iso : typed;
}

/** A stored day as its box shows it. What is only half typed stays as it is. */
export const shownDay = (stored: string): string =>
  isDateShaped(stored) ? stored.split('-').reverse().join('/') : stored;
