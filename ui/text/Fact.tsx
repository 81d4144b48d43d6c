import type { ReactNode } from 'react';
import { View } from 'react-native';
import { themed, useStyles } from '../theme/useStyles';
import { Text } from './Text';

interface FactProps {
  readonly label: string;
  readonly value?: string | null;
  /** Shown instead of `value`. */
  readonly children?: ReactNode;
}

const factStyles = themed(({ colors, space }) => ({
  line: { flexDirection: 'row', gap: space[3] },
  label: { width: 130 },
  value: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: space[1] },
  // Without this a browser makes the text as wide as its longest word. An email address would not wrap.
  text: { flexShrink: 1, minWidth: 0 },
  none: { color: colors.textSubtle },
}));

/** One line of a record's details: label and value. */
export function Fact({ label, value, children }: FactProps) {
  const styles = useStyles(factStyles);
  return (
    <View style={styles.line}>
      <Text variant="muted" style={styles.label}>
        {label}
      </Text>
      <View style={styles.value}>
        {children ?? (
          <Text selectable style={[styles.text, !value && styles.none]}>
            {value || '—'}
          </Text>
        )}
      </View>
    </View>
  );
}
