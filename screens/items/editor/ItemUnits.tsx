import { useState } from 'react';
import { unitName, unitOption } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import { toDecimal } from '@/domain/money/decimal';
import { bothWays, factorInvertedFor, factorOf, offeredFactors, typedFactor } from '@/features/items/editor/unitFactor';
import { Button } from '@/ui/controls/Button';
import { PickerField } from '@/ui/fields/PickerField';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Note } from '@/ui/text/Note';
import { KeptInView } from '../../shared/fields/KeptInView';
import { UnitFactors, type UnitFactorsProps } from '../../shared/fields/UnitFactors';
import { ItemFieldFrame, ItemFieldPair, ItemInput, type ItemPartProps } from './ItemFields';

type UnitField = 'unitId' | 'secondaryUnitId';

function Recount({ editor: { recount, keepUnit } }: ItemPartProps) {
  const t = useT();
  if (!recount) return null;
  return (
    <KeptInView>
      <Note icon="alert" tone="info">
        {t(recount.text, recount)}
      </Note>
      {recount.counted && <Button variant="soft" label={t('items_unitKeep', recount)} onPress={keepUnit} />}
    </KeptInView>
  );
}

/** Asks how many of the smaller unit make one of the larger. */
function Factor({ editor, ...units }: ItemPartProps & Pick<UnitFactorsProps, 'base' | 'secondary'>) {
  const t = useT();
  const { base, secondary } = units;
  const secondaryIsLarger = factorInvertedFor(base, secondary);
  const [larger, smaller] = secondaryIsLarger ? [secondary, base] : [base, secondary];
  const { conversionFactor, factorInverted, unitId, secondaryUnitId } = editor.values;
  const chosen = factorOf(editor.values);
  const typed = chosen ?? factorOf({ conversionFactor, factorInverted: false });
  // A typed 12 can mean 12 pieces in a strip or 12 strips in a piece. The form offers both meanings, unless it is clear
  // which unit is larger.
  const isClear = secondaryIsLarger !== null && secondaryIsLarger === factorInverted;
  const meanings = typed ? (isClear ? [typed] : bothWays(typed)) : [];
  const factors = offeredFactors(meanings, editor.savedRates(unitId, secondaryUnitId).map(toDecimal));
  const asks = conversionFactor ? t('sales_unitTap') : t('sales_unitHolds', { larger, smaller });
  return (
    <ItemInput editor={editor} field="conversionFactor" as="number" hint={chosen ? undefined : asks}>
      {factors.length > 0 && (
        <KeptInView>
          <UnitFactors
            {...units}
            factors={factors}
            chosen={chosen}
            onPick={(factor) => {
              const typedFields = typedFactor(factor);
              editor.set('conversionFactor', typedFields.conversionFactor);
              editor.set('factorInverted', typedFields.factorInverted);
            }}
          />
          {editor.recountsPacks && (
            <Note icon="alert" tone="info">
              {t('items_unitBefore')}
            </Note>
          )}
        </KeptInView>
      )}
    </ItemInput>
  );
}

/** The unit in which an item is counted, and a second unit in which it can be sold or bought. */
export function ItemUnits({ editor }: ItemPartProps) {
  const t = useT();
  const [picking, setPicking] = useState<UnitField | null>(null);
  const { units, values } = editor;
  const unitOf = (field: UnitField) => units.find(({ id }) => id === values[field]);

  function picker(field: UnitField, placeholder: string) {
    const unit = unitOf(field);
    return (
      <ItemFieldFrame editor={editor} field={field}>
        <PickerField
          label={editor.label(field)}
          value={unit ? `${unit.code} — ${unitName(unit, t)}` : ''}
          placeholder={placeholder}
          onPress={() => setPicking(field)}
        />
        {field === 'unitId' && <Recount editor={editor} />}
      </ItemFieldFrame>
    );
  }

  function optionsOf(field: UnitField) {
    const all = units.map((unit) => ({ value: unit.id, ...unitOption(unit, t) }));
    if (field === 'unitId') return all;
    return [{ value: '', label: t('items_noSecondary') }, ...all.filter(({ value }) => value !== values.unitId)];
  }

  return (
    <>
      <ItemFieldPair>
        {picker('unitId', t('items_none'))}
        {(values.unitId || values.secondaryUnitId) && picker('secondaryUnitId', t('items_noSecondary'))}
      </ItemFieldPair>
      {values.unitId && values.secondaryUnitId && values.unitId !== values.secondaryUnitId && (
        // Also shown if a unit has been deleted: the item still has it, and needs the factor.
        <Factor editor={editor} base={unitOf('unitId')?.code ?? ''} secondary={unitOf('secondaryUnitId')?.code ?? ''} />
      )}
      {picking && (
        <OptionSheet
          open
          title={editor.label(picking)}
          options={optionsOf(picking)}
          value={values[picking] ?? ''}
          noMatchHint={t('items_unitMissing')}
          onPick={(id) => editor.set(picking, id || null)}
          onClose={() => setPicking(null)}
        />
      )}
    </>
  );
}
