import { Perm } from '@/domain/company/permissions';
import { UnitConversion } from '@/domain/items/unitConversion';
import { type Decimal, toDecimal } from '@/domain/money/decimal';
import { formatQty } from '../../../shared/values/quantities';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';
import { countsAs, factorIn, lineNumbers } from '../state/lineNumbers';

/**
 * A note beside the unit of a line. It appears if nobody has entered how much the unit holds, or if the item now has
 * another factor than the line.
 */
export interface UnitNote {
  /** The unit in which the item's stock is counted. Empty if the item has no unit. */
  readonly stockUnit: string;
  /** How many stock units the line counts for one of its units, e.g. 50 kilos for a bag. */
  readonly held: string;
  /** The item's current factor, if the line still uses another one. Null otherwise. */
  readonly known: Decimal | null;
  /** Whether to ask the user how much the unit holds. */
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
