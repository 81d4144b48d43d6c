import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import type { CellView } from '@/features/reports/model/cellView';
import { catalogueLabel } from '@/features/reports/model/reportDefs';
import { figureRoom } from '@/ui/text/figureRoom';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { cellColor } from './cellLook';

export interface FilledCell extends CellView {
  readonly column: ReportColumnDef;
}

/** The cells of a row that are not empty. */
export const filledCells = (
  columns: readonly ReportColumnDef[],
  cell: (column: ReportColumnDef) => CellView,
): FilledCell[] => columns.map((column) => ({ column, ...cell(column) })).filter(({ text }) => text !== '');

interface FigureGridProps {
  readonly cells: readonly FilledCell[];
  readonly bold?: boolean;
  /** Leaves out the captions. */
  readonly bare?: boolean;
}

/** Maximum width of a figure. On a phone, two figures fit on a line, and more in a wide window. */
const FIGURE_WIDTH = 150;

const gridStyles = themed(({ colors, fontWeight, space }) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', rowGap: space[2] },
  // With equal widths, the figures are aligned with those of the card above.
  cell: { width: '50%', maxWidth: FIGURE_WIDTH, justifyContent: 'flex-end', paddingLeft: space[2] },
  // Texts get a whole line: half a line is too narrow for a GSTIN or a firm's name.
  words: { width: '100%' },
  end: { textAlign: 'right' },
  start: {},
  caption: { color: colors.textMuted },
  value: { fontVariant: ['tabular-nums'] },
  bold: { fontWeight: fontWeight.semibold },
}));

export function FigureGrid({ cells, bold = false, bare = false }: FigureGridProps) {
  const styles = useStyles(gridStyles);
  const theme = useTheme();
  const t = useT();
  if (cells.length === 0) return null;
  // Keeps an amount on one line. Broken before its paise, it would look like another amount.
  const onOneLine = (text: string) => ({ minWidth: figureRoom(text, theme.space[2], theme.fontSize.body) });
  return (
    <View style={styles.grid}>
      {cells.map(({ column, text, tone, align }) => (
        <View key={column.id} style={align === 'end' ? [styles.cell, onOneLine(text)] : styles.words}>
          {!bare && (
            <Text variant="caption" style={[styles.caption, styles[align]]}>
              {t(catalogueLabel(column.label))}
            </Text>
          )}
          <Text style={[styles.value, styles[align], bold && styles.bold, { color: cellColor(theme, tone) }]}>
            {text}
          </Text>
        </View>
      ))}
    </View>
  );
}
