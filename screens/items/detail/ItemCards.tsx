import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import { fixedString } from '@/domain/money/decimal';
import { useItemFieldLabels } from '@/features/items/itemFieldLabels';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { dmyDate } from '@/features/shared/values/dmyDate';
import { nonZero } from '@/features/shared/values/parseAmount';
import { Touchable } from '@/ui/controls/Touchable';
import { Card } from '@/ui/page/Card';
import { Section } from '@/ui/page/Section';
import { AmountText } from '@/ui/text/AmountText';
import { Fact } from '@/ui/text/Fact';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';
import type { ItemDetailPartProps } from './ItemTiles';

const cardStyles = themed(({ borderWidth, colors, fontWeight, space, target }) => ({
  facts: { gap: space[2] },
  own: { paddingTop: space[2] },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[3], minHeight: target.min, paddingVertical: space[2] },
  rule: { borderTopWidth: borderWidth, borderTopColor: colors.border },
  pressed: { opacity: 0.6 },
  texts: { flex: 1 },
  chosen: { fontWeight: fontWeight.semibold },
  qty: { fontWeight: fontWeight.semibold, fontVariant: ['tabular-nums'] },
  held: { color: colors.warning },
}));

export function ItemFacts({ detail, item }: ItemDetailPartProps) {
  const styles = useStyles(cardStyles);
  const t = useT();
  const labels = useItemFieldLabels();
  const { margin, customFields } = detail;
  const [rate, mrp, minStock] = [item.gstRate, item.mrp, item.minStock].map(nonZero);
  return (
    <Card>
      <Section title={t('items_keyFacts')}>
        <View style={styles.facts}>
          {item.hsnSac ? <Fact label={t('itemHsn')} value={item.hsnSac} /> : null}
          <Fact label={t('items_gstRate')} value={rate ? `${rate.toFixed()}%` : t('items_noGst')} />
          {item.sku ? <Fact label={t('itemCode')} value={item.sku} /> : null}
          {mrp && (
            <Fact label={t('mrp')}>
              <AmountText value={mrp.toFixed()} />
            </Fact>
          )}
          {margin && (
            <Fact label={t('items_margin')}>
              <Text variant="muted" style={styles.texts}>
                <AmountText value={margin.amount.toFixed()} tone="signed" />
                {` · ${t('items_markup', { percent: fixedString(margin.percent, 1) })}`}
              </Text>
            </Fact>
          )}
          {detail.tracksStock && minStock && <Fact label={t('minStock')} value={detail.withUnit(minStock)} />}
          {item.description ? <Fact label={labels.description} value={item.description} /> : null}
          {customFields.length > 0 && (
            <Text variant="label" style={styles.own}>
              {t('customFields')}
            </Text>
          )}
          {customFields.map(({ id, label, value }) => (
            <Fact key={id} label={label} value={value} />
          ))}
        </View>
      </Section>
    </Card>
  );
}

export function StockByGodown({ detail }: Pick<ItemDetailPartProps, 'detail'>) {
  const styles = useStyles(cardStyles);
  const { colors } = useTheme();
  const t = useT();
  return (
    <Card>
      <Section title={t('items_stockByGodown')}>
        <View>
          {detail.branchStock.map(({ branchId, name, qty, reserved }) => (
            <View key={branchId} style={[styles.row, styles.rule]}>
              <Icon name="warehouse" size={20} color={colors.textMuted} />
              <View style={styles.texts}>
                <Text style={branchId === detail.godown.branchId && styles.chosen}>{name}</Text>
                {!reserved.isZero() && (
                  <Text variant="caption" style={styles.held}>
                    {`${t('items_reservedCol')} ${detail.withUnit(reserved)}`}
                  </Text>
                )}
              </View>
              <Text style={styles.qty}>{detail.withUnit(qty)}</Text>
            </View>
          ))}
        </View>
      </Section>
    </Card>
  );
}

export function ReservedBy({ detail }: Pick<ItemDetailPartProps, 'detail'>) {
  const styles = useStyles(cardStyles);
  const { colors } = useTheme();
  const t = useT();
  const navigate = useNavigate();
  return (
    <Card>
      <Section title={t('items_reservedBy')}>
        <View>
          {detail.reservedLines.map(({ sourceId, docType, number, docDate, partyName, qty }, index) => (
            <Touchable
              // biome-ignore lint/suspicious/noArrayIndexKey: one document may hold the item on several lines
              key={index}
              accessibilityRole="button"
              onPress={() => navigate(docPaths(docType).view(sourceId))}
              style={({ pressed }) => [styles.row, styles.rule, pressed && styles.pressed]}
            >
              <Icon name={docType === 'challan' ? 'truck' : 'inbox'} size={20} color={colors.textMuted} />
              <View style={styles.texts}>
                <Text>{`${t(docType === 'challan' ? 'sales_tabChallans' : 'sales_tabOrders')} · ${number}`}</Text>
                <Text variant="caption">{[partyName, dmyDate(docDate)].filter(Boolean).join(' · ')}</Text>
              </View>
              <Text style={[styles.qty, styles.held]}>{detail.withUnit(qty)}</Text>
            </Touchable>
          ))}
        </View>
      </Section>
    </Card>
  );
}
