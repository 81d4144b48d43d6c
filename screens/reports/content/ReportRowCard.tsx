import { memo } from 'react';
import { View } from 'react-native';
import type { ReportRow } from '@/core/api/reports';
import { useT } from '@/core/messages/useT';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { gstSectionNotes } from '@/features/reports/model/gstLabels';
import { canOpenRow } from '@/features/reports/model/rowTarget';
import { entryFor } from '@/features/reports/model/rowValues';
import type { ReportModel } from '@/features/reports/run/useReport';
import { Touchable } from '@/ui/controls/Touchable';
import { Card } from '@/ui/page/Card';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { cellColor } from './cellLook';
import { FigureGrid, filledCells } from './FigureGrid';

interface CellsProps extends Pick<ReportModel, 'cell'> {
  readonly row: ReportRow;
  readonly columns: readonly ReportColumnDef[];
}

const IN_HEADING = 3;

const cardStyles = themed(({ colors, fontSize, space }) => ({
  card: { gap: space[2], padding: space[3] },
  pressed: { backgroundColor: colors.surfaceMuted },
  total: { backgroundColor: colors.surfaceMuted, borderColor: colors.borderStrong },
  top: { flexDirection: 'row', alignItems: 'flex-start', gap: space[2] },
  texts: { flex: 1 },
  heading: { fontSize: fontSize.body },
}));

/** One row of a report: its texts on top, its figures below. */
export const ReportRowCard = memo(function ReportRowCard(props: CellsProps & Pick<ReportModel, 'open'>) {
  const { row, columns, cell, open } = props;
  const styles = useStyles(cardStyles);
  const theme = useTheme();
  const t = useT();
  const note = entryFor(gstSectionNotes, row.gst_section);
  const cells = filledCells(columns, (column) => cell(column, row));
  const textCells = cells.filter(({ align }) => align !== 'end');
  const heading = textCells.slice(0, IN_HEADING).map(({ text }) => text);
  const opens = canOpenRow(row);

  const card = (pressed: boolean) => (
    <Card style={[styles.card, pressed && styles.pressed]}>
      {(textCells.length > 0 || opens) && (
        <View style={styles.top}>
          <View style={styles.texts}>
            <Text variant="heading" style={styles.heading}>
              {heading.join(' · ')}
            </Text>
            {textCells.length > IN_HEADING && (
              <Text variant="caption">
                {textCells.slice(IN_HEADING).map(({ column, text, tone = 'muted' }, at) => (
                  <Text key={column.id} variant="caption" style={{ color: cellColor(theme, tone) }}>
                    {at > 0 ? ` · ${text}` : text}
                  </Text>
                ))}
              </Text>
            )}
          </View>
          {opens && <Icon name="chevron-right" size={20} color={theme.colors.textSubtle} />}
        </View>
      )}
      {note && <Text variant="caption">{t(note)}</Text>}
      <FigureGrid cells={cells.filter(({ align }) => align === 'end')} />
    </Card>
  );
  if (!opens) return card(false);
  return (
    <Touchable accessibilityRole="button" onPress={() => open(row)}>
      {({ pressed }) => card(pressed)}
    </Touchable>
  );
});

export function TotalCard({ row, columns, cell }: CellsProps) {
  const styles = useStyles(cardStyles);
  const title = useT()('report_totalRow');
  const summedColumns = columns.filter(({ id }) => id in row);
  const cells = filledCells(summedColumns, (column) => cell(column, row));
  // All totals can be empty, e.g. in a bank statement without transactions.
  if (cells.length === 0) return null;
  return (
    <View role="group" aria-label={title}>
      <Card style={[styles.card, styles.total]}>
        <Text variant="heading" style={styles.heading}>
          {title}
        </Text>
        <FigureGrid bold cells={cells} />
      </Card>
    </View>
  );
}
