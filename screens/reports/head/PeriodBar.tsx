/*
 * Shows which period a report covers and lets the user change it, either a step at a time with the
 * arrows or in a sheet. The kind of report decides the caption, the text and the sheet together,
 * so the three always match. The period itself lives in the report model; only whether the sheet
 * is open is kept here.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { type T, useT } from '@/core/messages/useT';
import { dateText, fyOf, rangeText } from '@/features/reports/model/reportPeriods';
import type { ReportModel } from '@/features/reports/run/useReport';
import { Button } from '@/ui/controls/Button';
import { PickerField } from '@/ui/fields/PickerField';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { MonthsSheet } from '../sheets/MonthsSheet';
import { DateSheet, PeriodSheet, YearSheet } from '../sheets/PeriodSheet';

const barStyles = themed(({ colors, space }) => ({
  bar: { flexDirection: 'row', alignItems: 'flex-end' },
  middle: { flex: 1, gap: space[1] },
  caption: { color: colors.textMuted },
  // Moves the invisible padding of the arrow buttons past the page's edges, so that the arrows line up with the edges.
  before: { marginLeft: -space[3] },
  after: { marginRight: -space[3] },
}));

/**
 * The first matching kind wins, so a report marked both yearly and monthly is treated as yearly.
 * The sheets returned as `Picker` must all accept `report` and `onClose`, since the bar draws them
 * without knowing which one it has.
 */
function periodShown(report: ReportModel, t: T) {
  const { range } = report;
  if (report.yearly) return { caption: t('gstr9_financialYear'), text: fyOf(report.fy, 1).label, Picker: YearSheet };
  if (report.monthly) {
    // Cuts the first three characters, the day and its separator, from each date: DD/MM/YYYY
    // becomes MM/YYYY. This depends on `dateText` putting a two-digit day first.
    const text = [range.from, range.to].map((day) => dateText(day).slice(3)).join(' – ');
    return { caption: `${t('report_fromMonth')} – ${t('report_toMonth')}`, text, Picker: MonthsSheet };
  }
  if (report.usesDate) return { caption: t(report.dateLabel), text: dateText(report.date), Picker: DateSheet };
  // If the period's id is not in the list, the general message id stands in as the caption, and
  // the text still shows the actual range.
  const label = report.periods.find(({ id }) => id === report.period)?.label ?? 'report_period';
  return { caption: t(label), text: rangeText(range), Picker: PeriodSheet };
}

/** The report's period, between arrows that change to the previous and the next one. */
export function PeriodBar({ report }: { readonly report: ReportModel }) {
  const styles = useStyles(barStyles);
  const t = useT();
  // The sheet is mounted only while this is true, so each opening starts from the report's current
  // period and not from an earlier, abandoned choice.
  const [open, setOpen] = useState(false);
  const { caption, text, Picker } = periodShown(report, t);
  return (
    <View style={styles.bar}>
      <Button
        variant="ghost"
        icon="chevron-left"
        accessibilityLabel={t('report_prev')}
        style={styles.before}
        onPress={() => report.shift(-1)}
      />
      <View style={styles.middle}>
        <Text variant="caption" style={styles.caption}>
          {caption}
        </Text>
        <PickerField label={caption} value={text} onPress={() => setOpen(true)} />
      </View>
      <Button
        variant="ghost"
        icon="chevron-right"
        accessibilityLabel={t('report_next')}
        style={styles.after}
        onPress={() => report.shift(1)}
      />
      {open && <Picker report={report} onClose={() => setOpen(false)} />}
    </View>
  );
}
