/*
 * Shows how far the first download of a company has come, and offers a way back to the list of
 * companies. It holds no state: the heading, bar and notes are worked out from the progress object
 * on each render. A percentage of `null` means that the size is not known yet, while `waiting` and
 * `full` replace the usual note with a warning.
 */
import { useRouter } from 'expo-router';
import { ActivityIndicator, View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { FirstSyncProgress } from '@/core/sync/firstSync';
import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';

/** Width of the progress bar, in percent, while the size of the download is unknown. */
const UNKNOWN_WIDTH = 30;

/**
 * `track` hides its overflow so that the fill stays inside the rounded ends. `unknown` comes after
 * `fill` in the style list and so overrides its colour with a softer one.
 */
const firstSyncStyles = themed(({ colors, radius, space }) => ({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[6],
    padding: space[6],
    backgroundColor: colors.bg,
  },
  progress: { alignItems: 'center', gap: space[6], width: '100%', maxWidth: 420 },
  texts: { gap: space[1] },
  centred: { textAlign: 'center' },
  bar: { gap: space[1], width: '100%' },
  track: { height: 12, borderRadius: radius.full, backgroundColor: colors.border, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: radius.full, backgroundColor: colors.primary },
  unknown: { backgroundColor: colors.primarySoft },
  percent: { textAlign: 'right', fontVariant: ['tabular-nums'] },
  waiting: { flexDirection: 'row', gap: space[3], padding: space[3], borderRadius: radius.md },
  waitingText: { flex: 1 },
}));

/** Shown while a company is downloaded to this device for the first time. */
export function FirstSyncScreen({ p: { companyName, percent, waiting, full } }: { readonly p: FirstSyncProgress }) {
  const styles = useStyles(firstSyncStyles);
  const theme = useTheme();
  const t = useT();
  const router = useRouter();
  // Serves as both the visible heading and the accessible name of the progress bar.
  const title = t('firstSync_title', { company: companyName });
  const warning = toneColors(theme, 'warning');
  // The downloaded data is written to the tables in one step. For a busy shop this takes many seconds without progress.
  const isApplying = percent === 100 && !waiting && !full;
  // While `percent` is null, the `aria-value` attributes are left out, which marks the progress as
  // indeterminate, and the bar is 30% wide. A percentage of 0 is a real value and gives an empty
  // bar, because `??` replaces only null or undefined. At 100 with `waiting` set, the text stays
  // `firstSync_body` and the warning appears; without `waiting` or `full` it becomes
  // `firstSync_applying`. If both flags are set, `full` decides the icon and the text. The button
  // stands outside the `accessible` view, since that view is read as a single element and would
  // hide the button from a screen reader.
  return (
    <View role="main" style={styles.page}>
      <View
        accessible
        role="progressbar"
        aria-label={title}
        aria-live="polite"
        {...(percent !== null && { 'aria-valuemin': 0, 'aria-valuemax': 100, 'aria-valuenow': percent })}
        style={styles.progress}
      >
        <ActivityIndicator aria-hidden size="large" color={theme.colors.primary} />
        <View style={styles.texts}>
          <Text variant="heading" style={styles.centred}>
            {title}
          </Text>
          <Text variant="muted" style={styles.centred}>
            {t(isApplying ? 'firstSync_applying' : 'firstSync_body')}
          </Text>
        </View>
        <View style={styles.bar}>
          <View style={styles.track}>
            <View
              style={[styles.fill, percent === null && styles.unknown, { width: `${percent ?? UNKNOWN_WIDTH}%` }]}
            />
          </View>
          {/* The space reserves the line's height. Otherwise the page would jump when the first percentage appears. */}
          <Text variant="caption" style={styles.percent}>
            {percent === null ? ' ' : t('firstSync_percent', { percent })}
          </Text>
        </View>
        {waiting || full ? (
          <View style={[styles.waiting, { backgroundColor: warning.bg }]}>
            <Icon name={full ? 'alert' : 'cloud-off'} size={20} color={warning.fg} />
            <Text style={[styles.waitingText, { color: warning.fg }]}>
              {t(full ? 'firstSync_full' : 'firstSync_waiting')}
            </Text>
          </View>
        ) : (
          <Text variant="caption" style={styles.centred}>
            {t('firstSync_once')}
          </Text>
        )}
      </View>
      <Button
        variant="ghost"
        icon="building"
        label={t('switchCompany')}
        onPress={() => router.replace(paths.companies)}
      />
    </View>
  );
}
