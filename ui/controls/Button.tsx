/*
 * Draws the standard button: an icon, a label or both, in one of six variants and two sizes. The
 * variant selects the fill and, through `inkOf`, the one colour shared by icon, spinner and label.
 * Props it does not handle itself pass through to `Touchable`.
 */
import { ActivityIndicator, type StyleProp, type ViewStyle } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useIconScale } from '../theme/useTextScale';
import { Touchable, type TouchableProps } from './Touchable';

type ButtonVariant = 'primary' | 'success' | 'danger' | 'secondary' | 'soft' | 'ghost';

/**
 * `children` is left out because the button builds its own content. `style` is declared anew
 * without the function form, since it is placed in the array that the button's own style function
 * returns.
 */
export interface ButtonProps extends Omit<TouchableProps, 'children' | 'style'> {
  /**
   * Without it the button is just an icon, with no side padding, and needs an `accessibilityLabel`
   * to have a name for screen readers.
   */
  readonly label?: string;
  readonly icon?: IconName;
  readonly variant?: ButtonVariant;
  readonly size?: 'md' | 'lg';
  /**
   * Blocks presses as `disabled` does, but the button is not dimmed. The spinner takes the icon's
   * place, and appears even if there is no icon.
   */
  readonly busy?: boolean;
  readonly disabled?: boolean;
  readonly style?: StyleProp<ViewStyle>;
}

const ICON = 20;

const inkOf = {
  primary: 'onPrimary',
  success: 'onSuccess',
  danger: 'onDanger',
  secondary: 'text',
  soft: 'onPrimarySoft',
  ghost: 'textMuted',
} as const;

/**
 * The label's size style is looked up as `mdLabel` or `lgLabel`, so a new size needs a frame entry
 * and a label entry with matching names.
 */
const buttonStyles = themed(({ borderWidth, colors, fontSize, fontWeight, radius, space, target }) => ({
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    maxWidth: '100%',
    borderRadius: radius.md,
  },
  md: { minHeight: target.min, minWidth: target.min, gap: space[2] },
  lg: { minHeight: target.primary, minWidth: target.primary, gap: space[2] },
  labelled: { paddingHorizontal: space[4], paddingVertical: space[2] },
  primary: { backgroundColor: colors.primary },
  success: { backgroundColor: colors.success },
  danger: { backgroundColor: colors.danger },
  secondary: { backgroundColor: colors.surface, borderWidth, borderColor: colors.borderStrong },
  soft: { backgroundColor: colors.primarySoft },
  ghost: { backgroundColor: 'transparent' },
  pressed: { opacity: 0.85, transform: [{ scale: 0.98 }] },
  disabled: { opacity: 0.5 },
  label: { flexShrink: 1, fontWeight: fontWeight.semibold, textAlign: 'center' },
  mdLabel: { fontSize: fontSize.body },
  lgLabel: { fontSize: fontSize.lg },
}));

/**
 * `rest` is spread last, so a prop in it replaces the one set here. An `accessibilityState` is
 * replaced as a whole, not merged. The caller's `style` comes last in the array and wins over the
 * variant's.
 */
export function Button({
  label,
  icon,
  variant = 'primary',
  size = 'md',
  busy = false,
  disabled = false,
  style,
  ...rest
}: ButtonProps) {
  const styles = useStyles(buttonStyles);
  const ink = useTheme().colors[inkOf[variant]];
  // The spinner's size is scaled here, at a scale of 1.5 to 30, whereas `Icon` is handed the plain
  // `ICON`.
  const spinner = ICON * useIconScale();
  return (
    <Touchable
      accessibilityRole="button"
      accessibilityState={{ busy, disabled: disabled || busy }}
      disabled={disabled || busy}
      style={({ pressed }) => [
        styles.frame,
        styles[size],
        label !== undefined && styles.labelled,
        styles[variant],
        pressed && !disabled && styles.pressed,
        disabled && styles.disabled,
        style,
      ]}
      {...rest}
    >
      {busy ? (
        <ActivityIndicator aria-hidden size={spinner} color={ink} />
      ) : (
        icon && <Icon name={icon} size={ICON} color={ink} />
      )}
      {label !== undefined && <Text style={[styles.label, styles[`${size}Label`], { color: ink }]}>{label}</Text>}
    </Touchable>
  );
}
