import { memo, useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import { parseDocType } from '@/domain/documents/documentTypes';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { batchFacts } from '@/features/stock/tracking/batchCells';
import { type TrackedItem, useItemBatchesSerials } from '@/features/stock/tracking/useItemBatchesSerials';
import { Segmented } from '@/ui/controls/Segmented';
import { Touchable } from '@/ui/controls/Touchable';
import { Card } from '@/ui/page/Card';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { BatchStockLine } from './BatchStockLine';

interface TabProps {
  readonly tracking: ReturnType<typeof useItemBatchesSerials>;
}

const cardStyles = themed(({ borderWidth, colors, fontWeight, space }) => ({
  card: { gap: space[2] },
  row: { paddingVertical: space[2] },
  rule: { borderTopWidth: borderWidth, borderTopColor: colors.border },
  serial: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  texts: { flex: 1, alignItems: 'flex-start' },
  number: { maxWidth: '100%', fontVariant: ['tabular-nums'] },
  link: { color: colors.primary, textDecorationLine: 'underline' },
  stock: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  gone: { color: colors.textSubtle },
  short: { color: colors.danger },
}));

function Batches({ tracking: { batches, withoutBatch, columns, labels } }: TabProps) {
  const styles = useStyles(cardStyles);
  const t = useT();
  const cfg = { fields: columns, labels };
  const { stock, opening } = withoutBatch;
  return (
    <>
      {!stock.isZero() && (
        <Note icon="info" tone="info">
          {t(stock.gt(0) ? 'bs_stockWithoutBatch' : 'bs_batchesAboveStock', { qty: stock.abs().toFixed() })}
          {stock.gt(0) && opening.gt(0) && ` ${t('bs_openingWithoutBatch')}`}
        </Note>
      )}
      {batches.length === 0 && <Text variant="muted">{t('bs_noBatches')}</Text>}
      <View>
        {batches.map((batch, index) => {
          const expiry = batchFacts(batch, cfg, ['exp']);
          const facts = batchFacts(batch, cfg, ['mrp', 'modelNo', 'size', 'mfg']);
          return (
            <View key={batch.id} style={[styles.row, index > 0 && styles.rule]}>
              <BatchStockLine batchNo={batch.batchNo} facts={facts} stock={batch.stock}>
                {expiry !== '' && (
                  <Wrap>
                    <Text variant="label">{expiry}</Text>
                    {batch.expired && <StatusBadge tone="danger" icon="alert" label={t('bs_expired')} />}
                  </Wrap>
                )}
              </BatchStockLine>
            </View>
          );
        })}
      </View>
    </>
  );
}

function Serials({ tracking: { serials, unitsWithoutSerial } }: TabProps) {
  const styles = useStyles(cardStyles);
  const t = useT();
  const navigate = useNavigate();
  return (
    <>
      {unitsWithoutSerial !== '0' && (
        <Note icon="info" tone="info">
          {t('bs_unitsWithoutSerial', { count: Number(unitsWithoutSerial) })}
        </Note>
      )}
      {serials.length === 0 && <Text variant="muted">{t('bs_noSerials')}</Text>}
      <View>
        {serials.map(({ id, serialNo, qty, godown, lastBill }, index) => (
          <View key={id} style={[styles.row, styles.serial, index > 0 && styles.rule]}>
            <Icon name="barcode" size={20} />
            <View style={styles.texts}>
              <Text numberOfLines={1} style={styles.number}>
                {serialNo}
              </Text>
              {godown !== null && <Text variant="caption">{t('bs_liesIn', { godown })}</Text>}
              {lastBill && (
                <Touchable
                  accessibilityRole="link"
                  hitSlop={12}
                  onPress={() => navigate(docPaths(parseDocType(lastBill.docType)).view(lastBill.invoiceId))}
                >
                  <Text variant="caption" style={styles.link}>
                    {t('bs_lastBill')}: {lastBill.number}
                  </Text>
                </Touchable>
              )}
            </View>
            <Text style={[styles.stock, qty === 0 && styles.gone, qty < 0 && styles.short]}>{qty}</Text>
          </View>
        ))}
      </View>
    </>
  );
}

const tabs = [
  { id: 'batches', label: 'bs_tabBatches', icon: 'layers' },
  { id: 'serials', label: 'bs_tabSerials', icon: 'barcode' },
] as const;

/** The batches and serial numbers on an item's page. Memoized, because there can be thousands. */
export const ItemTrackingCard = memo(function ItemTrackingCard({ item }: { readonly item: TrackedItem }) {
  const styles = useStyles(cardStyles);
  const t = useT();
  const tracking = useItemBatchesSerials(item);
  const { showBatches, showSerials, isLoading, error, retry } = tracking;
  const [chosen, setChosen] = useState<'batches' | 'serials' | null>(null);
  if (!showBatches && !showSerials) return null;

  const first = showBatches ? 'batches' : 'serials';
  if (chosen === null) setChosen(first);
  const both = showBatches && showSerials;
  const tab = (both && chosen) || first;
  const Tab = tab === 'batches' ? Batches : Serials;
  return (
    <Card style={styles.card}>
      {both ? (
        <Segmented
          label={t('bs_trackingTitle')}
          options={tabs.map((option) => ({ ...option, label: t(option.label) }))}
          value={tab}
          onChange={setChosen}
        />
      ) : (
        <Text variant="heading" accessibilityRole="header" aria-level={2}>
          {t(showBatches ? 'bs_tabBatches' : 'bs_tabSerials')}
        </Text>
      )}
      {error ? <ReadFailed error={error} retry={retry} /> : isLoading ? <Loading /> : <Tab tracking={tracking} />}
    </Card>
  );
});
