/*
 * Shows the form for one item's labels and passes what is typed straight to the model, which holds
 * the values and the errors. Choosing an item or a field for a line needs a sheet, so these
 * presses go to the parent through callbacks. Adding and assigning a code return a result, which
 * is shown as a message here; a refused add is also reported to the parent.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type BarcodeFormError, barcodeSlotCells } from '@/features/printing/labels/barcodeRows';
import type { BarcodeGeneratorModel } from '@/features/printing/labels/useBarcodeGenerator';
import { showResult } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { PickerField } from '@/ui/fields/PickerField';
import { Card } from '@/ui/page/Card';
import { Section } from '@/ui/page/Section';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { slotLabel } from './slotLabel';

interface LabelFormCardProps {
  readonly model: BarcodeGeneratorModel;
  readonly onPickItem: () => void;
  /**
   * `slot` is the position in `barcodeSlotCells`, counted from 0, and is also the index into
   * `form.slots`.
   */
  readonly onChooseField: (slot: number) => void;
  /**
   * Called after a refused add only, not when assigning a code fails.
   */
  readonly onRefused: () => void;
}

const formStyles = themed(({ space }) => ({
  codeRow: { flexDirection: 'row', gap: space[2] },
  code: { flex: 1 },
}));

/** The form for the labels of one item: the item, its code, the number of labels, and their texts. */
export function LabelFormCard({ model, onPickItem, onChooseField, onRefused }: LabelFormCardProps) {
  const styles = useStyles(formStyles);
  const t = useT();
  const { form, errors } = model;

  // Gives the translated text of the first error for the field, or undefined if it has none. The
  // inputs turn this into their `invalid` flag, so mark and text appear together.
  function errorOf(name: BarcodeFormError['field']) {
    const error = errors.find(({ field }) => field === name);
    return error && t(error.message);
  }
  const [itemError, codeError, labelsError] = [errorOf('item'), errorOf('code'), errorOf('labels')];

  // Success and failure have different shapes in the model's result, so each is rebuilt for
  // `showResult`. The new code is filled into the success message.
  async function assignCode() {
    const result = await model.assignCode();
    if (result.ok) showResult(t, { ok: true, message: 'barcode_codeAssigned', values: { code: result.code } });
    else showResult(t, { ok: false, message: result.error.message });
  }

  // All errors are shown at their fields, but the message names only the first. The fallback
  // covers an empty error list, for which `errors[0]` is undefined. The parent is told last, so it
  // can react to the refusal.
  function add() {
    const result = model.add();
    if (result.ok) return showResult(t, result);
    showResult(t, { ok: false, message: result.errors[0]?.message ?? 'barcode_errItem' });
    onRefused();
  }

  return (
    <Card>
      <Section title={t('barcode_formTitle')}>
        <FieldWithHelp label={t('barcode_itemName')} required error={itemError}>
          <PickerField
            label={t('barcode_itemName')}
            value={form.item?.name ?? ''}
            placeholder={t('barcode_itemNamePh')}
            invalid={Boolean(itemError)}
            onPress={onPickItem}
          />
        </FieldWithHelp>
        <FieldWithHelp label={t('barcode_itemCode')} required error={codeError}>
          <View style={styles.codeRow}>
            <View style={styles.code}>
              <Input
                editable={false}
                value={form.code}
                placeholder={t('barcode_itemCodePh')}
                invalid={Boolean(codeError)}
              />
            </View>
            {form.item && !form.codeLocked && (
              <Button
                variant="soft"
                icon="barcode"
                label={t('barcode_assignCode')}
                disabled={!model.canAssignCode || model.busy}
                onPress={() => void assignCode()}
              />
            )}
          </View>
        </FieldWithHelp>
        <FieldWithHelp label={t('barcode_labels')} required error={labelsError}>
          <NumberInput
            inputMode="numeric"
            value={form.labels}
            placeholder={t('barcode_labelsPh')}
            invalid={Boolean(labelsError)}
            onChangeText={model.setLabels}
          />
        </FieldWithHelp>
        {barcodeSlotCells.map((cell, slot) => (
          <FieldWithHelp key={cell} label={slotLabel(t, slot)}>
            <Input
              value={form.slots[slot]?.text}
              placeholder={slot === 0 ? t('barcode_headerPh') : t('barcode_linePh', { n: slot })}
              onChangeText={(text) => model.setSlotText(slot, text)}
              button={
                <Button
                  variant="ghost"
                  icon="chevron-down"
                  accessibilityLabel={t('barcode_chooseField', { slot: slotLabel(t, slot) })}
                  onPress={() => onChooseField(slot)}
                />
              }
            />
          </FieldWithHelp>
        ))}
        <Button icon="plus" label={t('barcode_add')} disabled={!form.item} onPress={add} />
      </Section>
    </Card>
  );
}
