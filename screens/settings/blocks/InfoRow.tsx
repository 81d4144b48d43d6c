import type { ReactNode } from 'react';
import { Platform, View } from 'react-native';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface InfoRowProps {
  readonly label: string;
  readonly value: ReactNode;
  /** For a code that is read out or compared sign by sign. */
  readonly mono?: boolean;
}

const infoStyles = themed(({ fontWeight, space }) => ({
  row: { alignItems: 'flex-start', gap: 2, paddingHorizontal: space[4], paddingVertical: space[3] },
  value: { maxWidth: '100%', fontWeight: fontWeight.medium },
  mono: { fontFamily: Platform.OS === 'ios' ? 'Menlo' : 'monospace', letterSpacing: 0.5 },
}));

/** One fact that cannot be changed here. */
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
