import { memo } from 'react';
import { View } from 'react-native';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { batchFacts, showMrp } from '@/features/stock/tracking/batchCells';
import { type BatchRow, batchRowEditable } from '@/features/stock/tracking/batchDialogState';
import type { BatchDialog } from '@/features/stock/tracking/useBatchDialog';
import { useErrorMark } from '@/ui/fields/errorReveal';
import { Card } from '@/ui/page/Card';
import { Wrap } from '@/ui/page/Wrap';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { RemoveButton } from '../../shared/lists/RemoveButton';
import { BatchFields } from './BatchFields';
import { BatchStockLine } from './BatchStockLine';
import { QtyStepper } from './QtyStepper';

interface BatchRowCardProps
  extends Pick<BatchDialog, 'unit' | 'stockUnit' | 'columns' | 'currentQty' | 'setField' | 'setQty' | 'removeRow'> {
  readonly row: BatchRow;
  readonly expired: boolean;
  readonly short: boolean;
  readonly error: PlainMessageId | null;
}

const rowStyles = themed(({ colors, fontWeight, space }) => ({
  card: { gap: space[3], padding: space[3] },
  taken: { borderColor: colors.primary },
  refused: { borderColor: colors.danger },
  line: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  head: { marginVertical: -space[2], marginRight: -space[2] },
  title: { flex: 1, fontWeight: fontWeight.semibold },
  label: { flex: 1 },
  error: { color: colors.danger },
  short: { color: colors.warning },
}));

/** One batch in the batch sheet. Memoized, so that typing renders only the card that is edited. */
export const BatchRowCard = memo(function BatchRowCard(props: BatchRowCardProps) {
  const { row, expired, short, error, unit, stockUnit, columns, currentQty, setField, setQty, removeRow } = props;
  const styles = useStyles(rowStyles);
  const t = useT();
  const mark = useErrorMark(error !== null);
  const shown = { ...row, mrp: showMrp(row.mrp) };
  const facts = batchFacts(shown, { fields: columns, labels: columns.labels }, [
    'mrp',
    'exp',
    'mfg',
    'modelNo',
    'size',
  ]);
  return (
    <View ref={mark}>
      <Card style={[styles.card, row.qty.trim() !== '' && styles.taken, error !== null && styles.refused]}>
        {batchRowEditable(row) ? (
          <>
            <View style={[styles.line, styles.head]}>
              <Icon name={row.opened ? 'layers' : 'plus'} size={20} />
              <Text style={styles.title}>{row.opened ? row.batchNo || '—' : t('bs_addBatch')}</Text>
              <RemoveButton label={t('bs_removeRow')} onPress={() => removeRow(row.key)} />
            </View>
            <BatchFields cells={row} columns={columns} onChange={(field, value) => setField(row.key, field, value)} />
          </>
        ) : (
          <BatchStockLine batchNo={row.batchNo} facts={facts} stock={row.stock && `${row.stock} ${stockUnit}`.trim()}>
            {expired && (
              <Wrap>
                <StatusBadge tone="danger" icon="alert" label={t('bs_expired')} />
              </Wrap>
            )}
          </BatchStockLine>
        )}
        <View style={styles.line}>
          <Text variant="label" style={styles.label}>
            {[t(currentQty ? 'bs_qty' : 'bs_openingQty'), unit && `(${unit})`].filter(Boolean).join(' ')}
          </Text>
          <QtyStepper
            label={`${t('bs_qty')} ${row.batchNo}`.trim()}
            invalid={error !== null}
            value={row.qty}
            onChange={(qty) => setQty(row.key, qty)}
          />
        </View>
        {error && (
          <Text variant="caption" accessibilityRole="alert" style={styles.error}>
            {t(error)}
          </Text>
        )}
        {short && !error && (
          <Text variant="caption" accessibilityRole="alert" style={styles.short}>
            {t('bs_warnBatchShort')}
          </Text>
        )}
      </Card>
    </View>
  );
});
