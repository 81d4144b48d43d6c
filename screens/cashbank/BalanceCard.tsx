import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Card } from '@/ui/page/Card';
import { themed, useStyles } from '@/ui/theme/useStyles';

const cardStyles = themed(({ space }) => ({
  card: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space[3] },
  // Beside the buttons, the figures take nearly all the free width.
  figures: { flexGrow: 1000, flexShrink: 1, flexBasis: 280 },
  buttons: { flexGrow: 1, flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: space[2] },
}));

export const cardButton = { flexGrow: 1 } as const;

/** The balance of a bank account or of the cash in hand, with buttons for it. */
export function BalanceCard({ children, buttons }: { readonly children: ReactNode; readonly buttons?: ReactNode }) {
  const styles = useStyles(cardStyles);
  return (
    <Card style={styles.card}>
      <View style={styles.figures}>{children}</View>
      {buttons && <View style={styles.buttons}>{buttons}</View>}
    </Card>
  );
}
