import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { RejectionRow } from '@/core/sync/rejections';
import { Button } from '@/ui/controls/Button';
import { Card } from '@/ui/page/Card';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { LineIcon } from '@/ui/theme/LineIcon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const cardStyles = themed(({ colors, fontWeight, radius, space }) => ({
  card: { gap: space[4] },
  head: { flexDirection: 'row', gap: space[3] },
  texts: { flex: 1 },
  number: { fontVariant: ['tabular-nums'] },
  faint: { color: colors.textMuted },
  why: { gap: space[2], padding: space[3], borderRadius: radius.md, backgroundColor: colors.surfaceMuted },
  reason: { color: colors.danger, fontWeight: fontWeight.semibold },
  fix: { flexDirection: 'row', gap: space[2] },
  note: { color: colors.textMuted },
}));

interface RejectionCardProps {
  readonly row: RejectionRow;
  /** An action of this card is running. */
  readonly busy: boolean;
  /** An action of any card is running. */
  readonly disabled: boolean;
  readonly onRecreate: () => void;
  readonly onDiscard: () => void;
}

/** One notice, e.g. about a change that the service refused. Shows the record, the reason, and what the user can do. */
export function RejectionCard({ row, busy, disabled, onRecreate, onDiscard }: RejectionCardProps) {
  const styles = useStyles(cardStyles);
  const { colors, fontSize } = useTheme();
  const t = useT();
  const { docType, number, summary, when, reason, fix, serverNote, canRecreate, suggestDiscard, dismissOnly } = row;
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <LineIcon beside={fontSize.lg} name="alert" color={colors.danger} />
        <View style={styles.texts}>
          <Text variant="heading" accessibilityRole="header" aria-level={2}>
            {docType}
          </Text>
          <Text style={number === null ? styles.faint : styles.number}>{number ?? t('rej_noNumber')}</Text>
          {summary !== null && <Text>{summary}</Text>}
          <Text variant="caption">{when}</Text>
        </View>
      </View>
      <View style={styles.why}>
        <Text style={styles.reason}>{reason}</Text>
        <View style={styles.fix}>
          <LineIcon beside={fontSize.body} name="info" size={20} />
          <Text style={styles.texts}>{fix}</Text>
        </View>
        {serverNote !== null && (
          <Text variant="caption" selectable style={styles.note}>
            {`${t('rej_serverNote')}: ${serverNote}`}
          </Text>
        )}
      </View>
      <Wrap>
        {canRecreate && (
          <Button
            label={t('rejectionRecreate')}
            icon="copy"
            variant={suggestDiscard ? 'secondary' : 'primary'}
            busy={busy}
            disabled={disabled}
            onPress={onRecreate}
          />
        )}
        <Button
          label={row.discardLabel}
          icon={dismissOnly ? 'check' : 'trash'}
          variant={dismissOnly ? 'secondary' : suggestDiscard ? 'danger' : 'ghost'}
          disabled={disabled}
          onPress={onDiscard}
        />
      </Wrap>
    </Card>
  );
}
