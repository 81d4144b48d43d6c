import { Perm } from '@/domain/company/permissions';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';
import { countsAs } from '../state/lineNumbers';

/** What is to be said of a unit that counts as one of the stock's. */
export interface UnitNote {
  /** The unit in which the stock is counted, "" for none. */
  readonly stockUnit: string;
  /** What somebody has said that it holds since the line was written, which counts as it did. */
  readonly known: Decimal | null;
  /** Nobody has said it, and the user can. */
  readonly asks: boolean;
}

export function unitNoteOf(line: EditorLine, { units, can }: Pick<EditorSetup, 'units' | 'can'>): UnitNote | null {
  const { unitCode, unitChoices } = line;
  const stockUnit = countsAs(line);
  if (stockUnit === null) return null;
  const known = unitChoices?.secondary === unitCode ? toDecimal(unitChoices.factor) : null;
  const isListed = units.some(({ code }) => code === unitCode);
  return { stockUnit, known, asks: !unitChoices && stockUnit !== '' && isListed && can(Perm.itemsWrite) };
}
