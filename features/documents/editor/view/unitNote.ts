import { Perm } from '@/domain/company/permissions';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { formatQty } from '../../../shared/values/quantities';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';
import { countsAs, factorIn, lineNumbers } from '../state/lineNumbers';

/** What is to be said of a unit that counts as one of the stock's, or otherwise than its item says. */
export interface UnitNote {
  /** The unit in which the stock is counted, "" for none. */
  readonly stockUnit: string;
  /** As how many of them it counts. */
  readonly held: string;
  /** What somebody has said that it holds since the line was written, which counts as it did. */
  readonly known: Decimal | null;
  /** Nobody has said it, and the user can. */
  readonly asks: boolean;
}

export function unitNoteOf(line: EditorLine, { units, can }: Pick<EditorSetup, 'units' | 'can'>): UnitNote | null {
  const { unitCode, unitChoices, itemUnits = unitChoices, stockHint } = line;
  const { unitFactor } = lineNumbers(line);
  const known = itemUnits && factorIn(itemUnits, unitCode);
  if (known && stockHint !== null && !unitFactor.eq(known)) {
    const held = formatQty(UnitConversion.inverse(unitFactor), 4);
    return { stockUnit: itemUnits.base, held, known: toDecimal(known), asks: false };
  }
  const stockUnit = countsAs(line);
  if (stockUnit === null) return null;
  const canAsk = !unitChoices && stockUnit !== '' && units.some(({ code }) => code === unitCode);
  return { stockUnit, held: '1', known: null, asks: canAsk && can(Perm.itemsWrite) };
}
