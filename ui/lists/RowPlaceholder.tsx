import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';
import type { RowPlace } from './List';
import { useRowEdge } from './useRowEdge';

const placeholderStyles = themed(({ colors, radius, space }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    paddingHorizontal: space[4],
    backgroundColor: colors.surface,
  },
  block: { width: 40, height: 40, borderRadius: radius.sm, backgroundColor: colors.surfaceMuted },
  bars: { flex: 1, gap: space[2] },
  bar: { width: '55%', height: 12, borderRadius: radius.sm, backgroundColor: colors.surfaceMuted },
  short: { width: '35%' },
}));

/** Shown for a row that is not loaded yet. */
export function RowPlaceholder({ first, last, height = 72 }: Omit<RowPlace, 'index'> & { readonly height?: number }) {
  const styles = useStyles(placeholderStyles);
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      style={[useRowEdge(first, last), styles.row, { height }]}
    >
      <View style={styles.block} />
      <View style={styles.bars}>
        <View style={styles.bar} />
        <View style={[styles.bar, styles.short]} />
      </View>
    </View>
  );
}
