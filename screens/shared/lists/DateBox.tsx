import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

export const DATE_BOX_WIDTH = 44;

const boxStyles = themed(({ colors, fontWeight, radius, space }) => ({
  box: {
    minWidth: DATE_BOX_WIDTH,
    alignItems: 'center',
    padding: space[1],
    borderRadius: radius.sm,
    backgroundColor: colors.surfaceMuted,
  },
  month: { fontSize: 11, lineHeight: 14, fontWeight: fontWeight.semibold, color: colors.textMuted },
  day: { lineHeight: 22, fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
}));

/** Day and month of a row in a list, drawn like a calendar page. */
export function DateBox({ date }: { readonly date: string }) {
  const styles = useStyles(boxStyles);
  // The month names are our own texts, because phones and browsers shorten September differently in Indian English.
  const months = useT()('dp_monthsShort').split(',');
  return (
    <View style={styles.box}>
      <Text style={styles.month}>{months[Number(date.slice(5, 7)) - 1]}</Text>
      <Text style={styles.day}>{Number(date.slice(8, 10))}</Text>
    </View>
  );
}
