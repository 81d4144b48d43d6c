import { UnitConversion } from '@/domain/items/unitConversion';
import { toDecimal } from '@/domain/money/decimal';
import { largerFirst } from '../../../shared/values/quantities';
import type { EditorSetup } from '../model/useEditorSetup';
import { syncDiscount, withUnit } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import { lineNumbers } from '../state/lineNumbers';

/**
 * Converts a quantity to the smaller unit if the larger one needs too many decimals: 7 pieces instead of 0.5833 boxes.
 * A quantity such as 0.125 stays if its unit has three decimals.
 */
export function inPieces(line: EditorLine, { settings, units }: Pick<EditorSetup, 'settings' | 'units'>): EditorLine {
  const unitPair = line.unitChoices && largerFirst(line.unitChoices);
  const { qty, freeQty, unitCode } = lineNumbers(line);
  const places = units.find(({ code }) => code === unitCode)?.decimals ?? settings.qtyDecimals;
  if (!unitPair || unitCode !== unitPair.base || qty.decimalPlaces() <= places) return line;
  const factor = toDecimal(unitPair.factor);
  const pieces = UnitConversion.wholePieces(qty, factor);
  if (!pieces) return line;
  const free = line.freeQty && freeQty.times(factor).round().toFixed();
  return syncDiscount({ ...withUnit(line, unitPair.secondary), qty: pieces.toFixed(), freeQty: free });
}
