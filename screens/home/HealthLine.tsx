import { View } from 'react-native';
import type { HealthRecord } from '@/features/home/useHealth';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { useLargeText } from '@/ui/theme/useTextScale';

const lineStyles = themed(({ borderWidth, colors, space }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: space[3], paddingVertical: space[3] },
  // For large text: moves the value below the label if both do not fit on one line.
  apart: { flexWrap: 'wrap' },
  ruled: { borderTopWidth: borderWidth, borderTopColor: colors.border },
  label: { flexGrow: 1, flexShrink: 1 },
  value: { flexShrink: 1, marginLeft: 'auto', textAlign: 'right', fontVariant: ['tabular-nums'] },
}));

export function HealthLine({ h, first }: { readonly h: HealthRecord; readonly first: boolean }) {
  const styles = useStyles(lineStyles);
  const large = useLargeText();
  const { fg } = toneColors(useTheme(), h.tone);
  return (
    <View style={[styles.line, large && styles.apart, !first && styles.ruled]}>
      <Icon name={h.icon} size={18} color={fg} />
      <Text variant="muted" style={styles.label}>
        {h.label}
      </Text>
      <Text variant="label" style={[styles.value, h.tone !== 'neutral' && { color: fg }]}>
        {h.value}
      </Text>
    </View>
  );
}
