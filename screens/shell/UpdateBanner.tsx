import { useEffect } from 'react';
import { Linking, ScrollView, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useUpdateWatcher } from '@/core/app/accessors';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import { useT } from '@/core/messages/useT';
import { type UpdateNotice, useUpdateNotice } from '@/features/shell/updateNotice';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/text/Text';
import { LineIcon } from '@/ui/theme/LineIcon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

/** Distance of the notice from the safe area's bottom edge. It keeps the notice above the tab bar, which is 72 high. */
const BOTTOM = 84;

/** Maximum height of the text, as a share of the screen. Large text could otherwise cover the whole screen. */
const MOST_OF_SCREEN = 0.25;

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
  scroll: { flexGrow: 0 },
  line: { flexDirection: 'row', gap: space[2] },
  text: { flex: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: space[2] },
}));

const looks = {
  required: { ink: 'danger', ground: 'dangerSoft' },
  soon: { ink: 'warning', ground: 'warningSoft' },
  available: { ink: 'text', ground: 'surface' },
} as const;

interface UpdateBannerProps {
  /**
   * Called with the distance from the bottom of the screen to the notice's top edge, and with 0 once the notice is
   * gone.
   */
  readonly onCover?: (height: number) => void;
}

function Notice({ notice, onCover }: UpdateBannerProps & { readonly notice: UpdateNotice }) {
  const styles = useStyles(bannerStyles);
  const { colors, fontSize } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const maxHeight = useWindowDimensions().height * MOST_OF_SCREEN;
  const t = useT();
  const { urgency, text, action, address, storePage, install, later } = notice;
  const { ink, ground } = looks[urgency];
  const required = urgency === 'required';
  const bottomOffset = BOTTOM + bottom;
  const { busy, run } = useOneAtATime();
  useEffect(() => () => onCover?.(0), [onCover]);

  async function update() {
    if (install) return install();
    try {
      await Linking.openURL(address ?? storePage);
    } catch {
      if (address) await Linking.openURL(storePage).catch(() => undefined);
    }
  }

  return (
    <View
      accessibilityRole={required ? 'alert' : 'summary'}
      onLayout={({ nativeEvent }) => onCover?.(bottomOffset + nativeEvent.layout.height)}
      style={[styles.banner, { bottom: bottomOffset, borderColor: colors[ink], backgroundColor: colors[ground] }]}
    >
      <ScrollView style={[styles.scroll, { maxHeight }]} contentContainerStyle={styles.line}>
        <LineIcon beside={fontSize.body} name={required ? 'alert' : 'refresh'} size={20} color={colors[ink]} />
        <Text style={[styles.text, { color: colors[ink] }]}>{text}</Text>
      </ScrollView>
      <View style={styles.buttons}>
        {later && <Button label={t('upd_later')} variant="ghost" onPress={later} />}
        <Button
          label={action}
          icon="refresh"
          variant={required ? 'danger' : 'primary'}
          busy={busy}
          onPress={() => void run(update)}
        />
      </View>
    </View>
  );
}

/** Checks for new versions of the app, and shows a notice above all pages while there is one. */
export function UpdateBanner({ onCover }: UpdateBannerProps) {
  useUpdateWatcher();
  const notice = useUpdateNotice();
  return notice && <Notice notice={notice} onCover={onCover} />;
}
