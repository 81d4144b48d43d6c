/*
 * Provides the building blocks of the lists in the team screens: a pressable row, the two lines of
 * text for a role, and a round avatar. The row only fixes the layout, from left to right:
 * `before`, the texts, `after` and the arrow. Its meaning comes from the caller, who can turn it
 * into a radio button or checkbox through the accessibility props.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Touchable, type TouchableProps } from '@/ui/controls/Touchable';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

/**
 * `People` and `PermissionGroups` use these styles as well, so a change here shows up in their
 * texts too. `texts` takes the width that the other parts leave, which pushes `after` and the
 * arrow to the right edge.
 */
export const teamRowStyles = themed(({ colors, fontWeight, radius, space, target }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[3],
    minHeight: target.min,
    paddingHorizontal: space[4],
    paddingVertical: space[3],
  },
  chosen: { backgroundColor: colors.primarySoft },
  pressed: { backgroundColor: colors.surfaceMuted },
  texts: { flex: 1 },
  title: { fontWeight: fontWeight.semibold },
  // The normal colour of captions is too faint on a tinted row.
  about: { color: colors.textMuted },
  avatar: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center', borderRadius: radius.full },
}));

export interface TeamRowProps extends Omit<TouchableProps, 'children' | 'style'> {
  readonly before?: ReactNode;
  /** The row's texts, one below the other. */
  readonly children?: ReactNode;
  /**
   * May be false, as in `People` when the badge goes below the texts. React then renders nothing
   * in this place.
   */
  readonly after?: ReactNode;
  /**
   * Only tints the row. Screen readers learn of the choice through `accessibilityState`, which
   * `RoleList` passes separately.
   */
  readonly chosen?: boolean;
  /** Shows an arrow, since pressing the row opens a sheet. */
  readonly opens?: boolean;
}

/** A row of a `Group` that can be pressed, e.g. for a member, a role or a permission. */
export function TeamRow({ before, children, after, chosen = false, opens = false, ...press }: TeamRowProps) {
  const styles = useStyles(teamRowStyles);
  const { colors } = useTheme();
  // `press` is spread last, so that a caller's `accessibilityRole`, e.g. "radio", replaces
  // "button". Moved further up, the default would win. In the list of styles the later entry wins,
  // so a chosen row still shows that it is being pressed.
  return (
    <Touchable
      framed
      accessibilityRole="button"
      style={({ pressed }) => [styles.row, chosen && styles.chosen, pressed && styles.pressed]}
      {...press}
    >
      {before}
      <View style={styles.texts}>{children}</View>
      {after}
      {opens && <Icon name="chevron-right" size={20} color={colors.textSubtle} />}
    </Touchable>
  );
}

/**
 * With null for `about`, only the title is shown.
 */
export function RoleTexts({ title, about }: { readonly title: string; readonly about: string | null }) {
  const styles = useStyles(teamRowStyles);
  return (
    <>
      <Text style={styles.title}>{title}</Text>
      {about && (
        <Text variant="caption" style={styles.about}>
          {about}
        </Text>
      )}
    </>
  );
}

export interface AvatarProps {
  readonly letter?: string;
  /**
   * Goes before `letter` if both are given.
   */
  readonly icon?: IconName;
  readonly muted?: boolean;
}

export function Avatar({ letter, icon, muted = false }: AvatarProps) {
  const styles = useStyles(teamRowStyles);
  const { colors } = useTheme();
  // `muted` switches this colour together with the background, so that the letter or icon is drawn
  // in the colour meant for its circle.
  const color = muted ? colors.textMuted : colors.onPrimarySoft;
  return (
    <View style={[styles.avatar, { backgroundColor: muted ? colors.surfaceMuted : colors.primarySoft }]}>
      {icon ? <Icon name={icon} size={18} color={color} /> : <Text style={[styles.title, { color }]}>{letter}</Text>}
    </View>
  );
}
