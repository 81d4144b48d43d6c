import { Linking, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useUpdateWatcher } from '@/core/accessors';
import { useT } from '@/core/messages/useT';
import { useUpdateNotice } from '@/features/shell/updateNotice';
import { Button } from '@/ui/Button';
import { Icon } from '@/ui/Icon';
import { Text } from '@/ui/Text';
import { useTheme } from '@/ui/ThemeProvider';
import { themed, useStyles } from '@/ui/useStyles';

/** Clear of the tab bar, which is 72 high. */
const BOTTOM = 84;

const bannerStyles = themed(({ borderWidth, radius, space }) => ({
  banner: {
    position: 'absolute',
    left: space[3],
    right: space[3],
    gap: space[2],
    padding: space[3],
    borderRadius: radius.lg,
    borderWidth,
  },
  line: { flexDirection: 'row', gap: space[2] },
  text: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: space[2] },
}));

const looks = {
  required: { ink: 'danger', ground: 'dangerSoft' },
  soon: { ink: 'warning', ground: 'warningSoft' },
  available: { ink: 'text', ground: 'surface' },
} as const;

/** Floats over all screens while there is a newer version of the app, and keeps asking whether there is one. */
export function UpdateBanner() {
  useUpdateWatcher();
  const styles = useStyles(bannerStyles);
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const t = useT();
  const notice = useUpdateNotice();
  if (!notice) return null;
  const { urgency, text, action, address, storePage, later } = notice;
  const { ink, ground } = looks[urgency];
  const required = urgency === 'required';

  async function update() {
    try {
      await Linking.openURL(address ?? storePage);
    } catch {
      if (address) await Linking.openURL(storePage).catch(() => undefined);
    }
  }

  return (
    <View
      accessibilityRole={required ? 'alert' : 'summary'}
      style={[styles.banner, { bottom: BOTTOM + bottom, borderColor: colors[ink], backgroundColor: colors[ground] }]}
    >
      <View style={styles.line}>
        <Icon name={required ? 'alert' : 'refresh'} size={20} color={colors[ink]} />
        <Text style={[styles.text, { color: colors[ink] }]}>{text}</Text>
      </View>
      <View style={styles.buttons}>
        {later && <Button label={t('upd_later')} variant="ghost" onPress={later} />}
        <Button label={action} icon="refresh" variant={required ? 'danger' : 'primary'} onPress={() => void update()} />
      </View>
    </View>
  );
}
