import type { ReportParams } from '@/core/api/reports';
import { paths } from '@/core/navigation/paths';
import { isRealDay } from '@/domain/shared/dateShape';
import { isReportPeriod, type ReportPeriod, type ReportRange } from './reportPeriods';

export interface ReportLinkState extends ReportRange {
  readonly period: string;
  readonly date?: string | null;
  readonly filters?: ReportParams;
}

export interface ReportLinkPreset extends ReportRange {
  readonly period: ReportPeriod;
  readonly date?: string;
  readonly params: ReportParams;
}

const dateKeys = ['period', 'from', 'to', 'date'];

/** Builds a URL query of the pairs that have a value, in the given order. */
export const linkQuery = (pairs: readonly (readonly [string, string | null | undefined])[]): string =>
  pairs.flatMap(([key, value]) => (value ? `${encodeURIComponent(key)}=${encodeURIComponent(value)}` : [])).join('&');

export function reportLink(reportId: string, { period, from, to, date, filters = {} }: ReportLinkState): string {
  const chosen = Object.entries(filters).filter(([key]) => !dateKeys.includes(key));
  return `${paths.report(reportId)}?${linkQuery([...Object.entries({ period, from, to, date }), ...chosen])}`;
}

/** A parameter that occurs twice in a URL is parsed as an array. It counts as empty. */
const queryText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '');

/**
 * Reads a report's preset from the query of its URL. Returns null without two valid dates: the report then opens with
 * its defaults.
 */
export function reportOpenFromSearch(query: Readonly<Record<string, unknown>>): ReportLinkPreset | null {
  const [period = '', from = '', to = '', date = ''] = dateKeys.map((key) => queryText(query[key]));
  if (!isRealDay(from) || !isRealDay(to)) return null;
  const others = Object.entries(query)
    .map(([key, value]) => [key, queryText(value)] as const)
    .filter(([key, value]) => value && key !== 'settings' && !dateKeys.includes(key));
  return {
    period: isReportPeriod(period) ? period : 'custom',
    from,
    to,
    ...(isRealDay(date) && { date }),
    params: Object.fromEntries(others),
  };
}
