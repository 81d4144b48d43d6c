/*
 * Draws the state of the upload as a coloured pill with an icon, a label and the number of waiting
 * changes. The state selects a tone and an icon from a table, and the tone then selects the
 * background and text colours of the current theme.
 */
import { View } from 'react-native';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { toneColors } from '../theme/tones';
import { themed, useStyles } from '../theme/useStyles';

type SyncState = 'synced' | 'syncing' | 'pending' | 'offline' | 'error';

interface SyncPillProps {
  readonly state: SyncState;
  /** Number of changes that are not uploaded yet. */
  readonly pending: number;
  /**
   * Drawn in the pill, and also its whole accessible name, which does not include the count.
   */
  readonly label: string;
}

/**
 * Indexed by `SyncState`, so a new state needs an entry here. `as const` keeps the tones and icon
 * names as literal types instead of plain strings. Two states share the `pending` tone and differ
 * only in their icon.
 */
export const syncLooks = {
  synced: { tone: 'success', icon: 'cloud' },
  syncing: { tone: 'pending', icon: 'refresh' },
  pending: { tone: 'pending', icon: 'upload' },
  offline: { tone: 'neutral', icon: 'cloud-off' },
  error: { tone: 'danger', icon: 'alert' },
} as const;

const pillStyles = themed(({ fontSize, fontWeight, radius, space }) => ({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[1] + 2,
    minHeight: 32,
    paddingHorizontal: space[3],
    borderRadius: radius.full,
  },
  text: { fontSize: fontSize.sm, fontWeight: fontWeight.medium },
  count: { fontVariant: ['tabular-nums'] },
}));

export function SyncPill({ state, pending, label }: SyncPillProps) {
  const styles = useStyles(pillStyles);
  const { tone, icon } = syncLooks[state];
  const { bg, fg } = toneColors(useTheme(), tone);
  return (
    <View accessible accessibilityRole="text" accessibilityLabel={label} style={[styles.pill, { backgroundColor: bg }]}>
      <Icon name={icon} size={15} color={fg} />
      <Text style={[styles.text, { color: fg }]}>{label}</Text>
      {pending > 0 && <Text style={[styles.text, styles.count, { color: fg }]}>{pending}</Text>}
    </View>
  );
}
