/*
 * Sets a block of content under a level 2 heading; heading and hint share an inner view, so the
 * section's gap separates them from the content but not from each other.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';

export interface SectionProps {
  readonly title: string;
  readonly hint?: string;
  readonly children?: ReactNode;
}

const sectionStyles = themed(({ space }) => ({ section: { gap: space[4] } }));

export function Section({ title, hint, children }: SectionProps) {
  return (
    <View style={useStyles(sectionStyles).section}>
      <View>
        <Text variant="heading" accessibilityRole="header" aria-level={2}>
          {title}
        </Text>
        {hint && <Text variant="caption">{hint}</Text>}
      </View>
      {children}
    </View>
  );
}
