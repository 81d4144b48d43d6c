/*
 * Sums up the GST errors of a report as a row of chips, one for each group, with a last chip that
 * leads to the full list. When there are no counts to show, a note or a retry message replaces the
 * whole row.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { GstErrorsBarModel } from '@/features/reports/gst/useGstErrorsBar';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { NotAnswered } from '../NotAnswered';

const barStyles = themed(({ space }) => ({ bar: { gap: space[2] } }));

/** The number of GSTR-1 errors in each group. A chip opens the group's list of errors. */
export function GstErrorsBar({ bar }: { readonly bar: GstErrorsBarModel }) {
  const styles = useStyles(barStyles);
  const t = useT();
  if (bar.offline) return <Note icon="cloud-off">{t('gstErr_offline')}</Note>;
  // Below, `ok` and not the count decides a chip's icon. A group that is not ok with a count of 3
  // reads "label 3" and is highlighted. With a count of 0 it keeps the alert icon but drops the
  // number once loading has ended.
  if (bar.unavailable) return <NotAnswered message="gstErr_loadFailed" retry={bar.refresh} />;
  return (
    <View aria-busy={bar.loading} style={styles.bar}>
      <Text variant="label">{t('gstErr_bar')}</Text>
      <ChipRow label={t('gstErr_bar')}>
        {bar.chips.map(({ tab, label, count, ok }) => (
          <Chip
            key={tab}
            on={!ok && !bar.loading}
            icon={ok ? 'check' : 'alert'}
            label={ok || (count === 0 && !bar.loading) ? t(label) : `${t(label)} ${count}`}
            onPress={() => bar.open(tab)}
          />
        ))}
        <Chip on={false} icon="chevron-right" label={t('gstErr_seeAll')} onPress={bar.seeAll} />
      </ChipRow>
    </View>
  );
}
