/*
 * Draws a short label in a rounded, tinted box, with an optional icon before it. The tone gives
 * the fill and the colour that icon and label share.
 */
import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { type Tone, toneColors } from '../theme/tones';
import { themed, useStyles } from '../theme/useStyles';
import { Text } from './Text';

interface StatusBadgeProps {
  readonly tone: Tone;
  readonly label: string;
  readonly icon?: IconName;
  /** Maximum number of lines of the label. Set it for labels that users type, which can be long. */
  readonly lines?: number;
}

/**
 * `alignSelf` keeps the badge as narrow as its content instead of stretching it across a column.
 * `maxWidth` and the label's `flexShrink` work together: a long label wraps or is cut inside the
 * badge and does not push it beyond its parent.
 */
const badgeStyles = themed(({ fontWeight, radius, space }) => ({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: space[1],
    maxWidth: '100%',
    minHeight: 28,
    paddingHorizontal: space[2] + 2,
    borderRadius: radius.full,
  },
  label: { flexShrink: 1, fontWeight: fontWeight.semibold },
}));

/**
 * Without `lines` the label has no limit and wraps as often as it needs.
 */
export function StatusBadge({ tone, label, icon, lines }: StatusBadgeProps) {
  const styles = useStyles(badgeStyles);
  const { bg, fg } = toneColors(useTheme(), tone);
  return (
    <View style={[styles.badge, { backgroundColor: bg }]}>
      {icon && <Icon name={icon} size={13} strokeWidth={2.5} color={fg} />}
      <Text variant="caption" numberOfLines={lines} style={[styles.label, { color: fg }]}>
        {label}
      </Text>
    </View>
  );
}
