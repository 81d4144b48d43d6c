import { useState } from 'react';
import { View } from 'react-native';
import { type MessageId, useT, type Values } from '@/core/messages/useT';
import { Touchable } from '../controls/Touchable';
import { Text } from '../text/Text';
import { LineIcon } from '../theme/LineIcon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';

const bannerStyles = themed(({ colors, fontWeight, radius, space }) => ({
  banner: {
    flexDirection: 'row',
    gap: space[3],
    padding: space[3],
    borderRadius: radius.md,
    backgroundColor: colors.dangerSoft,
  },
  texts: { flex: 1, alignItems: 'flex-start', gap: space[1] },
  message: { color: colors.danger, fontWeight: fontWeight.medium },
  detail: { color: colors.danger },
  link: { color: colors.danger, textDecorationLine: 'underline' },
}));

interface ErrorBannerProps {
  readonly error: { readonly message: MessageId; readonly values?: Values; readonly detail?: string | null };
}

/** Shows an error that concerns the whole page and not a single field. */
export function ErrorBanner({ error }: ErrorBannerProps) {
  const styles = useStyles(bannerStyles);
  const { colors, fontSize } = useTheme();
  const t = useT();
  const [open, setOpen] = useState(false);
  return (
    <View accessibilityRole="alert" style={styles.banner}>
      <LineIcon beside={fontSize.body} name="alert" size={20} color={colors.danger} />
      <View style={styles.texts}>
        <Text style={styles.message}>{t(error.message, error.values ?? {})}</Text>
        {error.detail && (
          <Touchable
            accessibilityRole="button"
            accessibilityState={{ expanded: open }}
            hitSlop={8}
            onPress={() => setOpen(!open)}
          >
            <Text variant="caption" style={styles.link}>
              {t('details')}
            </Text>
          </Touchable>
        )}
        {open && (
          <Text variant="caption" selectable style={styles.detail}>
            {error.detail}
          </Text>
        )}
      </View>
    </View>
  );
}
