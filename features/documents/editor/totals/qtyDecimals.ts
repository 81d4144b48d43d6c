import { qtyPlaces } from '../../../shared/values/quantities';
import type { EditorSetup } from '../model/useEditorSetup';
import type { EditorLine } from '../state/editorLine';
import { lineNumbers } from '../state/lineNumbers';

/** The decimals of the line's quantities, whichever has more. A free quantity that the editor computed does not count. */
function decimalsOf(line: EditorLine): number {
  const { qty, freeQty } = lineNumbers(line);
  return Math.max(qty.decimalPlaces(), line.freeAuto ? 0 : freeQty.decimalPlaces());
}

/**
 * Finds lines whose quantity has more decimals than the company's setting and the line's unit allow, e.g. 2.5 pieces. A
 * quantity with as many decimals as the item had when the form was opened is allowed: the setting may have changed since
 * the bill or its order was saved. So is a quantity that follows from serial numbers, e.g. 5 bottles of a box of 12.
 */
export function linesWithSpareDecimals(
  lines: readonly EditorLine[],
  opened: readonly EditorLine[],
  { settings, units }: { readonly settings: Pick<EditorSetup['settings'], 'qtyDecimals'> } & Pick<EditorSetup, 'units'>,
): EditorLine[] {
  return lines.filter((line) => {
    const decimals = decimalsOf(line);
    if (decimals === 0 || line.kind !== 'item' || line.serialNos.length > 0) return false;
    // A unit can have more decimals than the setting: with three decimals for kilograms, 125 grams are billed as 0.125.
    const places = qtyPlaces(settings.qtyDecimals, units.find(({ code }) => code === line.unitCode)?.decimals);
    return decimals > places && !opened.some((one) => one.itemId === line.itemId && decimalsOf(one) >= decimals);
  });
}
