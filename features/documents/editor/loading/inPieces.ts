import { UnitConversion } from '@/domain/items/unitConversion';
import { toDecimal } from '@/domain/money/decimal';
import { largerFirst } from '../../../shared/values/quantities';
import type { EditorSetup } from '../model/useEditorSetup';
import { syncDiscount, withUnit } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import { lineNumbers } from '../state/lineNumbers';

/** Seven pieces, and not the 0.5833 boxes that nobody can count. 0.125 of a unit with three decimals can be counted. */
export function inPieces(line: EditorLine, { settings, units }: Pick<EditorSetup, 'settings' | 'units'>): EditorLine {
  const two = line.unitChoices && largerFirst(line.unitChoices);
  const { qty, freeQty, unitCode } = lineNumbers(line);
  const places = units.find(({ code }) => code === unitCode)?.decimals ?? settings.qtyDecimals;
  if (!two || unitCode !== two.base || qty.decimalPlaces() <= places) return line;
  const factor = toDecimal(two.factor);
  const pieces = UnitConversion.wholePieces(qty, factor);
  if (!pieces) return line;
  const free = line.freeQty && freeQty.times(factor).round().toFixed();
  return syncDiscount({ ...withUnit(line, two.secondary), qty: pieces.toFixed(), freeQty: free });
}
