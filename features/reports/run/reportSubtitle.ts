import type { ReportParams } from '@/core/api/reports';
import type { PlainMessageId, T } from '@/core/messages/useT';
import type { ReportDef } from '@/domain/reports/reportDef';
import { dateText, rangeText } from '../model/reportPeriods';
import { reportViewLabel } from '../model/reportViews';
import { reportDateLabel } from './periodChoice';
import { controlValueText, type ReportControl } from './reportControls';

export interface SubtitleParts {
  readonly def: ReportDef;
  readonly params: ReportParams;
  /**
   * True if another screen, e.g. a list of sales, prints or exports the report. The subtitle then leaves out the period
   * and the view.
   */
  readonly lazy: boolean;
  readonly names: Readonly<Record<'party' | 'item' | 'godown' | 'firm', string | undefined>>;
  readonly controls: readonly ReportControl[];
  readonly filterTexts: readonly string[];
}

/** The period and the filters of a report in one line, for printouts and Excel files. */
export function reportSubtitle({ def, params, lazy, names, controls, filterTexts }: SubtitleParts, t: T): string {
  const { date, from, to, view } = params;
  const pair = (label: PlainMessageId, value: string | undefined) => value && `${t(label)}: ${value}`;
  const controlText = (control: ReportControl) =>
    control.kind === 'toggle' ? control.value && t(control.label) : pair(control.label, controlValueText(control));
  const parts = [
    date && `${t(reportDateLabel(def))} ${dateText(date)}`,
    !lazy && from && to && rangeText({ from, to }),
    pair('report_col_party', names.party),
    pair('report_col_item', names.item),
    ...controls.map(controlText),
    pair('godown', names.godown),
    pair('firm_filter', names.firm),
    !lazy && view && t(reportViewLabel(def, view)),
    ...filterTexts,
  ];
  return parts.filter(Boolean).join(' · ');
}
