/*
 * Lets the user pick one item, a unit and a quantity, and add them to a stock transfer. The card
 * keeps no state of its own: what it shows and changes lives in `form`, mostly in `form.picker`.
 * Pressing the item field opens a sheet, where the search text goes to the picker and the
 * resulting rows come back as choices with their stock. Picking a row fills the field, and the add
 * button or the keyboard's submit key then hands over to `picker.add`.
 */
import { View } from 'react-native';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { transferStock } from '@/features/stock/transfers/transferQty';
import type { StockTransferForm } from '@/features/stock/transfers/useStockTransferForm';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { PickerField } from '@/ui/fields/PickerField';
import { SearchField } from '@/ui/fields/SearchField';
import { Card } from '@/ui/page/Card';
import { Loading } from '@/ui/page/PageStates';
import { OptionBlock } from '@/ui/sheets/OptionBlock';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { UnitSwitch } from './UnitSwitch';

/**
 * `stock` is capped at 45% of the width, so that a long quantity leaves room for the item's name
 * beside it.
 */
const cardStyles = themed(({ colors, space }) => ({
  card: { gap: space[3] },
  item: { flexDirection: 'row' },
  chosen: { flex: 1 },
  stock: { maxWidth: '45%', textAlign: 'right', fontVariant: ['tabular-nums'] },
  short: { color: colors.danger },
}));

function ItemChoices({ form, onPick }: { readonly form: StockTransferForm; readonly onPick: (id: string) => void }) {
  const styles = useStyles(cardStyles);
  const t = useT();
  // Turned into the text "true" or "false" to serve as a message parameter. The hook has to run
  // before the early returns below, since React needs the same hooks in the same order on each
  // render.
  const mayEdit = String(useCan(Perm.itemsWrite));
  const { rows, query } = form.picker;
  const { inactiveItem: name } = form;
  // Checked before the empty case, so that a list still loading is not reported as having no
  // items.
  if (form.itemsLoading) return <Loading />;
  if (rows.length === 0) {
    // When the form names an inactive item, the message says so, with the trimmed search text as
    // its code, instead of claiming that nothing was found.
    const none = name ? t('items_codeInactive', { code: query.trim(), name, mayEdit }) : t('xferStock_noItems');
    return <Text variant="muted">{none}</Text>;
  }
  // Keyed by item id because the `row` callback below receives an option, which carries no stock.
  // Stock below zero is shown in the danger colour; exactly zero is not.
  const stocks = new Map(
    rows.map(({ id, stock, unit, units }) => [
      id,
      <Text key={id} variant="caption" style={[styles.stock, stock.lt(0) && styles.short]}>
        {t('xferStock_inStock', { qty: transferStock(stock, unit, units) })}
      </Text>,
    ]),
  );
  // An item with an empty code gets `undefined` as its subtitle, not an empty string.
  return (
    <OptionBlock
      options={rows.map(({ id, name, code }) => ({ value: id, label: name, subtitle: code || undefined }))}
      row={({ value }) => ({ accessibilityRole: 'button', after: stocks.get(value), onPress: () => onPick(value) })}
    />
  );
}

/** Chooses an item and its quantity, to add them to the transfer. */
export function TransferItemCard({ form }: { readonly form: StockTransferForm }) {
  const styles = useStyles(cardStyles);
  const t = useT();
  const { picker } = form;
  const { picked } = picker;
  const stock = picked && form.stockOf(picked.id);
  // Uses the unit now chosen in the picker, so the text follows the unit switch. The list in the
  // sheet uses the unit of the row instead.
  const stockText = picked && stock && transferStock(stock, picker.unit, picked.units);
  // Joins what is known: the name alone while there is no stock text, and an empty string while
  // nothing is picked.
  const shown = [picked?.name, stockText && t('xferStock_inStock', { qty: stockText })].filter(Boolean).join(' · ');
  // The picker holds one error at a time, and its value is also the message id. A field therefore
  // shows a message only if the error is its own.
  const errorOf = (id: NonNullable<typeof picker.error>) => (picker.error === id ? t(id) : undefined);
  const label = t('xferStock_item');

  return (
    <Card style={styles.card}>
      <FieldWithHelp label={label} help={t('xferStock_itemHelp')} error={errorOf('xferStock_err_item')}>
        <View style={styles.item}>
          <View style={styles.chosen}>
            <PickerField label={label} placeholder={label} value={shown} onPress={() => picker.choose()} />
          </View>
          {picked && (
            <Button
              variant="ghost"
              icon="x"
              accessibilityLabel={t('xferStock_removeRow', { name: picked.name })}
              onPress={picker.clear}
            />
          )}
        </View>
      </FieldWithHelp>
      <UnitSwitch units={picked?.units ?? null} unit={picker.unit} onChange={picker.setUnit} />
      <FieldWithHelp label={t('xferStock_qty')} help={t('xferStock_qtyHelp')} error={errorOf('xferStock_err_qty')}>
        <NumberInput
          placeholder={t('xferStock_qtyPlaceholder')}
          invalid={picker.error === 'xferStock_err_qty'}
          value={picker.qty}
          onChangeText={picker.setQty}
          onSubmitEditing={picker.add}
          right={picker.unit ? <Text variant="muted">{picker.unit}</Text> : null}
        />
      </FieldWithHelp>
      <Button variant="secondary" icon="plus" label={t('xferStock_addItem')} onPress={picker.add} />
      <Sheet open={picker.choosing} title={label} onClose={picker.stopChoosing}>
        <SearchField autoFocus placeholder={label} value={picker.query} onChangeText={picker.setQuery} />
        <ItemChoices form={form} onPick={picker.pick} />
      </Sheet>
    </Card>
  );
}
