import type { UnitChoice } from '@/data/items/itemLookups';
import { Perm } from '@/domain/company/permissions';
import { UnitConversion } from '@/domain/items/unitConversion';
import { readAmount } from '../../../shared/values/parseAmount';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';

/** What is to be said of a unit that counts as one of the stock's: two sacks of wheat would be two kilos. */
export interface UnitNote {
  /** The unit in which the stock is counted, "" for none. */
  readonly stockUnit: string;
  /** What it holds by now, though the line does not count by it. */
  readonly known: UnitChoice | null;
  /** The user can say what it holds. */
  readonly asks: boolean;
}

export function unitNoteOf(
  { unitCode, unitFactor, unitChoices, stockHint, ...line }: EditorLine,
  { settings, units, can }: Pick<EditorSetup, 'settings' | 'units' | 'can'>,
): UnitNote | null {
  const stockUnit = stockHint === null ? undefined : (unitChoices?.base ?? line.stockUnit);
  if (stockUnit === undefined || unitFactor !== '1' || unitCode === '' || unitCode === stockUnit) return null;
  const known = unitChoices?.secondary === unitCode ? unitChoices : null;
  if (known?.factor === '1') return null;
  const isListed = units.some(({ code }) => code === unitCode);
  const asks = !unitChoices && stockUnit !== '' && isListed && settings.itemUnits && can(Perm.itemsWrite);
  return { stockUnit, known, asks };
}

/** What a number between two units may mean, each as the factor of the stock's unit: 1 BAG = 50 KGS, or 1 KGS = 50 BAG. */
export function unitReadings(typed: string): string[] {
  const number = readAmount(typed);
  return number?.gt(0) ? [...new Set([UnitConversion.turned(number).toFixed(), number.toFixed()])] : [];
}
