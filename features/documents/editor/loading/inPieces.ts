import { UnitConversion } from '@/domain/items/unitConversion';
import { quotient } from '@/domain/money/decimal';
import type { EditorSetup } from '../model/useEditorSetup';
import { syncDiscount, withUnit } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import { lineNumbers } from '../state/lineNumbers';

/** Seven pieces, and not the 0.5833 boxes that nobody can count. 0.125 of a unit with three decimals can be counted. */
export function inPieces(line: EditorLine, { settings, units }: Pick<EditorSetup, 'settings' | 'units'>): EditorLine {
  const { unitChoices: two, unitCode } = line;
  const { qty, freeQty, unitFactor } = lineNumbers(line);
  const places = units.find(({ code }) => code === unitCode)?.decimals ?? settings.qtyDecimals;
  if (!two || (unitCode !== two.base && unitCode !== two.secondary) || qty.decimalPlaces() <= places) return line;
  const inOther = withUnit(line, unitCode === two.base ? two.secondary : two.base);
  const inOne = quotient(lineNumbers(inOther).unitFactor, unitFactor);
  const pieces = inOne.gt(1) && UnitConversion.wholePieces(qty, inOne);
  if (!pieces) return line;
  const free = line.freeQty && freeQty.times(inOne).round().toFixed();
  return syncDiscount({ ...inOther, qty: pieces.toFixed(), freeQty: free });
}
