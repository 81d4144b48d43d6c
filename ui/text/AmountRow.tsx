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

/** One line of a sum: what it is on the left, how much on the right. */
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
