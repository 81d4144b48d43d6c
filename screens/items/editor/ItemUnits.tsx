import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { Chip } from '@/ui/controls/Chip';
import { PickerField } from '@/ui/fields/PickerField';
import { Wrap } from '@/ui/page/Wrap';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Text } from '@/ui/text/Text';
import { ItemFieldFrame, ItemFieldPair, ItemInput, type ItemPartProps } from './ItemFields';

type UnitField = 'unitId' | 'secondaryUnitId';

/** The unit in which an item is counted, and a second one in which it is also sold or bought. */
export function ItemUnits({ editor }: ItemPartProps) {
  const t = useT();
  const [picking, setPicking] = useState<UnitField | null>(null);
  const { units, values } = editor;
  const unitOf = (field: UnitField) => units.find(({ id }) => id === values[field]);
  const [base, secondary] = [unitOf('unitId'), unitOf('secondaryUnitId')];
  const rates = editor.savedRates(values.unitId, values.secondaryUnitId);
  // A unit that was deleted since is still the item's, and its factor is still asked for.
  const codes = { base: base?.code ?? '', secondary: secondary?.code ?? '' };

  function picker(field: UnitField, placeholder: string) {
    const unit = unitOf(field);
    return (
      <ItemFieldFrame editor={editor} field={field}>
        <PickerField
          label={editor.label(field)}
          value={unit ? `${unit.code} — ${unit.name}` : ''}
          placeholder={placeholder}
          onPress={() => setPicking(field)}
        />
      </ItemFieldFrame>
    );
  }

  function optionsOf(field: UnitField) {
    const all = units.map(({ id, code, name }) => ({ value: id, label: code, subtitle: name }));
    if (field === 'unitId') return all;
    return [{ value: '', label: t('items_noSecondary') }, ...all.filter(({ value }) => value !== values.unitId)];
  }

  function pick(field: UnitField, id: string) {
    if (field === 'secondaryUnitId' && id !== values.secondaryUnitId) editor.set('conversionFactor', '');
    editor.set(field, id || null);
  }

  return (
    <>
      <ItemFieldPair>
        {picker('unitId', t('items_none'))}
        {(values.unitId || values.secondaryUnitId) && picker('secondaryUnitId', t('items_noSecondary'))}
      </ItemFieldPair>
      {values.unitId && values.secondaryUnitId && (
        <ItemInput
          editor={editor}
          field="conversionFactor"
          as="number"
          left={<Text variant="muted">{`1 ${codes.base} =`}</Text>}
          right={<Text variant="muted">{codes.secondary}</Text>}
        >
          {rates.length > 0 && (
            <Wrap>
              {rates.map((factor) => (
                <Chip
                  key={factor}
                  on={factor === values.conversionFactor.trim()}
                  label={t('items_conversionLine', { ...codes, factor })}
                  onPress={() => editor.set('conversionFactor', factor)}
                />
              ))}
            </Wrap>
          )}
        </ItemInput>
      )}
      {picking && (
        <OptionSheet
          open
          title={editor.label(picking)}
          options={optionsOf(picking)}
          value={values[picking] ?? ''}
          onPick={(id) => pick(picking, id)}
          onClose={() => setPicking(null)}
        />
      )}
    </>
  );
}
