import type { UnitChoice } from '@/data/items/itemLookups';
import { combinedRate, type TaxedLine } from '@/domain/gst/gstLine';
import { isPackOf } from '@/domain/items/packUnits';
import { UnitConversion } from '@/domain/items/unitConversion';
import { Decimal } from '@/domain/money/decimal';
import { fold } from '@/domain/stock/fold';
import { serialCount } from '@/domain/stock/serialCapacity';
import { amountOrZero, parseAmount, readAmount } from '../../../shared/values/parseAmount';
import type { EditorLine } from './editorLine';
import type { EditorState } from './editorState';

/**
 * Caches the result of `work` for each line. Lines that an edit does not change stay the same objects, so a key press
 * in a long bill need not compute all lines again.
 */
export function perLine<Answer>(work: (line: EditorLine) => Answer): (line: EditorLine) => Answer {
  const answers = new WeakMap<EditorLine, Answer>();
  return (line) => {
    if (!answers.has(line)) answers.set(line, work(line));
    return answers.get(line) as Answer;
  };
}

const one = new Decimal(1);

/** The numbers of a line. Blank or invalid text counts as 0, and as 1 for the factor. */
export const lineNumbers = perLine((line) => ({
  qty: amountOrZero(line.qty),
  freeQty: amountOrZero(line.freeQty),
  unitPrice: amountOrZero(line.unitPrice),
  unitCode: line.unitCode,
  unitFactor: readAmount(line.unitFactor) ?? one,
}));

/** Returns how many units of this kind make one base unit, or null if the item does not have the unit. */
export const factorIn = ({ base, secondary, factor }: UnitChoice, unitCode: string): string | null =>
  unitCode === base ? '1' : unitCode === secondary ? factor : null;

/**
 * If nobody has entered how much the line's unit holds, the unit counts as one stock unit, e.g. a sack as one kilo.
 * Returns the stock unit in this case, otherwise null.
 */
export function countsAs({ unitCode, unitFactor, unitChoices, stockHint, stockUnit }: EditorLine): string | null {
  const counted = stockHint === null ? undefined : (unitChoices?.base ?? stockUnit);
  if (counted === undefined || unitFactor !== '1' || ['', counted].includes(unitCode)) return null;
  // The stock of an item without a unit may be counted in any unit, e.g. in the kilos of this line. Only a pack, e.g. a
  // carton, certainly holds several pieces.
  if (counted === '' && !isPackOf(unitCode, counted)) return null;
  const isOne = unitChoices?.secondary === unitCode && unitChoices.factor === '1';
  return isOne ? null : counted;
}

/**
 * Whether the amount of a charge was deleted, perhaps to type another one. The line is kept meanwhile, because a new
 * line would not have the tax that was chosen for the charge.
 */
export const isWipedCharge = ({ kind, unitPrice }: EditorLine): boolean => kind === 'charge' && unitPrice === '';

/**
 * Whether a line has an item, a name, a quantity or a price. Totals, checks and the save skip all other lines, and
 * charges whose amount was deleted. Text that is no number counts, too, so that it is refused and not left out.
 */
export function isLiveLine(line: EditorLine): boolean {
  if (isWipedCharge(line)) return false;
  if (line.itemId || line.name.trim()) return true;
  const { qty, unitPrice } = lineNumbers(line);
  return qty.gt(0) || unitPrice.gt(0) || [line.qty, line.unitPrice].some((text) => parseAmount(text) === 'invalid');
}

/** Adds the line that is still being entered to the document's lines, since it counts in totals and checks. */
export const withQuickLine = (state: EditorState): EditorState =>
  isLiveLine(state.quick) ? { ...state, lines: [...state.lines, state.quick] } : state;

/** The quantity that a line needs for `count` serial numbers, besides its free goods. */
export const qtyOfSerials = ({ unitFactor, serialFactor }: EditorLine, count: number, freeQty = ''): string =>
  serialCount('0', freeQty, count, unitFactor, serialFactor).qty;

/** Serial numbers of the same item on other lines. A piece can be on a document only once. */
export const serialsBeside = (state: EditorState, { key, itemId }: EditorLine): string[] =>
  withQuickLine(state).lines.flatMap((line) => (line.itemId === itemId && line.key !== key ? line.serialNos : []));

/** The batches of the same item on other lines, with their quantities in base units. */
export const batchesBeside = (state: EditorState, { key, itemId }: EditorLine) =>
  withQuickLine(state).lines.flatMap((line) => {
    if (line.itemId !== itemId || line.key === key || !line.batch) return [];
    const { qty, freeQty, unitFactor } = lineNumbers(line);
    return { batch: line.batch, qty: UnitConversion.toBase(qty.plus(freeQty), unitFactor) };
  });

/** Removes serial numbers from a restored line if other lines have got them since. */
export function withOwnSerials(state: EditorState, line: EditorLine): EditorLine {
  if (line.serialNos.length === 0) return line;
  const taken = new Set(serialsBeside(state, line).map(fold));
  const serialNos = line.serialNos.filter((serialNo) => !taken.has(fold(serialNo)));
  return serialNos.length < line.serialNos.length ? { ...line, serialNos } : line;
}

export const findLine = (state: EditorState, key: string): EditorLine | undefined =>
  state.quick.key === key ? state.quick : state.lines.find((line) => line.key === key);

/** The taxes that were chosen for a line, even if the document is not taxed. */
export const lineTaxes = ({ gstRate, cessRate, taxCode, components }: EditorLine): TaxedLine => ({
  gstRate: amountOrZero(gstRate),
  cessRate: readAmount(cessRate),
  taxCode,
  components,
});

/** GST, cess and all other taxes of a line together, in percent. */
export const lineTaxRate = perLine((line) => combinedRate(lineTaxes(line)).toFixed());

export const isGstCode = (taxCode: string): boolean => taxCode === 'gst' || taxCode === 'igst';

/** Whether GST or cess is set for a line. */
export function bearsGst({ taxCode, gstRate, cessRate }: EditorLine): boolean {
  return isGstCode(taxCode) && !amountOrZero(gstRate).plus(amountOrZero(cessRate)).isZero();
}
