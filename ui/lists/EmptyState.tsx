import { View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { Button } from '../controls/Button';
import { useBesideFab } from '../page/besideFab';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';

export interface EmptyStateProps {
  readonly icon: IconName;
  readonly title: string;
  readonly body?: string;
  readonly action?: { readonly label: string; readonly icon?: IconName; readonly onPress: () => void };
}

const emptyStyles = themed(({ colors, radius, space }) => ({
  block: { alignItems: 'center', gap: space[4], paddingHorizontal: space[4], paddingVertical: space[8] },
  tile: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.xl,
    backgroundColor: colors.primarySoft,
  },
  texts: { alignItems: 'center', gap: space[1], maxWidth: 360 },
  centred: { textAlign: 'center' },
}));

/** Shown where a list or page has no content. */
export function EmptyState({ icon, title, body, action }: EmptyStateProps) {
  const styles = useStyles(emptyStyles);
  const { colors } = useTheme();
  useBesideFab(action !== undefined);
  return (
    <View style={styles.block}>
      <View style={styles.tile}>
        <Icon name={icon} size={30} strokeWidth={1.75} color={colors.onPrimarySoft} />
      </View>
      <View style={styles.texts}>
        <Text variant="heading" style={styles.centred}>
          {title}
        </Text>
        {body && (
          <Text variant="muted" style={styles.centred}>
            {body}
          </Text>
        )}
      </View>
      {action && <Button label={action.label} icon={action.icon} onPress={action.onPress} />}
    </View>
  );
}
