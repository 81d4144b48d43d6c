import { Perm } from '@/domain/company/permissions';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';
import { countsAs } from '../state/lineNumbers';

/** What is to be said of a unit that counts as one of the stock's. */
export interface UnitNote {
  /** The unit in which the stock is counted, "" for none. */
  readonly stockUnit: string;
  /** The user can say what it holds. */
  readonly asks: boolean;
  /** What somebody has said since the line was written, which counts as it did. */
  readonly known: Decimal | null;
}

export function unitNoteOf(line: EditorLine, { units, can }: Pick<EditorSetup, 'units' | 'can'>): UnitNote | null {
  const { unitCode, unitChoices } = line;
  const stockUnit = countsAs(line);
  if (stockUnit === null) return null;
  if (unitChoices?.secondary === unitCode) return { stockUnit, asks: true, known: toDecimal(unitChoices.factor) };
  const canAsk = !unitChoices && stockUnit !== '' && units.some(({ code }) => code === unitCode);
  return { stockUnit, asks: canAsk && can(Perm.itemsWrite), known: null };
}
