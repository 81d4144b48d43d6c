import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import type { CellView } from '@/features/reports/model/cellView';
import { catalogueLabel } from '@/features/reports/model/reportDefs';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { cellColor } from './cellLook';

export interface FilledCell extends CellView {
  readonly column: ReportColumnDef;
}

/** The cells of a row that have something to show. */
export const filledCells = (
  columns: readonly ReportColumnDef[],
  cell: (column: ReportColumnDef) => CellView,
): FilledCell[] => columns.map((column) => ({ column, ...cell(column) })).filter(({ text }) => text !== '');

interface FigureGridProps {
  readonly cells: readonly FilledCell[];
  readonly bold?: boolean;
  /** Without captions. */
  readonly bare?: boolean;
}

/** Two fit on a phone's line, and hold a hundred crore. A wide window takes six. */
const FIGURE_WIDTH = 140;

const gridStyles = themed(({ colors, fontWeight, space }) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: space[2] },
  // Cells of one width stand below those of the card above.
  cell: { width: '50%', maxWidth: FIGURE_WIDTH + space[3], justifyContent: 'flex-end', paddingRight: space[2] },
  caption: { color: colors.textMuted },
  value: { fontVariant: ['tabular-nums'] },
  bold: { fontWeight: fontWeight.semibold },
}));

export function FigureGrid({ cells, bold = false, bare = false }: FigureGridProps) {
  const styles = useStyles(gridStyles);
  const theme = useTheme();
  const t = useT();
  if (cells.length === 0) return null;
  return (
    <View style={styles.grid}>
      {cells.map(({ column, text, tone }) => (
        <View key={column.id} style={styles.cell}>
          {!bare && (
            <Text variant="caption" style={styles.caption}>
              {t(catalogueLabel(column.label))}
            </Text>
          )}
          <Text style={[styles.value, bold && styles.bold, { color: cellColor(theme, tone) }]}>{text}</Text>
        </View>
      ))}
    </View>
  );
}
