/*
 * Draws a tinted box with an icon beside a short text. The tone picks a background and a
 * foreground from the theme, and the foreground colours both icon and text, so the two always
 * match.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { IconName } from '@/core/icons';
import { Icon } from './Icon';
import { Text } from './Text';
import { useTheme } from './ThemeProvider';
import { toneColors } from './tones';
import { themed, useStyles } from './useStyles';

export interface NoteProps {
  readonly icon: IconName;
  readonly tone?: 'neutral' | 'info' | 'success' | 'danger';
  readonly children?: ReactNode;
}

/**
 * `flex: 1` gives the text the width left by the icon, so a long note wraps inside the box.
 */
const noteStyles = themed(({ fontSize, radius, space }) => ({
  note: { flexDirection: 'row', gap: space[2], padding: space[3], borderRadius: radius.md },
  // Stands beside the first line of the text.
  icon: { paddingTop: 2 },
  text: { flex: 1, fontSize: fontSize.sm },
}));

export function Note({ icon, tone = 'neutral', children }: NoteProps) {
  const styles = useStyles(noteStyles);
  const { bg, fg } = toneColors(useTheme(), tone);
  return (
    <View style={[styles.note, { backgroundColor: bg }]}>
      <View style={styles.icon}>
        <Icon name={icon} size={16} color={fg} />
      </View>
      <Text variant="caption" style={[styles.text, { color: fg }]}>
        {children}
      </Text>
    </View>
  );
}
