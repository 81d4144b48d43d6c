import { quotient, toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { readAmount } from '../../../shared/values/parseAmount';
import { syncDiscount, withUnit } from '../reducer/linePrices';
import type { EditorLine } from '../state/editorLine';
import { lineNumbers } from '../state/lineNumbers';

const READABLE_PLACES = 2;

/** What is left of an opened box are seven pieces, and not the 0.5833 boxes that nobody can count. */
export function inPieces(line: EditorLine): EditorLine {
  const { unitChoices: two, unitCode } = line;
  const { qty } = lineNumbers(line);
  if (!two || unitCode !== two.base || qty.decimalPlaces() <= READABLE_PLACES) return line;
  const factor = toDecimal(two.factor);
  const piecesOf = (boxes: string) => readAmount(boxes)?.times(factor).round().toFixed() ?? '';
  const pieces = piecesOf(line.qty);
  if (!quotient(toDecimal(pieces), factor, Rounding.line).eq(qty)) return line;
  return syncDiscount({ ...withUnit(line, two.secondary), qty: pieces, freeQty: piecesOf(line.freeQty) });
}
