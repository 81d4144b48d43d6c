/*
 * Draws a wide, tappable tile with an icon in a patch, a label and an optional description. The
 * tone chooses everything else about its look: the fill, the colour of the texts and the patch
 * behind the icon. The coloured tones share a translucent white patch, while the neutral one has a
 * border and a soft primary patch.
 */
import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { Touchable } from './Touchable';

interface BigActionProps {
  readonly label: string;
  readonly description?: string;
  readonly icon: IconName;
  /**
   * Falls back to `primary`. The same word is the key into `inkOf` and into `actionStyles`, so a
   * new tone needs an entry in both.
   */
  readonly tone?: 'primary' | 'success' | 'neutral';
  readonly disabled?: boolean;
  readonly onPress?: () => void;
}

/**
 * Names the theme colour for text on each tone's fill. It holds names, not colours, so that the
 * lookup follows the current theme.
 */
const inkOf = { primary: 'onPrimary', success: 'onSuccess', neutral: 'text' } as const;

/**
 * The tile sets a minimum height, not a fixed one, so it can grow when a description wraps.
 * `texts` takes the width left beside the icon.
 */
const actionStyles = themed(({ borderWidth, colors, fontSize, fontWeight, mode, radius, space }) => ({
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: 64,
    paddingHorizontal: space[4],
    paddingVertical: space[3],
    borderRadius: radius.lg,
  },
  primary: { backgroundColor: colors.primary },
  success: { backgroundColor: colors.success },
  neutral: { backgroundColor: colors.surface, borderWidth, borderColor: colors.borderStrong },
  icon: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.md },
  // A translucent white behind the icon. It is stronger in the dark theme, whose buttons are lighter, so that it can
  // still be seen.
  washed: { backgroundColor: mode === 'dark' ? 'rgba(255, 255, 255, 0.35)' : 'rgba(255, 255, 255, 0.18)' },
  soft: { backgroundColor: colors.primarySoft },
  texts: { flex: 1 },
  label: { fontSize: fontSize.lg, fontWeight: fontWeight.semibold },
  description: { fontSize: fontSize.sm },
  // Dims the description, but only on the neutral button: text on a coloured fill would be hard to read at this
  // opacity.
  faint: { opacity: 0.85 },
  disabled: { opacity: 0.5 },
  pressed: { opacity: 0.9, transform: [{ scale: 0.99 }] },
}));

export function BigAction({ label, description, icon, tone = 'primary', disabled = false, onPress }: BigActionProps) {
  const styles = useStyles(actionStyles);
  const { colors } = useTheme();
  // Colours the label and the description on each tone, but the icon only on the filled ones; a
  // neutral tile's icon takes `onPrimarySoft` to match its patch. In the tile's style, `disabled`
  // rules out `pressed`, so the two opacities never compete.
  const color = colors[inkOf[tone]];
  return (
    <Touchable
      accessibilityRole="button"
      accessibilityState={{ disabled }}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.tile, styles[tone], disabled ? styles.disabled : pressed && styles.pressed]}
    >
      <View style={[styles.icon, tone === 'neutral' ? styles.soft : styles.washed]}>
        <Icon name={icon} color={tone === 'neutral' ? colors.onPrimarySoft : color} />
      </View>
      <View style={styles.texts}>
        <Text style={[styles.label, { color }]}>{label}</Text>
        {description && (
          <Text style={[styles.description, tone === 'neutral' && styles.faint, { color }]}>{description}</Text>
        )}
      </View>
    </Touchable>
  );
}
