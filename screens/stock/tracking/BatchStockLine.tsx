import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface BatchStockLineProps {
  readonly batchNo: string;
  readonly facts: string;
  readonly stock: string | null;
  /** Shown between the batch number and the facts. */
  readonly children?: ReactNode;
}

const lineStyles = themed(({ colors, fontWeight, space }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  texts: { flex: 1 },
  number: { fontWeight: fontWeight.semibold },
  right: { alignItems: 'flex-end' },
  stock: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  short: { color: colors.danger },
}));

/**
 * Allows line breaks only between facts such as "Exp. Date 03/2027". If a date began a new line, it would seem to
 * belong to the label after it.
 */
const unbroken = (facts: string) =>
  facts
    .split(' · ')
    .map((fact) => fact.replaceAll(' ', '\u00a0'))
    .join(' · ');

/** A stored batch with its details and current stock. */
export function BatchStockLine({ batchNo, facts, stock, children }: BatchStockLineProps) {
  const styles = useStyles(lineStyles);
  const t = useT();
  return (
    <View style={styles.line}>
      <Icon name="layers" size={20} />
      <View style={styles.texts}>
        <Text style={styles.number}>{batchNo || '—'}</Text>
        {children}
        {facts !== '' && <Text variant="caption">{unbroken(facts)}</Text>}
      </View>
      <View style={styles.right}>
        <Text variant="caption">{t('bs_currentQty')}</Text>
        <Text style={[styles.stock, stock?.startsWith('-') && styles.short]}>{stock ?? '—'}</Text>
      </View>
    </View>
  );
}
