import { addDays, addMonths, isoOf } from '@/core/calendar/calendar';
import type { PlainMessageId } from '@/core/messages/useT';
import { daysBetween } from '@/domain/shared/daysBetween';
import { periodBounds } from '../../shared/lists/periods';
import { dmyDate } from '../../shared/values/dmyDate';

/** The period of a report. Unlike the period of a list, it always has both dates. */
export interface ReportRange {
  readonly from: string;
  readonly to: string;
}

export const reportPeriods = [
  { id: 'today', label: 'sales_periodToday' },
  { id: 'yesterday', label: 'report_periodYesterday' },
  { id: 'week', label: 'sales_periodWeek' },
  { id: 'month', label: 'sales_periodMonth' },
  { id: 'last_month', label: 'report_periodLastMonth' },
  { id: 'quarter', label: 'sales_periodQuarter' },
  { id: 'fy', label: 'sales_periodFy' },
  { id: 'last_fy', label: 'report_periodLastFy' },
  { id: 'custom', label: 'sales_periodCustom' },
] as const satisfies readonly { id: string; label: PlainMessageId }[];

export type ReportPeriod = (typeof reportPeriods)[number]['id'];

export const isReportPeriod = (id: string): id is ReportPeriod => reportPeriods.some((period) => period.id === id);

export interface FinancialYear extends ReportRange {
  /** The calendar year in which the financial year starts. */
  readonly start: number;
  readonly label: string;
}

export const yearOf = (date: string): number => Number(date.slice(0, 4));
const monthOf = (date: string) => Number(date.slice(5, 7));

const wholeMonths = (from: string, count: number): ReportRange => ({ from, to: addDays(addMonths(from, count), -1) });

/** The last day of a month given as YYYY-MM. */
export function monthEnd(month: string): string {
  const [y, m] = month.split('-').map(Number);
  return wholeMonths(isoOf({ y: y || 2000, m: m || 1, d: 1 }), 1).to;
}

export const fyStartOf = (date: string, fyStartMonth: number): number =>
  yearOf(date) - (monthOf(date) < fyStartMonth ? 1 : 0);

export const fyOf = (start: number, fyStartMonth: number): FinancialYear => ({
  start,
  label: `${start}-${start + 1}`,
  ...wholeMonths(isoOf({ y: start, m: fyStartMonth, d: 1 }), 12),
});

/** The current financial year and the `count` years before it, newest first. */
export const financialYears = (today: string, fyStartMonth: number, count = 5): FinancialYear[] =>
  Array.from({ length: count + 1 }, (_, back) => fyOf(fyStartOf(today, fyStartMonth) - back, fyStartMonth));

export function reportPeriodBounds(
  period: string,
  today: string,
  fyStartMonth: number,
  custom: ReportRange | null = null,
): ReportRange | null {
  if (!isReportPeriod(period)) return null;
  if (period === 'custom') return custom;
  if (period === 'yesterday') return reportPeriodBounds('today', addDays(today, -1), fyStartMonth);
  if (period === 'last_fy') return reportPeriodBounds('fy', addMonths(today, -12), fyStartMonth);
  const { from, to } = periodBounds(period, today, fyStartMonth);
  return from && to ? { from, to } : null;
}

/**
 * Moves a period by `step` times its own length, e.g. -1 for the period before it. Whole months are counted in months,
 * any other period in days.
 */
export function shiftPeriod(from: string, to: string, step: number): ReportRange {
  if (from.endsWith('-01') && to === monthEnd(to.slice(0, 7))) {
    const months = 12 * (yearOf(to) - yearOf(from)) + monthOf(to) - monthOf(from) + 1;
    return wholeMonths(addMonths(from, step * months), months);
  }
  const days = step * (daysBetween(from, to) + 1);
  return { from: addDays(from, days), to: addDays(to, days) };
}

export const dateText = dmyDate;

export const rangeText = ({ from, to }: ReportRange): string => `${dateText(from)} – ${dateText(to)}`;
