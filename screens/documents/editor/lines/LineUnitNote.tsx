import { type RefObject, useEffect, useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { unitReadings } from '@/features/documents/editor/view/unitNote';
import { useAction } from '@/features/shared/editing/useAction';
import { largerFirst } from '@/features/shared/values/quantities';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { nothingTyped } from './LineTrackingFields';

export interface LineUnitNoteProps {
  readonly e: DocumentEditor;
  readonly line: EditorLine;
  /** False while a number stands there of which nobody has said what it means. */
  readonly answered: RefObject<() => boolean>;
}

type Asked = NonNullable<ReturnType<DocumentEditor['unitNote']>>;

/** A number alone does not tell which of the two units is the larger: what it means is tapped. */
function UnitQuestion({ e, line, answered, known, stockUnit }: LineUnitNoteProps & Asked) {
  const t = useT();
  const [typed, setTyped] = useState('');
  const [refused, setRefused] = useState(false);
  const { run, busy } = useAction(e.sayUnit);
  const units = { unit: line.unitCode, stockUnit };
  const factors = known ? [known.factor] : unitReadings(typed);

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

  const problem = factors.length > 0 ? 'sales_unitTap' : 'items_err_conversion';
  return (
    <FieldWithHelp
      label={t('sales_unitHolds', units)}
      error={refused ? t(problem) : undefined}
      hint={!known && factors.length > 0 ? t('sales_unitTap') : undefined}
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
      {(known || factors.length === 0) && (
        <Note icon="alert" tone="info">
          {t('sales_unitNow', units)}
        </Note>
      )}
      {factors.length > 0 && (
        <Wrap>
          {factors.map((factor) => (
            <Chip
              key={factor}
              on={false}
              disabled={busy}
              label={t('items_conversionLine', largerFirst({ base: stockUnit, secondary: line.unitCode, factor }))}
              onPress={() => run(line.key, factor)}
            />
          ))}
        </Wrap>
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
