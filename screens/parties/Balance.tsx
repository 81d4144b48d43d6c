import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { BalanceView } from '@/features/parties/balanceView';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

export const balanceTones = { receive: 'receivable', pay: 'payable', settled: 'plain' } as const;

const balanceStyles = themed(({ colors, fontWeight }) => ({
  column: { alignItems: 'flex-end' },
  amount: { fontWeight: fontWeight.semibold },
  receive: { color: colors.success },
  pay: { color: colors.danger },
}));

/** The balance of a party at the end of a row, with who owes whom. */
export function Balance({ balance: { side, value, label } }: { readonly balance: BalanceView }) {
  const styles = useStyles(balanceStyles);
  const t = useT();
  if (side === 'settled') return <Text variant="caption">{t(label)}</Text>;
  return (
    <View style={styles.column}>
      <AmountText value={value} tone={balanceTones[side]} style={styles.amount} />
      <Text variant="caption" style={styles[side]}>
        {t(label)}
      </Text>
    </View>
  );
}
