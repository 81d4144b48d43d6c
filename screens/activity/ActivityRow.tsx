/*
 * Draws one activity entry as a toned icon badge beside its text, its subject, its field changes
 * and a caption with time and device. The same row serves the full log and the compact lists;
 * `compact` decides both the padding and whether the caption carries a date. It keeps no state and
 * renders just what the view holds.
 */
import { View } from 'react-native';
import type { ActivityView } from '@/core/activity/describeActivity';
import { useFormatter } from '@/core/messages/useT';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { toneColors } from '@/ui/theme/tones';
import { themed, useStyles } from '@/ui/theme/useStyles';

/**
 * Upper limit for the changes listed in one row: an entry with nine changes shows the first six.
 */
const CHANGES_SHOWN = 6;

const time = { hour: 'numeric', minute: '2-digit' } as const;
/**
 * Extends `time`, so a change to the hour or minute format reaches both kinds of row.
 */
const dayAndTime = { day: 'numeric', month: 'short', ...time } as const;

/**
 * `texts` takes the width left beside the fixed badge, so long texts wrap there. `full` is applied
 * to rows that are not compact.
 */
const rowStyles = themed(({ colors, fontWeight, radius, space }) => ({
  row: { flexDirection: 'row', gap: space[3] },
  full: { paddingHorizontal: space[4], paddingVertical: space[3] },
  badge: { width: 36, height: 36, alignItems: 'center', justifyContent: 'center', borderRadius: radius.full },
  texts: { flex: 1, gap: 2 },
  about: { fontWeight: fontWeight.medium },
  change: { color: colors.textMuted },
  field: { color: colors.text, fontWeight: fontWeight.medium },
  to: { color: colors.text, fontWeight: fontWeight.semibold },
}));

export interface ActivityRowProps {
  readonly v: ActivityView;
  /** For a card or sheet without day headings: shows the date beside the time. */
  readonly compact?: boolean;
}

/** One entry of the activity log, e.g. what was done, when and on which device. */
export function ActivityRow({ v, compact = false }: ActivityRowProps) {
  const styles = useStyles(rowStyles);
  const { t, date } = useFormatter();
  const { bg, fg } = toneColors(useTheme(), v.tone);
  // A time that could not be parsed is a Date whose getTime() is NaN. The entry still appears
  // then, but its caption has no time.
  const when = Number.isNaN(v.at.getTime()) ? null : date(v.at, compact ? dayAndTime : time);
  // Falsy if no device is known. The caption filters out missing parts before joining, so no stray
  // separator remains.
  const where = v.device && t('activity_onDevice', { device: v.device });
  return (
    <View style={[styles.row, !compact && styles.full]}>
      <View style={[styles.badge, { backgroundColor: bg }]}>
        <Icon name={v.icon} size={18} color={fg} />
      </View>
      <View style={styles.texts}>
        <Text>{v.text}</Text>
        {v.about && <Text style={styles.about}>{v.about}</Text>}
        {v.changes.slice(0, CHANGES_SHOWN).map(({ field, from, to }, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two fields may read alike, and an entry never changes
          <Text key={place} variant="caption" style={styles.change}>
            <Text variant="caption" style={styles.field}>
              {field}
            </Text>
            {` ${from} → `}
            <Text variant="caption" style={styles.to}>
              {to}
            </Text>
          </Text>
        ))}
        <Text variant="caption">{[when, where].filter(Boolean).join(' · ')}</Text>
      </View>
    </View>
  );
}
