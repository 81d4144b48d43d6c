import type { ViewStyle } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';

const edgeStyles = themed(({ borderWidth, colors, radius }) => ({
  row: {
    borderLeftWidth: borderWidth,
    borderRightWidth: borderWidth,
    borderBottomWidth: borderWidth,
    borderColor: colors.border,
    overflow: 'hidden',
  },
  first: { borderTopWidth: borderWidth, borderTopLeftRadius: radius.lg, borderTopRightRadius: radius.lg },
  last: { borderBottomLeftRadius: radius.lg, borderBottomRightRadius: radius.lg },
}));

/** The border of one row. Together, the rows of a list look like one card. */
export function useRowEdge(first: boolean, last: boolean): readonly (ViewStyle | false)[] {
  const styles = useStyles(edgeStyles);
  return [styles.row, first && styles.first, last && styles.last];
}
