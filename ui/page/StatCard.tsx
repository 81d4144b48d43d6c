/*
 * Draws one figure with its label, an icon on a coloured tile and an optional caption. The tone
 * colours the tile and, for money, is also translated into a tone for the amount. The finished
 * card is then wrapped in a button if it can be pressed.
 */
import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Touchable } from '../controls/Touchable';
import { AmountText, type AmountTone } from '../text/AmountText';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { type Tone, toneColors } from '../theme/tones';
import { themed, useStyles } from '../theme/useStyles';
import { Card } from './Card';

interface StatCardProps {
  readonly label: string;
  /**
   * As a count, null is drawn as a dash, so that it can't be mistaken for 0. As money, it is
   * passed on to `AmountText`.
   */
  readonly value: string | null;
  readonly kind?: 'money' | 'count';
  readonly icon: IconName;
  readonly tone?: Tone;
  readonly caption?: string;
  readonly onPress?: () => void;
}

const statStyles = themed(({ colors, radius, space }) => ({
  card: { gap: space[2] },
  top: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  label: { flex: 1, color: colors.textMuted },
  tile: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.sm },
  digits: { fontVariant: ['tabular-nums'] },
  pressed: { opacity: 0.85 },
}));

/**
 * Tones without an entry here fall back to 'plain': 'danger' gives a 'payable' amount, while
 * 'primary' colours just the tile.
 */
const amountTones: Partial<Record<Tone, AmountTone>> = { danger: 'payable', success: 'receivable' };

export function StatCard({ label, value, kind = 'money', icon, tone = 'primary', caption, onPress }: StatCardProps) {
  const styles = useStyles(statStyles);
  const { bg, fg } = toneColors(useTheme(), tone);
  const card = (
    <Card style={styles.card}>
      <View style={styles.top}>
        <Text variant="label" style={styles.label}>
          {label}
        </Text>
        <View style={[styles.tile, { backgroundColor: bg }]}>
          <Icon name={icon} size={18} color={fg} />
        </View>
      </View>
      {kind === 'money' ? (
        <AmountText value={value} size="xl" tone={amountTones[tone] ?? 'plain'} />
      ) : (
        <Text variant="title" style={styles.digits}>
          {value ?? '—'}
        </Text>
      )}
      {caption && <Text variant="caption">{caption}</Text>}
    </Card>
  );
  // Without a handler, the bare card is returned, so a screen reader doesn't announce a button
  // that does nothing.
  if (!onPress) return card;
  return (
    <Touchable accessibilityRole="button" onPress={onPress} style={({ pressed }) => pressed && styles.pressed}>
      {card}
    </Touchable>
  );
}
