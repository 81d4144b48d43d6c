import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { Decimal } from '@/domain/money/decimal';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { bothWays, factorInvertedFor, factorOf } from '@/features/items/editor/unitFactor';
import { type ActionResult, useAction } from '@/features/shared/editing/useAction';
import { largerFirst } from '@/features/shared/values/quantities';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { UnitFactors, type UnitFactorsProps } from '../../../shared/fields/UnitFactors';
import { type Settling, useSettling } from './settling';

export interface LineUnitNoteProps {
  readonly e: DocumentEditor;
  readonly line: EditorLine;
  readonly settling: Settling;
}

interface UnitQuestionProps extends Pick<UnitFactorsProps, 'onPick'>, Pick<LineUnitNoteProps, 'settling'> {
  readonly unit: string;
  readonly stockUnit: string;
  readonly busy: boolean;
}

/**
 * Asks how many of the smaller unit are in the larger one. If the app does not know which unit is larger, the user
 * chooses that, too.
 */
function UnitQuestion({ unit, stockUnit, busy, settling, onPick }: UnitQuestionProps) {
  const t = useT();
  const [typed, setTyped] = useState('');
  const [refused, setRefused] = useState(false);
  const unitIsLarger = factorInvertedFor(stockUnit, unit);
  const [larger, smaller] = unitIsLarger === false ? [stockUnit, unit] : [unit, stockUnit];
  const factor = factorOf({ conversionFactor: typed, factorInverted: unitIsLarger ?? true });
  const isOpen = factor !== null && unitIsLarger === null && !busy;
  const isWrong = typed.trim() !== '' && factor === null;
  useSettling(settling, () => {
    if (factor && unitIsLarger !== null) onPick(factor);
    setRefused(isOpen || isWrong);
    return !isOpen && !isWrong;
  });
  const error = isWrong ? 'items_err_conversion' : isOpen ? 'sales_unitTap' : null;
  return (
    <FieldWithHelp
      label={t('sales_unitHolds', { larger, smaller })}
      error={refused && error ? t(error) : undefined}
      hint={isOpen ? t('sales_unitTap') : undefined}
    >
      <NumberInput invalid={refused && error !== null} value={typed} onChangeText={setTyped} />
      {factor ? (
        <UnitFactors
          base={stockUnit}
          secondary={unit}
          factors={unitIsLarger === null ? bothWays(factor) : [factor]}
          chosen={unitIsLarger === null ? null : factor}
          disabled={busy}
          onPick={onPick}
        />
      ) : (
        <Note icon="alert" tone="info">
          {t('sales_unitNow', { unit, stockUnit })}
        </Note>
      )}
    </FieldWithHelp>
  );
}

/**
 * Warns if the line may change the stock by a wrong quantity, e.g. by one piece for a box of twelve, or asks how many
 * pieces are in a box.
 */
export function LineUnitNote({ e, line, settling }: LineUnitNoteProps) {
  const t = useT();
  const { space } = useTheme();
  const { run, busy } = useAction(e.giveSecondUnit);
  const [undo, setUndo] = useState<ActionResult['undo']>();
  const { unitCode: unit, unitChoices } = line;
  const note = e.unitNote(line);
  if (!note) {
    return undo && unitChoices ? (
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: space[2] }}>
        <Text>{t('items_conversionLine', largerFirst(unitChoices))}</Text>
        <Button variant="ghost" icon="restore" label={t('undo')} onPress={undo} />
      </View>
    ) : null;
  }
  const { stockUnit, held, known, asks } = note;
  const giveFactor = async (factor: Decimal) => {
    const result = await run(line.key, factor);
    setUndo(() => result?.undo);
  };
  if (asks) return <UnitQuestion {...{ unit, stockUnit, busy, settling }} onPick={giveFactor} />;
  const text = known ? 'sales_unitHere' : stockUnit ? 'sales_countsAs' : 'sales_countsAsOne';
  return (
    <>
      <Note icon="alert" tone="info">
        {t(text, { unit, held, stockUnit })}
      </Note>
      {known && <UnitFactors base={stockUnit} secondary={unit} factors={[known]} disabled={busy} onPick={giveFactor} />}
    </>
  );
}
