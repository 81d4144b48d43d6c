import type { ReactNode } from 'react';
import { Platform, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface InfoRowProps {
  readonly label: string;
  readonly value: ReactNode;
  /** Uses a monospaced font: for codes that people read out or compare, e.g. a GSTIN. */
  readonly mono?: boolean;
}

const infoStyles = themed(({ fontWeight, space }) => ({
  row: { alignItems: 'flex-start', gap: 2, paddingHorizontal: space[4], paddingVertical: space[3] },
  value: { maxWidth: '100%', fontWeight: fontWeight.medium },
  mono: { fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace', letterSpacing: 0.5 },
}));

/** A fact that can't be changed here. */
export function InfoRow({ label, value, mono }: InfoRowProps) {
  const styles = useStyles(infoStyles);
  return (
    <View style={styles.row}>
      <Text variant="caption">{label}</Text>
      {typeof value === 'string' ? (
        <Text selectable style={[styles.value, mono && styles.mono]}>
          {value}
        </Text>
      ) : (
        value
      )}
    </View>
  );
}
