import { addDays, addMonths } from '@/core/calendar/calendar';
import type { PlainMessageId } from '@/core/messages/useT';

export { addDays };

/** The first and the last date. Null means no limit on that side. */
export interface DateRange {
  readonly from: string | null;
  readonly to: string | null;
}

/** The first day of a report on all records, since a report needs a start date. Older records are left out. */
export const EARLIEST_DAY = '2000-01-01';

export type PeriodId = 'today' | 'week' | 'month' | 'last_month' | 'quarter' | 'fy' | 'all' | 'custom';

export const periodOptions: readonly { readonly id: PeriodId; readonly label: PlainMessageId }[] = [
  { id: 'today', label: 'sales_periodToday' },
  { id: 'week', label: 'sales_periodWeek' },
  { id: 'month', label: 'sales_periodMonth' },
  { id: 'last_month', label: 'report_periodLastMonth' },
  { id: 'quarter', label: 'sales_periodQuarter' },
  { id: 'fy', label: 'sales_periodFy' },
  { id: 'all', label: 'sales_periodAll' },
  { id: 'custom', label: 'sales_periodCustom' },
];

const unlimited: DateRange = { from: null, to: null };

/** A range of `count` whole months, which begins `offset` months after the month of `day`. */
function months(day: string, offset: number, count: number): DateRange {
  const from = addMonths(`${day.slice(0, 8)}01`, offset);
  return { from, to: addDays(addMonths(from, count), -1) };
}

/**
 * The dates of a period. Weeks begin on Monday. Quarters are those of the calendar year, whatever the financial year
 * is.
 */
export function periodBounds(
  period: PeriodId,
  today: string,
  fyStartMonth: number,
  custom: DateRange = unlimited,
): DateRange {
  const month = Number(today.slice(5, 7));
  switch (period) {
    case 'today':
      return { from: today, to: today };
    case 'week': {
      const sinceMonday = (new Date(today).getUTCDay() + 6) % 7;
      return { from: addDays(today, -sinceMonday), to: addDays(today, 6 - sinceMonday) };
    }
    case 'month':
      return months(today, 0, 1);
    case 'last_month':
      return months(today, -1, 1);
    case 'quarter':
      return months(today, -((month - 1) % 3), 3);
    case 'fy':
      return months(today, -((month - fyStartMonth + 12) % 12), 12);
    case 'custom':
      return custom;
    default:
      return unlimited;
  }
}

/** The period to which a list must change to show a document that was just saved. Null if the list shows it already. */
export function periodToReveal(
  current: PeriodId,
  date: string,
  today: string,
  fyStartMonth: number,
  custom?: DateRange,
): PeriodId | null {
  const shows = (period: PeriodId) => {
    const { from, to } = periodBounds(period, today, fyStartMonth, custom);
    return (from === null || from <= date) && (to === null || date <= to);
  };
  if (shows(current)) return null;
  return (['month', 'last_month', 'quarter', 'fy'] as const).find(shows) ?? 'all';
}
