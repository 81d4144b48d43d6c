import { Children, type ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';
import { useLargeText } from '../theme/useTextScale';

const sideStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', width: '100%', gap: space[3] },
  below: { flexDirection: 'column' },
  share: { flex: 1 },
}));

/** Puts two or three cards, fields or buttons side by side with equal widths. With large text they stack. */
export function SideBySide({ children }: { readonly children?: ReactNode }) {
  const styles = useStyles(sideStyles);
  const large = useLargeText();
  return (
    <View style={[styles.row, large && styles.below]}>
      {Children.map(children, (child) => child && <View style={!large && styles.share}>{child}</View>)}
    </View>
  );
}
