import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { momentText } from '@/features/shared/values/momentText';
import { AmountText } from '@/ui/text/AmountText';
import { Text } from '@/ui/text/Text';
import { useStyles } from '@/ui/theme/useStyles';
import { RecordHistory } from '../../activity/RecordHistory';
import { RecordCard, recordStyles } from './RecordCard';
import type { BillProps } from './viewProps';

/** The earlier versions of an edited document, newest first. */
function Revisions({ v }: BillProps) {
  const { view } = v;
  const styles = useStyles(recordStyles);
  const t = useT();
  if (!view || view.revisions.length === 0) return null;
  return (
    <RecordCard title={t('sales_history')}>
      {view.revisions.map(({ id, revision, changedAt, grandTotal }) => (
        <View key={id} style={styles.line}>
          <Text style={styles.strong}>{t('sales_revisionN', { n: revision })}</Text>
          <Text variant="caption" style={styles.texts}>
            {t('sales_revisionReplaced', { when: momentText(changedAt) })}
          </Text>
          {grandTotal && v.showsPrices && <AmountText value={grandTotal.value} />}
        </View>
      ))}
    </RecordCard>
  );
}

/** A document's earlier versions, and who changed it. */
export function BillHistory({ v }: BillProps) {
  return (
    <>
      <Revisions v={v} />
      <RecordHistory id={v.view?.id ?? null} />
    </>
  );
}
