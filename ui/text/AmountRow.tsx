import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';
import { AmountText, type AmountTextProps } from './AmountText';
import { Text } from './Text';

interface AmountRowProps extends Pick<AmountTextProps, 'value' | 'tone' | 'size'> {
  readonly label: string;
}

const rowStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  label: { flex: 1 },
}));

/** A label on the left and an amount on the right, e.g. a line of a bill's totals. */
export function AmountRow({ label, ...amount }: AmountRowProps) {
  const styles = useStyles(rowStyles);
  return (
    <View style={styles.row}>
      <Text variant="muted" style={styles.label}>
        {label}
      </Text>
      <AmountText {...amount} />
    </View>
  );
}
