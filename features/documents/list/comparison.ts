import { addDays, addMonths } from '@/core/calendar/calendar';
import type { MessageId, Values } from '@/core/messages/useT';
import { periodChange } from '@/domain/money/periodChange';
import { daysBetween } from '@/domain/shared/daysBetween';
import type { DateRange, PeriodId } from '../../shared/lists/periods';

/** The period that a list's period is compared with. */
export interface ComparisonPeriod {
  readonly from: string;
  readonly to: string;
  readonly label: MessageId;
  readonly values?: Values;
}

/**
 * Returns the same day one year earlier. This may be a 29 February that does not exist. It still works as the end of a
 * range, since dates are compared as texts.
 */
const yearBefore = (day: string) => `${Number(day.slice(0, 4)) - 1}${day.slice(4)}`;

export function previousPeriod(period: PeriodId, { from, to }: DateRange): ComparisonPeriod | null {
  if (!from || !to) return null;
  const first = `${from.slice(0, 8)}01`;
  const days = (count: number) => ({ from: addDays(from, -count), to: addDays(to, -count) });
  const months = (count: number) => ({ from: addMonths(first, -count), to: addDays(first, -1) });
  switch (period) {
    case 'today':
      return { ...days(1), label: 'stb_vsYesterday' };
    case 'week':
      return { ...days(7), label: 'stb_vsLastWeek' };
    case 'month':
      return { ...months(1), label: 'stb_vsLastMonth' };
    case 'last_month':
      // Noon, because a date without a time is parsed as midnight in UTC. In time zones west of UTC, that is still the
      // last day of the month before.
      return { ...months(1), label: 'stb_vsMonth', values: { month: new Date(`${months(1).from}T12:00:00`) } };
    case 'quarter':
      return { ...months(3), label: 'stb_vsLastQuarter' };
    case 'fy':
      return { from: yearBefore(from), to: yearBefore(to), label: 'stb_vsLastYear' };
    case 'custom':
      return to < from ? null : { ...days(daysBetween(from, to) + 1), label: 'stb_vsPreviousPeriod' };
    default:
      return null;
  }
}

const directions = {
  up: { direction: 'up', tone: 'success', icon: 'trending-up' },
  down: { direction: 'down', tone: 'danger', icon: 'trending-down' },
  flat: { direction: 'flat', tone: 'neutral', icon: 'minus' },
} as const;

export type ChangeView = ReturnType<typeof changeView>;

export function changeView(current: bigint, previous: bigint) {
  const percent = periodChange(current, previous);
  const moved = percent.startsWith('-') ? directions.down : directions.up;
  return { text: `${percent}%`, ...(percent === '0' ? directions.flat : moved) };
}
