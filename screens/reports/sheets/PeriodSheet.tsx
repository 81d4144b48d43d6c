/*
 * Holds the sheets that set a report's period, single date or financial year, and the date field
 * and "Apply" button they are built from. Picking a named period or a year calls the report's
 * setter at once. Typed dates are kept as local drafts instead, and reach the report when "Apply"
 * is pressed. The draft is taken from the report on mount, so these sheets should be mounted anew
 * for each opening.
 */
import { type ReactNode, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { isRealDay } from '@/domain/shared/dateShape';
import { isReportPeriod } from '@/features/reports/model/reportPeriods';
import type { ReportModel } from '@/features/reports/run/useReport';
import { Button } from '@/ui/controls/Button';
import { DayInput } from '@/ui/fields/DayInput';
import { DAY_WIDTH, FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { SideBySide } from '@/ui/page/SideBySide';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Sheet } from '@/ui/sheets/Sheet';

/** Props of a sheet that is open while it is mounted. It starts with the report's current values each time. */
export interface ReportSheetProps {
  readonly report: ReportModel;
  readonly onClose: () => void;
}

/**
 * Ten characters. Shorter text is not marked as an error while the user is typing, but the sheets
 * test `isRealDay` at any length before they enable "Apply".
 */
const DAY_LENGTH = 'DD/MM/YYYY'.length;

interface DateInputProps {
  readonly label: string;
  readonly value: string;
  readonly onChange: (text: string) => void;
}

/** A date field. It shows an error only once a whole date has been typed. */
export function DateInput({ label, value, onChange }: DateInputProps) {
  return (
    <FieldWithHelp label={label}>
      <DayInput value={value} onChangeText={onChange} invalid={value.length >= DAY_LENGTH && !isRealDay(value)} />
    </FieldWithHelp>
  );
}

interface ApplyProps {
  /**
   * Optional, since a sheet such as `MonthsSheet` cannot hold an invalid draft.
   */
  readonly disabled?: boolean;
  readonly onApply: () => void;
  readonly onClose: () => void;
}

export function ApplyButton({ disabled, onApply, onClose }: ApplyProps) {
  const t = useT();
  // Passes on the draft first and then closes the sheet, so callers need not close it in
  // `onApply`.
  function apply() {
    onApply();
    onClose();
  }
  return (
    <SideBySide>
      <Button icon="check" label={t('apply')} disabled={disabled} onPress={apply} />
    </SideBySide>
  );
}

interface PeriodOptionsProps {
  readonly title: string;
  /**
   * Asks for just these three members, so a caller can pass a smaller object than a whole report
   * model.
   */
  readonly report: Pick<ReportModel, 'periods' | 'period' | 'setPeriod'>;
  readonly onClose: () => void;
  /**
   * Content shown along with the options, e.g. the two date fields of `PeriodSheet`.
   */
  readonly children?: ReactNode;
}

/** The periods that have a name, e.g. "This month". */
export function PeriodOptions({ title, report, onClose, children }: PeriodOptionsProps) {
  const t = useT();
  // A custom period needs dates and cannot be set by its id alone, so it is not offered as an
  // option. `PeriodSheet` covers it with its date fields.
  const named = report.periods.filter(({ id }) => id !== 'custom');
  // The sheet returns the picked id as plain text. `isReportPeriod` narrows it to a known period
  // before it is set, and any other text is ignored.
  return (
    <OptionSheet
      open
      title={title}
      options={named.map(({ id, label }) => ({ value: id, label: t(label) }))}
      value={report.period}
      onPick={(id) => isReportPeriod(id) && report.setPeriod(id)}
      onClose={onClose}
      extra={children}
    />
  );
}

/**
 * Offers two ways to set the period: a named one, which takes effect when picked, or two typed
 * dates, which take effect together through "Apply". Typing alone changes nothing in the report.
 */
export function PeriodSheet({ report, onClose }: ReportSheetProps) {
  const t = useT();
  // Both ends are separate drafts, and "Apply" stays disabled until each is a real day.
  const [from, setFrom] = useState(report.range.from);
  const [to, setTo] = useState(report.range.to);
  return (
    <PeriodOptions title={t('report_period')} report={report} onClose={onClose}>
      <FieldRow>
        <FieldCell width={DAY_WIDTH}>
          <DateInput label={t('report_from')} value={from} onChange={setFrom} />
        </FieldCell>
        <FieldCell width={DAY_WIDTH}>
          <DateInput label={t('report_to')} value={to} onChange={setTo} />
        </FieldCell>
      </FieldRow>
      <ApplyButton
        disabled={!isRealDay(from) || !isRealDay(to)}
        onApply={() => report.setRange(from, to)}
        onClose={onClose}
      />
    </PeriodOptions>
  );
}

export function DateSheet({ report, onClose }: ReportSheetProps) {
  // The report supplies this label, which serves as both the title of the sheet and the label of
  // its field.
  const label = useT()(report.dateLabel);
  const [date, setDate] = useState(report.date);
  const footer = <ApplyButton disabled={!isRealDay(date)} onApply={() => report.setDate(date)} onClose={onClose} />;
  return (
    <Sheet open title={label} footer={footer} onClose={onClose}>
      <DateInput label={label} value={date} onChange={setDate} />
    </Sheet>
  );
}

/**
 * The options hold text, so the starting year is converted on the way in and out: 2025 is offered
 * as '2025' and set as the number 2025 again. A pick is set directly, without an "Apply" button.
 */
export function YearSheet({ report, onClose }: ReportSheetProps) {
  return (
    <OptionSheet
      open
      title={useT()('gstr9_financialYear')}
      options={report.fyOptions.map(({ start, label }) => ({ value: String(start), label, icon: 'calendar' }))}
      value={String(report.fy)}
      onPick={(start) => report.setFy(Number(start))}
      onClose={onClose}
    />
  );
}
