/*
 * Draws a tinted box with an icon before a text that may take several lines. The tone selects a
 * pair of colours: one fills the box, the other is used for both icon and text.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { LineIcon } from '../theme/LineIcon';
import { useTheme } from '../theme/ThemeProvider';
import { toneColors } from '../theme/tones';
import { themed, useStyles } from '../theme/useStyles';
import { Text } from './Text';

interface NoteProps {
  readonly icon: IconName;
  readonly tone?: 'neutral' | 'info' | 'success' | 'danger';
  readonly children?: ReactNode;
}

/**
 * The text's size `sm` replaces that of its variant `caption`. It must stay equal to the `beside`
 * given to the icon, or the icon is no longer centred on the first line.
 */
const noteStyles = themed(({ fontSize, radius, space }) => ({
  note: { flexDirection: 'row', gap: space[2], padding: space[3], borderRadius: radius.md },
  text: { flex: 1, fontSize: fontSize.sm },
}));

export function Note({ icon, tone = 'neutral', children }: NoteProps) {
  const styles = useStyles(noteStyles);
  const theme = useTheme();
  const { bg, fg } = toneColors(theme, tone);
  return (
    <View style={[styles.note, { backgroundColor: bg }]}>
      <LineIcon beside={theme.fontSize.sm} name={icon} size={16} color={fg} />
      <Text variant="caption" style={[styles.text, { color: fg }]}>
        {children}
      </Text>
    </View>
  );
}
