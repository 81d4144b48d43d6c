/*
 * Draws a tinted card with an icon, a label and one amount. The tone selects a pair of theme
 * colours: the background fills the card, the foreground colours icon and label.
 */
import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface TotalProps {
  readonly label: string;
  /** Decimal text; null while it is not known. */
  readonly value: string | null;
  readonly icon: IconName;
  /**
   * Sets only the colours. The amount itself is not given the tone.
   */
  readonly tone: 'success' | 'danger';
}

/**
 * Cards grow to share the free width of their line, while a long label shrinks instead of pushing
 * past the icon.
 */
const totalStyles = themed(({ radius, space }) => ({
  card: { flexGrow: 1, gap: space[1], padding: space[3], borderRadius: radius.lg },
  top: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  label: { flexShrink: 1 },
}));

export function Total({ label, value, icon, tone }: TotalProps) {
  const styles = useStyles(totalStyles);
  // The colours depend on a prop, so they are looked up at render and laid over the themed styles,
  // which know only the theme.
  const { bg, fg } = toneColors(useTheme(), tone);
  return (
    <View role="group" aria-label={label} style={[styles.card, { backgroundColor: bg }]}>
      <View style={styles.top}>
        <Icon name={icon} size={16} color={fg} />
        <Text variant="label" style={[styles.label, { color: fg }]}>
          {label}
        </Text>
      </View>
      <AmountText value={value} size="lg" />
    </View>
  );
}
