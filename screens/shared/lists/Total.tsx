import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { type Tone, toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface TotalProps {
  readonly label: string;
  /** Decimal text; null while it is not known. */
  readonly value: string | null;
  readonly icon: IconName;
  readonly tone: Tone;
  /** Less padding and smaller text, for three totals side by side on a phone. */
  readonly tight?: boolean;
}

const totalStyles = themed(({ fontSize, radius, space }) => ({
  card: { flexGrow: 1, justifyContent: 'space-between', gap: space[1], padding: space[3], borderRadius: radius.lg },
  tight: { padding: space[2] },
  top: { flexDirection: 'row', alignItems: 'center', gap: space[1] + 2 },
  label: { flexShrink: 1 },
  smaller: { fontSize: fontSize.body },
}));

/** One of the totals above a list. */
export function Total({ label, value, icon, tone, tight }: TotalProps) {
  const styles = useStyles(totalStyles);
  const { bg, fg } = toneColors(useTheme(), tone);
  return (
    <View role="group" aria-label={label} style={[styles.card, tight && styles.tight, { backgroundColor: bg }]}>
      <View style={styles.top}>
        <Icon name={icon} size={16} color={fg} />
        <Text variant="label" style={[styles.label, { color: fg }]}>
          {label}
        </Text>
      </View>
      <AmountText value={value} size="lg" style={tight && styles.smaller} />
    </View>
  );
}
