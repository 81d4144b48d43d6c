/*
 * Shows one line of a transfer being written, with its available stock, and lets the user change
 * its quantity or unit or remove it. The values come from a row of the form, and edits go back
 * through form functions that find the row by its index. The card holds no state, so a typed
 * character appears once the form passes the new quantity down.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { transferStock } from '@/features/stock/transfers/transferQty';
import type { StockTransferForm } from '@/features/stock/transfers/useStockTransferForm';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Card } from '@/ui/page/Card';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { UnitSwitch } from './UnitSwitch';

/**
 * The row's fields are passed as separate props, not as one object, because `memo` compares prop
 * by prop. An unchanged card skips rendering only while the three functions, `units` and
 * `available` also keep their identity between renders.
 */
type TransferLineCardProps = StockTransferForm['rows'][number] &
  Pick<StockTransferForm, 'setRowQty' | 'setRowUnit' | 'removeRow'> & { readonly index: number };

const lineStyles = themed(({ colors, fontWeight, space }) => ({
  card: { gap: space[3] },
  head: { flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1 },
  name: { fontWeight: fontWeight.semibold },
  short: { color: colors.danger },
  remove: { marginTop: -space[2], marginRight: -space[3] },
}));

/** One item of a new transfer. Memoized, so that typing renders only the card that is edited. */
export const TransferLineCard = memo(function TransferLineCard(props: TransferLineCardProps) {
  // `index` counts from zero and is what the callbacks send back, so it must match the row's
  // present place in the form. The title adds one: index 0 reads "1.".
  const { index, name, code, unit, units, qty, available, error, setRowQty, setRowUnit, removeRow } = props;
  const styles = useStyles(lineStyles);
  const t = useT();
  // Shows "…" until `available` is known. Being an object with `lt`, a stock of zero still counts
  // as known and is written out. The red style below needs a known value under zero, and an empty
  // code is dropped together with its separator.
  const stockText = `${t('xferStock_col_available')}: ${available ? transferStock(available, unit, units) : '…'}`;
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <View style={styles.texts}>
          <Text style={styles.name}>{`${index + 1}. ${name}`}</Text>
          <Text variant="caption" style={available?.lt(0) && styles.short}>
            {[code, stockText].filter(Boolean).join(' · ')}
          </Text>
        </View>
        <Button
          variant="ghost"
          icon="trash"
          accessibilityLabel={t('xferStock_removeRow', { name })}
          style={styles.remove}
          onPress={() => removeRow(index)}
        />
      </View>
      <UnitSwitch units={units} unit={unit} onChange={(next) => setRowUnit(index, next)} />
      <FieldWithHelp label={t('xferStock_col_qty')} help={t('xferStock_qtyHelp')} error={error ? t(error) : undefined}>
        <NumberInput
          invalid={error !== null}
          value={qty}
          onChangeText={(text) => setRowQty(index, text)}
          right={unit ? <Text variant="muted">{unit}</Text> : null}
        />
      </FieldWithHelp>
    </Card>
  );
});
