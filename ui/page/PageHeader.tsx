import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Button } from '../controls/Button';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';

export interface PageHeaderProps {
  readonly title: string;
  /** One where the title changes while the page is used, which would move all below it. */
  readonly titleLines?: number;
  readonly subtitle?: string;
  readonly onBack: () => void;
  /** Says where the arrow leads, where that is more than back. */
  readonly backLabel?: string;
  /** At most two or three buttons of an icon each; the rest belongs in a menu. */
  readonly actions?: ReactNode;
}

const headerStyles = themed(({ fontSize, space }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[1] },
  // The arrow, not the invisible edge of its button, stands above the page's lines.
  back: { marginLeft: -space[3] },
  texts: { flex: 1 },
  title: { fontSize: fontSize.xl },
}));

/** The top of a page that was opened from another. */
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
