import type { ReportParams } from '@/core/api/reports';
import { addDays } from '@/core/calendar/calendar';
import type { ColumnFilters } from '@/data/store/columnFilter';
import type { ReportDef } from '@/domain/reports/reportDef';
import { hasParam, reportYearly } from '../model/reportDefs';
import { paramDefaults } from '../model/reportParams';
import {
  fyOf,
  fyStartOf,
  type ReportPeriod,
  type ReportRange,
  reportPeriodBounds,
  shiftPeriod,
} from '../model/reportPeriods';

/** Choices that a link or another screen makes before the report opens. */
export interface ReportPreset extends ReportRange {
  readonly params?: ReportParams;
  readonly period?: ReportPeriod;
  readonly date?: string;
  /** Applies only while this report is open. It is not saved as the user's preferred view. */
  readonly view?: string;
  readonly filters?: ColumnFilters;
  /** The report shows no rows: it is only printed or exported. */
  readonly lazy?: boolean;
  /** Ids of print options that are not offered. */
  readonly hideOptions?: readonly string[];
}

/** The user's choices for a report. The view is not included, since it is saved as a preference on the device. */
export interface ReportChoices {
  readonly period: ReportPeriod;
  readonly custom: ReportRange;
  readonly date: string;
  /** Start year of the chosen financial year. Null means the financial year of `custom.from`. */
  readonly fy: number | null;
  readonly filters: ReportParams;
}

export interface ReportCalendar {
  readonly today: string;
  readonly fyStartMonth: number;
}

export const openingChoices = (def: ReportDef | null, preset: ReportPreset | null, today: string): ReportChoices => ({
  period: preset ? (preset.period ?? 'custom') : 'month',
  custom: { from: preset?.from ?? today, to: preset?.to ?? today },
  date: preset?.date ?? today,
  fy: null,
  filters: { ...paramDefaults(def), ...preset?.params },
});

export const chosenFy = ({ fy, custom }: ReportChoices, fyStartMonth: number): number =>
  fy ?? fyStartOf(custom.from, fyStartMonth);

export function chosenRange(def: ReportDef | null, choices: ReportChoices, calendar: ReportCalendar): ReportRange {
  const { today, fyStartMonth } = calendar;
  const { from, to } = reportYearly(def)
    ? fyOf(chosenFy(choices, fyStartMonth), fyStartMonth)
    : (reportPeriodBounds(choices.period, today, fyStartMonth) ?? choices.custom);
  return { from, to };
}

export const withRange = (choices: ReportChoices, { from, to }: ReportRange): ReportChoices => ({
  ...choices,
  period: 'custom',
  custom: { from, to: to < from ? from : to },
});

/** Moves the report by `step` financial years, days or periods, whichever it uses. */
export function shifted(
  def: ReportDef | null,
  choices: ReportChoices,
  step: number,
  calendar: ReportCalendar,
): ReportChoices {
  if (reportYearly(def)) return { ...choices, fy: chosenFy(choices, calendar.fyStartMonth) + step };
  if (hasParam(def, 'date')) return { ...choices, date: addDays(choices.date, step) };
  const { from, to } = chosenRange(def, choices, calendar);
  return withRange(choices, shiftPeriod(from, to, step));
}
