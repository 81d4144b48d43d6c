import { type RefObject, useEffect, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { toDecimal } from '@/domain/money/decimal';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { factorOf, offeredFactors, typedFactor } from '@/features/items/editor/unitFactor';
import { useSavedRates } from '@/features/items/editor/useSavedRates';
import { useAction } from '@/features/shared/editing/useAction';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { UnitFactors } from '../../../shared/fields/UnitFactors';
import { nothingTyped } from './LineTrackingFields';

export interface LineUnitNoteProps {
  readonly e: DocumentEditor;
  readonly line: EditorLine;
  /** False while a number stands there of which nobody has said what it means. */
  readonly answered: RefObject<() => boolean>;
  /** What follows is told over the sheet, with the way back. */
  readonly onAnswer: () => void;
}

type Asked = NonNullable<ReturnType<DocumentEditor['unitNote']>>;

/** A number alone does not tell which of the two units is the larger: what it means is tapped. */
function UnitQuestion({ e, line, answered, onAnswer, known, stockUnit }: LineUnitNoteProps & Asked) {
  const t = useT();
  const [typed, setTyped] = useState('');
  const [refused, setRefused] = useState(false);
  const { run, busy } = useAction(e.sayUnit);
  const { savedRates } = useSavedRates();
  const units = { unit: line.unitCode, stockUnit };
  const idOf = (unit: string) => e.units.find(({ code }) => code === unit)?.id ?? null;
  const answer = { conversionFactor: typed, factorTurned: true };
  const factors = known
    ? [typedFactor(toDecimal(known.factor))]
    : offeredFactors(answer, savedRates(idOf(stockUnit), idOf(line.unitCode))).map(({ on: _, ...factor }) => factor);

  useEffect(() => {
    const open = typed.trim() !== '' && !busy;
    answered.current = () => {
      setRefused(open);
      return !open;
    };
    return () => {
      answered.current = nothingTyped;
    };
  }, [answered, typed, busy]);

  const problem = factorOf(answer) ? 'sales_unitTap' : 'items_err_conversion';
  return (
    <FieldWithHelp
      label={t('sales_unitHolds', units)}
      error={refused ? t(problem) : undefined}
      hint={factors.length > 0 ? t('sales_unitTap') : undefined}
    >
      {!known && (
        <NumberInput
          left={<Text variant="muted">{`1 ${line.unitCode} =`}</Text>}
          right={<Text variant="muted">{stockUnit}</Text>}
          invalid={refused}
          value={typed}
          onChangeText={(text) => {
            setTyped(text);
            setRefused(false);
          }}
        />
      )}
      {!factorOf(answer) && (
        <Note icon="alert" tone="info">
          {t('sales_unitNow', units)}
        </Note>
      )}
      {factors.length > 0 && (
        <UnitFactors
          base={stockUnit}
          second={line.unitCode}
          factors={factors}
          disabled={busy}
          onPick={(factor) => {
            onAnswer();
            void run(line.key, factor);
          }}
        />
      )}
    </FieldWithHelp>
  );
}

/** Says that a unit counts as one of the stock's, and asks what it holds where that can be answered. */
export function LineUnitNote(props: LineUnitNoteProps) {
  const t = useT();
  const note = props.e.unitNote(props.line);
  if (!note) return null;
  if (note.asks || note.known) return <UnitQuestion {...props} {...note} />;
  const units = { unit: props.line.unitCode, stockUnit: note.stockUnit };
  return (
    <Note icon="alert" tone="info">
      {note.stockUnit ? t('sales_countsAs', units) : t('sales_countsAsOne', units)}
    </Note>
  );
}
