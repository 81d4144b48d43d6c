/*
 * Derives the state of a report's period controls from the stored choices and the calendar.
 * Setters for ranges and months go through `setRange`, while the others change a field or shift
 * the period.
 */
import type { ReportDef } from '@/domain/reports/reportDef';
import { catalogueLabel, hasParam, reportMonthly, reportParam, reportYearly } from '../model/reportDefs';
import { financialYears, monthEnd, type ReportPeriod, reportPeriods } from '../model/reportPeriods';
import { chosenFy, chosenRange, type ReportCalendar, type ReportChoices, shifted, withRange } from './reportChoices';

export const reportDateLabel = (def: ReportDef | null) =>
  catalogueLabel(reportParam(def, 'date')?.label ?? 'report_date');

/**
 * The chosen period or date of a report, and functions to change it. Each change builds on the latest state, so that
 * several quick taps all count.
 */
export function periodChoice(
  def: ReportDef | null,
  choices: ReportChoices,
  change: (next: (last: ReportChoices) => ReportChoices) => void,
  calendar: ReportCalendar,
) {
  // For display only. The setters work from `last`, as this range may be out of date after quick
  // taps.
  const range = chosenRange(def, choices, calendar);
  const usesDate = hasParam(def, 'date');
  const usesPeriod = hasParam(def, 'from');
  const setRange = (from: string, to: string) => change((last) => withRange(last, { from, to }));
  return {
    usesDate,
    usesPeriod,
    dated: usesDate || usesPeriod,
    monthly: reportMonthly(def),
    yearly: reportYearly(def),
    shift: (step: number) => change((last) => shifted(def, last, step, calendar)),

    periods: reportPeriods,
    period: choices.period,
    // Switching to a custom period starts from the range in effect, so the dates don't jump.
    setPeriod: (period: ReportPeriod) =>
      change((last) => (period === 'custom' ? withRange(last, chosenRange(def, last, calendar)) : { ...last, period })),
    range,
    setRange,

    dateLabel: reportDateLabel(def),
    date: choices.date,
    setDate: (date: string) => change((last) => ({ ...last, date })),

    months: { from: range.from.slice(0, 7), to: range.to.slice(0, 7) },
    // An end before the start gives the start month alone: from 2026-06 to 2026-04 becomes all of
    // June.
    setMonths: (from: string, to: string) => setRange(`${from}-01`, monthEnd(to < from ? from : to)),

    fyOptions: financialYears(calendar.today, calendar.fyStartMonth),
    fy: chosenFy(choices, calendar.fyStartMonth),
    setFy: (fy: number) => change((last) => ({ ...last, fy })),
  };
}
