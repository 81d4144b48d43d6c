import type { UnitChoice } from '@/data/items/itemLookups';
import { Perm } from '@/domain/company/permissions';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';
import { countsAs } from '../state/lineNumbers';

/** What is to be said of a unit that counts as one of the stock's. */
export interface UnitNote {
  /** The unit in which the stock is counted, "" for none. */
  readonly stockUnit: string;
  /** What it holds by now, though the line does not count by it. */
  readonly known: UnitChoice | null;
  /** The user can say what it holds. */
  readonly asks: boolean;
}

export function unitNoteOf(
  line: EditorLine,
  { settings, units, can }: Pick<EditorSetup, 'settings' | 'units' | 'can'>,
): UnitNote | null {
  const { unitCode, unitChoices } = line;
  const stockUnit = countsAs(line);
  if (stockUnit === null) return null;
  const known = unitChoices?.secondary === unitCode ? unitChoices : null;
  const isListed = units.some(({ code }) => code === unitCode);
  const asks = !unitChoices && stockUnit !== '' && isListed && settings.itemUnits && can(Perm.itemsWrite);
  return { stockUnit, known, asks };
}
