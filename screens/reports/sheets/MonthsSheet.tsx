/*
 * Lets the user choose a range of months by setting one end at a time on a grid of twelve months.
 * The switch at the top selects the end being edited, and the arrows change the year shown. Months
 * are texts such as 2026-06, which sort in order of time, so ranges are checked by comparing
 * texts. The range stays a local draft until "Apply" writes it to the report.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { yearOf } from '@/features/reports/model/reportPeriods';
import { Button } from '@/ui/controls/Button';
import { Segmented } from '@/ui/controls/Segmented';
import { Touchable } from '@/ui/controls/Touchable';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { ApplyButton, type ReportSheetProps } from './PeriodSheet';

const ends = ['from', 'to'] as const;
type End = (typeof ends)[number];

const endLabels = { from: 'report_fromMonth', to: 'report_toMonth' } as const;
/**
 * The texts '01' to '12'. The leading zero is essential: without it, '2026-9' would sort after
 * '2026-10'.
 */
const monthNumbers = Array.from({ length: 12 }, (_, at) => String(at + 1).padStart(2, '0'));

const monthStyles = themed(({ colors, radius, space, target }) => ({
  year: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
  month: {
    flexGrow: 1,
    flexBasis: '30%',
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: target.min,
    borderWidth: 2,
    borderColor: 'transparent',
    borderRadius: radius.md,
  },
  within: { backgroundColor: colors.primarySoft },
  withinText: { color: colors.onPrimarySoft },
  selected: { borderColor: colors.primary },
}));

/** Chooses the first and last month of a GST return. */
export function MonthsSheet({ report, onClose }: ReportSheetProps) {
  const styles = useStyles(monthStyles);
  const t = useT();
  const [months, setMonths] = useState(report.months);
  const [end, setEnd] = useState<End>('from');
  // The year shown in the grid. It is separate from the chosen months, so paging through the years
  // changes no choice.
  const [year, setYear] = useState(yearOf(months.from));
  const { from, to } = months;
  const names = t('report_monthNames').split(',');
  // For 2026-06, `slice(5)` gives '06', and the name is taken from index 5. If the translated list
  // is too short, the number itself is shown.
  const nameOf = (month: string) => names[Number(month.slice(5)) - 1] ?? month.slice(5);
  const inWords = (month: string) => `${nameOf(month)} ${yearOf(month)}`;

  // Also turns the grid to the year of that end, so that its chosen month is visible.
  function choose(next: End) {
    setEnd(next);
    setYear(yearOf(months[next]));
  }
  // Sets the end being edited and keeps `from` no later than `to`. With May to July chosen,
  // picking September as the first month gives September to September, while picking June gives
  // June to July.
  function pick(month: string) {
    // If the range would run backwards, the other end moves to the picked month.
    if (end === 'from') setMonths({ from: month, to: month > to ? month : to });
    else setMonths({ from: month < from ? month : from, to: month });
    // After the first month the user usually needs the last, so the next press sets that one.
    // Picking a last month leaves the switch where it is.
    setEnd('to');
  }
  // Builds one arrow: -1 goes back a year and 1 goes forward. The accessibility label includes the
  // year it leads to, e.g. 2025 if 2026 is shown.
  const step = (by: number) => (
    <Button
      variant="ghost"
      icon={by < 0 ? 'chevron-left' : 'chevron-right'}
      accessibilityLabel={`${t(by < 0 ? 'report_prev' : 'report_next')} ${year + by}`}
      onPress={() => setYear(year + by)}
    />
  );

  // Needs no `disabled` condition, because `pick` cannot produce a range that runs backwards.
  // Closing without "Apply" discards the draft.
  const footer = <ApplyButton onApply={() => report.setMonths(from, to)} onClose={onClose} />;
  return (
    <Sheet open title={t('report_period')} footer={footer} onClose={onClose}>
      <Segmented
        label={t('report_period')}
        value={end}
        options={ends.map((id) => ({ id, label: `${t(endLabels[id])}\n${inWords(months[id])}` }))}
        onChange={choose}
      />
      <View style={styles.year}>
        {step(-1)}
        <Text variant="heading">{year}</Text>
        {step(1)}
      </View>
      <View accessibilityRole="radiogroup" accessibilityLabel={t(endLabels[end])} style={styles.grid}>
        {monthNumbers.map((number) => {
          const month = `${year}-${number}`;
          const checked = month === months[end];
          // Both ends are included, so a range of one month still has its background. Across years
          // the comparison holds too, since '2025-12' sorts before '2026-01'.
          const within = from <= month && month <= to;
          return (
            <Touchable
              key={number}
              accessibilityRole="radio"
              accessibilityLabel={inWords(month)}
              accessibilityState={{ checked }}
              onPress={() => pick(month)}
              style={[styles.month, within && styles.within, checked && styles.selected]}
            >
              <Text style={within && styles.withinText}>{nameOf(month)}</Text>
            </Touchable>
          );
        })}
      </View>
    </Sheet>
  );
}
