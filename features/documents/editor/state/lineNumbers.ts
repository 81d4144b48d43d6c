import type { UnitChoice } from '@/data/items/itemLookups';
import { combinedRate, type TaxedLine } from '@/domain/gst/gstLine';
import { isPackOf } from '@/domain/items/packUnits';
import { UnitConversion } from '@/domain/items/unitConversion';
import { Decimal } from '@/domain/money/decimal';
import { fold } from '@/domain/stock/fold';
import { amountOrZero, readAmount } from '../../../shared/values/parseAmount';
import type { EditorLine } from './editorLine';
import type { EditorState } from './editorState';

/**
 * Works something out once for each line. An edit replaces only the line that it touches, so a key press in a long bill
 * finds the answers for all the others.
 */
export function perLine<Answer>(work: (line: EditorLine) => Answer): (line: EditorLine) => Answer {
  const answers = new WeakMap<EditorLine, Answer>();
  return (line) => {
    if (!answers.has(line)) answers.set(line, work(line));
    return answers.get(line) as Answer;
  };
}

const one = new Decimal(1);

/** What is blank or no number counts as nothing, and as 1 for the factor. */
export const lineNumbers = perLine((line) => ({
  qty: amountOrZero(line.qty),
  freeQty: amountOrZero(line.freeQty),
  unitPrice: amountOrZero(line.unitPrice),
  unitCode: line.unitCode,
  unitFactor: readAmount(line.unitFactor) ?? one,
}));

/** The units of the line in one base unit, where its item has that unit. */
export const factorIn = ({ base, secondary, factor }: UnitChoice, unitCode: string): string | null =>
  unitCode === base ? '1' : unitCode === secondary ? factor : null;

/**
 * The unit of the stock as one of which the line's unit counts, since nobody has said what it holds: two sacks of wheat are two
 * kilos. "" for goods that are counted without a unit, and null where there is nothing to say.
 */
export function countsAs({ unitCode, unitFactor, unitChoices, stockHint, stockUnit }: EditorLine): string | null {
  const counted = stockHint === null ? undefined : (unitChoices?.base ?? stockUnit);
  if (counted === undefined || unitFactor !== '1' || ['', counted].includes(unitCode)) return null;
  // Whose goods have no unit may sell them by the piece or the kilo: only a carton is surely more than one.
  if (counted === '' && !isPackOf(unitCode, counted)) return null;
  const isOne = unitChoices?.secondary === unitCode && unitChoices.factor === '1';
  return isOne ? null : counted;
}

/** Its amount is being typed anew. Taken off the document meanwhile, it would come back without the tax that was chosen for it. */
export const isWipedCharge = ({ kind, unitPrice }: EditorLine): boolean => kind === 'charge' && unitPrice === '';

/** Totals, checks and the save pass over a line in which nothing was entered. */
export function isLiveLine(line: EditorLine): boolean {
  if (isWipedCharge(line)) return false;
  if (line.itemId || line.name.trim()) return true;
  const { qty, unitPrice } = lineNumbers(line);
  return qty.gt(0) || unitPrice.gt(0);
}

/** The document as it counts: with the line that is still being entered. */
export const withQuickLine = (state: EditorState): EditorState =>
  isLiveLine(state.quick) ? { ...state, lines: [...state.lines, state.quick] } : state;

/** Those of its item on the other lines: no piece is on one document twice. */
export const serialsBeside = (state: EditorState, { key, itemId }: EditorLine): string[] =>
  withQuickLine(state).lines.flatMap((line) => (line.itemId === itemId && line.key !== key ? line.serialNos : []));

/** What the other lines take of its item's batches, in base units. */
export const batchesBeside = (state: EditorState, { key, itemId }: EditorLine) =>
  withQuickLine(state).lines.flatMap((line) => {
    if (line.itemId !== itemId || line.key === key || !line.batch) return [];
    const { qty, freeQty, unitFactor } = lineNumbers(line);
    return { batch: line.batch, qty: UnitConversion.toBase(qty.plus(freeQty), unitFactor) };
  });

/** A line that comes back, without the numbers that were entered on others meanwhile. */
export function withOwnSerials(state: EditorState, line: EditorLine): EditorLine {
  if (line.serialNos.length === 0) return line;
  const taken = new Set(serialsBeside(state, line).map(fold));
  const serialNos = line.serialNos.filter((serialNo) => !taken.has(fold(serialNo)));
  return serialNos.length < line.serialNos.length ? { ...line, serialNos } : line;
}

export const findLine = (state: EditorState, key: string): EditorLine | undefined =>
  state.quick.key === key ? state.quick : state.lines.find((line) => line.key === key);

/** The taxes that were chosen for a line, whether the document bears any or not. */
export const lineTaxes = ({ gstRate, cessRate, taxCode, components }: EditorLine): TaxedLine => ({
  gstRate: amountOrZero(gstRate),
  cessRate: readAmount(cessRate),
  taxCode,
  components,
});

/** Of GST, cess and any other levy together, in percent. */
export const lineTaxRate = perLine((line) => combinedRate(lineTaxes(line)).toFixed());

export const isGstCode = (taxCode: string): boolean => taxCode === 'gst' || taxCode === 'igst';

/** The line bears GST or cess of its own rates. */
export function bearsGst({ taxCode, gstRate, cessRate }: EditorLine): boolean {
  return isGstCode(taxCode) && !amountOrZero(gstRate).plus(amountOrZero(cessRate)).isZero();
}
