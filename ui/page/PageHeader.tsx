import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '../controls/Button';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';

export interface PageHeaderProps {
  readonly title: string;
  /** Use 1 if the title changes while the page is open. Otherwise a longer title would push the page down. */
  readonly titleLines?: number;
  readonly subtitle?: string;
  readonly onBack: () => void;
  /** For a screen reader, if the arrow does something else than go back. */
  readonly backLabel?: string;
  /** Two or three icon buttons at most. Put further actions into a menu. */
  readonly actions?: ReactNode;
}

const headerStyles = themed(({ fontSize, space }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[1] },
  // Aligns the arrow, not the invisible edge of its button, with the page's content.
  back: { marginLeft: -space[3] },
  texts: { flex: 1 },
  title: { fontSize: fontSize.xl },
}));

/** The header of a page that was opened from another page. */
export function PageHeader({ title, titleLines = 2, subtitle, onBack, backLabel, actions }: PageHeaderProps) {
  const styles = useStyles(headerStyles);
  const t = useT();
  return (
    <View style={styles.row}>
      <Button
        variant="ghost"
        icon="arrow-left"
        accessibilityLabel={backLabel ?? t('back')}
        style={styles.back}
        onPress={onBack}
      />
      <View style={styles.texts}>
        <Text variant="heading" accessibilityRole="header" numberOfLines={titleLines} style={styles.title}>
          {title}
        </Text>
        {subtitle && (
          <Text variant="caption" numberOfLines={1}>
            {subtitle}
          </Text>
        )}
      </View>
      {actions}
    </View>
  );
}
