import { inUnit } from '@/data/documents/conversionSource';
import { batchFields } from '@/data/stock/batches';
import { goodsLeft } from '@/domain/documents/returnedGoods';
import { Decimal, sum, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { pointsText } from '@/domain/parties/loyalty';
import { fold } from '@/domain/stock/fold';
import { mayBeBatch } from '@/domain/stock/meantBatch';
import { readAmount } from '../../../shared/values/parseAmount';
import { syncDiscount, withUnit } from '../reducer/linePrices';
import type { EditorLine } from './editorLine';
import type { EditorState } from './editorState';
import { isLiveLine, lineNumbers, lineTaxRate } from './lineNumbers';
import { lineQtyText, twoPlacesOrBlank } from './numberTexts';

/** A line of the bill with what is left of it. */
export interface ReturnableLine {
  readonly id: string;
  /** As all that is left comes back: at the price, discount, tax, credit and unit of the bill. */
  readonly line: EditorLine;
  /** With its tax. */
  readonly worth: string;
}

/** What a return takes of its bill beside the goods, by itself. */
interface Shares {
  readonly docDiscount: string;
  readonly loyaltyPoints: string;
  readonly charges: readonly EditorLine[];
  /** By line. */
  readonly free: Readonly<Record<string, string>>;
}

/** What of a bill has not come back, without the return that is being written. */
export interface ReturningBill {
  readonly placeOfSupply: string;
  readonly lines: readonly ReturnableLine[];
  readonly docDiscount: string;
  /** In hundredths. */
  readonly points: string;
  readonly total: string;
  /** The most by which the last return may differ from its own sum, to leave the party where it stood before the bill. */
  readonly roundOffMost: string;
  readonly charges: readonly EditorLine[];
  /** Somebody has typed a charge: they are left alone. */
  readonly chargesTyped: boolean;
  /** What the editor filled in itself. Where the form says something else, somebody has typed. */
  readonly filled: Pick<Shares, 'docDiscount' | 'loyaltyPoints'>;
  /** What a stored return took, for as long as its goods are the same: a note on it must not round anything anew. */
  readonly stored: (Shares & { readonly goods: string }) | null;
  /** The other returns of the bill that this was worked out from; null where nobody knows. */
  readonly known: string | null;
}

/** What comes back was supplied where its bill says. A return that an older version gave another place can be put right. */
export const maySupplyTo = ({ refInvoiceId, returning, placeOfSupply }: EditorState, place: string): boolean =>
  !refInvoiceId || place === placeOfSupply || place === returning?.placeOfSupply;

/** Rupees off a whole line may leave pieces that were sold alike a part of a paisa apart, and a dozen of them twelve times as far. */
const PRICE_ROUNDED_MOST = 0.01;

const amount = (text: string) => readAmount(text) ?? zero;

const sameGoods = (one: EditorLine, other: EditorLine) =>
  one.itemId === other.itemId && (one.itemId !== null || one.name.trim() === other.name.trim());

/** While it is typed, a batch of the bill is known by its number and by whatever else there is of it. */
function sameBatch({ batch }: EditorLine, { batch: billed }: EditorLine): boolean {
  if (!batch?.batchNo) return true;
  if (!billed) return false;
  if (batch.id && billed.id) return batch.id === billed.id;
  return mayBeBatch({ itemId: '', ...batchFields(batch) }, { itemId: '', ...batchFields(billed) });
}

/** Whether all serial numbers of a line were sold on that line of the bill, and have not come back. */
function hasSerials({ serialNos }: EditorLine, billed: EditorLine): boolean {
  if (serialNos.length === 0 || serialNos === billed.serialNos) return true;
  const sold = new Set(billed.serialNos.map(fold));
  return serialNos.every((serialNo) => sold.has(fold(serialNo)));
}

const isFrom = (line: EditorLine, { line: billed }: ReturnableLine) =>
  sameGoods(line, billed) && sameBatch(line, billed) && hasSerials(line, billed);

/** Goods at the terms of their line of the bill. A price that somebody typed stays, and so does the unit that was chosen. */
function asBilled(line: EditorLine, { id, line: billed }: ReturnableLine): EditorLine {
  const { key, qty, serialNos } = line;
  if (line.itemId === null && line.unitPrice !== '') return { ...line, sourceLineId: id };
  const own = { key, qty: qty || '1', serialNos, batch: line.batch ?? billed.batch, freeQty: '', sourceLineId: id };
  // The item may have got its second unit after the bill.
  const unitChoices = billed.unitChoices ?? line.unitChoices;
  const tied = { ...billed, ...own, unitChoices, freeAuto: true };
  // Picked afresh it is counted as it was sold.
  if (line.sourceLineId === null) return syncDiscount(tied);
  const typed = line.priceAuto === false ? { unitPrice: line.unitPrice, priceAuto: false } : {};
  return syncDiscount({ ...withUnit(tied, line.unitCode), ...typed });
}

/** Points each line to the line of the bill that it takes back, however it got onto the return. */
function tiedToBill(state: EditorState, bill: ReturningBill): EditorState {
  const byId = new Map(bill.lines.map((line) => [line.id as string | null, line]));
  const room = new Map(bill.lines.map(({ id, line }) => [id, lineNumbers(line).qty]));
  const take = (line: EditorLine, billed: ReturnableLine) => {
    const { qty, unitFactor } = lineNumbers(line);
    const part = inUnit(qty, unitFactor, lineNumbers(billed.line).unitFactor);
    room.set(billed.id, (room.get(billed.id) ?? zero).minus(part));
  };
  const all = [...state.lines, state.quick];
  const loose = new Set<EditorLine>();
  for (const line of all) {
    if (line.kind !== 'item') continue;
    const own = byId.get(line.sourceLineId);
    if (own && isFrom(line, own)) take(line, own);
    else if (isLiveLine(line)) loose.add(line);
  }
  if (loose.size === 0) return state;
  const tie = (line: EditorLine): EditorLine => {
    if (!loose.has(line)) return line;
    const from = bill.lines.filter((billed) => isFrom(line, billed));
    const open = from.find(({ id }) => room.get(id)?.gt(0)) ?? from[0];
    if (!open) return line;
    const tied = asBilled(line, open);
    take(tied, open);
    return tied;
  };
  return { ...state, lines: state.lines.map(tie), quick: tie(state.quick) };
}

/** Tells whether a line takes back something that the bill has. */
function isBilledBy({ lines }: ReturningBill) {
  const byId = new Map(lines.map((line) => [line.id as string | null, line]));
  return (line: EditorLine) => {
    const billed = byId.get(line.sourceLineId);
    return billed !== undefined && isFrom(line, billed);
  };
}

const goodsOf = (id: string, line: EditorLine) => ({
  ...line,
  ...lineNumbers(line),
  id,
  batchId: line.batch && (line.batch.id ?? fold(line.batch.batchNo)),
  discount: readAmount(line.discount),
  taxRate: toDecimal(lineTaxRate(line)),
});

const billedGoods = ({ lines }: ReturningBill) =>
  lines.map(({ id, line }) => ({ ...goodsOf(id, line), sourceLineId: null }));

/** How much of each line of the bill comes back, 1 for all that is left of it. */
function partsBack(state: Pick<EditorState, 'lines'>, bill: ReturningBill): Decimal[] {
  const billed = new Map(bill.lines.map((line) => [line.id as string | null, line]));
  const back = new Map<string, Decimal>();
  for (const line of state.lines) {
    const from = billed.get(line.sourceLineId);
    if (!from || !sameGoods(line, from.line)) continue;
    const { qty, unitFactor } = lineNumbers(line);
    const part = inUnit(qty, unitFactor, lineNumbers(from.line).unitFactor);
    back.set(from.id, (back.get(from.id) ?? zero).plus(part));
  }
  const lefts = bill.lines.map(({ line }) => lineNumbers(line).qty);
  const parts = bill.lines.map(({ id }) => Rounding.round(back.get(id) ?? zero, Rounding.line));
  if (parts.some((part, at) => part.gt(lefts[at] ?? zero))) {
    // What is typed beyond one line of the bill is from another with the same goods.
    const { left } = goodsLeft(
      billedGoods(bill),
      liveGoods(state).map((line) => goodsOf(line.key, line)),
    );
    for (const [at, { id }] of bill.lines.entries()) parts[at] = (lefts[at] ?? zero).minus(left.get(id)?.qty ?? zero);
  }
  return parts.map((part, at) => {
    const left = lefts[at] ?? zero;
    return left.isZero() || part.gte(left) ? new Decimal(1) : part.div(left);
  });
}

/** The last of the bill's goods come back with this return. */
export const returnsTheRest = (state: Pick<EditorState, 'lines' | 'returning'>): boolean =>
  state.returning !== null && partsBack(state, state.returning).every((part) => part.eq(1));

/** Names the goods on a return, whatever else it says. Lines that were entered afresh are others. */
export const goodsKey = ({ lines }: Pick<EditorState, 'lines'>): string =>
  lines
    .filter((line) => line.kind === 'item' && isLiveLine(line))
    .map(({ key, sourceLineId, qty, unitFactor }) => [key, sourceLineId, amount(qty), unitFactor].join())
    .join(' ');

const keepsItsGoods = (state: EditorState) => state.returning?.stored?.goods === goodsKey(state);

const liveGoods = ({ lines }: Pick<EditorState, 'lines'>) =>
  lines.filter((line) => line.kind === 'item' && isLiveLine(line));

/** The items that a return can take back. */
export const billedItemIds = ({ returning }: Pick<EditorState, 'returning'>): string[] => [
  ...new Set(returning?.lines.flatMap(({ line }) => line.itemId ?? [])),
];

/** What a base unit of a line of the bill came to, with its tax. */
function unitWorth({ line, worth }: ReturnableLine): Decimal {
  const { qty, unitFactor } = lineNumbers(line);
  return qty.isZero() ? zero : amount(worth).times(unitFactor).div(qty);
}

/**
 * The lines that take back more than their own line of the bill has left, where the bill has the others at another price: three
 * that were sold at 70 must not come back at the 80 of the fourth.
 */
export function linesBeyondTheirPrice(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const goods = liveGoods(state);
  const inBase = (line: EditorLine) => lineNumbers(line).qty.div(lineNumbers(line).unitFactor);
  const backOf = Map.groupBy(goods, ({ sourceLineId }) => sourceLineId);
  const excess = (billed: readonly ReturnableLine[]) =>
    sum(billed.flatMap(({ id, line }) => [...(backOf.get(id) ?? []).map(inBase), inBase(line).negated()]));
  // Each key asks again, and hardly ever is there a line to compare with all others.
  if (!returning.lines.some((own) => excess([own]).gt(0))) return [];
  const isOver = (own: ReturnableLine) => {
    const worth = unitWorth(own);
    const most = lineNumbers(own.line).unitFactor.times(PRICE_ROUNDED_MOST);
    const isAlike = (other: ReturnableLine) =>
      sameGoods(other.line, own.line) && unitWorth(other).minus(worth).abs().lte(most);
    return Rounding.round(excess(returning.lines.filter(isAlike)), Rounding.line).gt(0);
  };
  const over = new Set<string | null>(returning.lines.filter(isOver).map(({ id }) => id));
  return goods.filter(({ sourceLineId, priceAuto }) => over.has(sourceLineId) && priceAuto !== false);
}

/** The lines that take back more than the bill has left, as the books count it. An older return may hold some: it stays. */
export function linesAboveBilled(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const back = liveGoods(state).filter(isBilledBy(returning));
  const { above } = goodsLeft(
    billedGoods(returning),
    back.map((line) => goodsOf(line.key, line)),
  );
  return state.lines.filter(({ key }) => above.has(key));
}

/** The lines whose goods, or whose serial numbers, the bill does not have. */
export function linesNotBilled(state: EditorState): EditorLine[] {
  const { returning } = state;
  if (!returning || keepsItsGoods(state)) return [];
  const isBilled = isBilledBy(returning);
  return liveGoods(state).filter((line) => !isBilled(line));
}

/** Whether a return that comes to so much gives back more money than its bill has left, however its parts were rounded. */
export const isAboveBillTotal = ({ returning }: Pick<EditorState, 'returning'>, rupees: string): boolean =>
  returning !== null && toDecimal(rupees).minus(returning.total).gt(returning.roundOffMost);

export function sharesOf(state: EditorState, bill: ReturningBill): Shares {
  const parts = partsBack(state, bill);
  const whole = parts.every((part) => part.eq(1));
  const worths = bill.lines.map(({ worth }) => amount(worth));
  const all = sum(worths);
  const share = all.isZero() ? zero : sum(worths.map((worth, at) => worth.times(parts[at] ?? zero))).div(all);
  const discountLeft = amount(bill.docDiscount);
  const pointsLeft = new Decimal(bill.points);
  const pointsC = BigInt((whole ? pointsLeft : pointsLeft.times(share).floor()).toFixed(0));
  return {
    docDiscount: twoPlacesOrBlank(whole ? discountLeft : Rounding.round(discountLeft.times(share), Rounding.minor)),
    loyaltyPoints: pointsC > 0n ? pointsText(pointsC) : '',
    charges: whole ? bill.charges : [],
    free: freeGoods(state.lines, bill, parts),
  };
}

/** A free box is twelve free pieces on a line that counts them. */
const freeIn = (line: EditorLine, billed: EditorLine) =>
  inUnit(lineNumbers(billed).freeQty, lineNumbers(billed).unitFactor, lineNumbers(line).unitFactor);

/** They come back with the last of their line, on the last part of it where it was split, as by its batches. */
function freeGoods(lines: readonly EditorLine[], bill: ReturningBill, parts: readonly Decimal[]) {
  const free = new Map<string, Decimal>();
  for (const [at, { id, line: billed }] of bill.lines.entries()) {
    if (billed.freeQty === '' || !parts[at]?.eq(1)) continue;
    const open = lines.filter((line) => line.freeAuto && sameGoods(line, billed));
    const line = open.findLast(({ sourceLineId }) => sourceLineId === id) ?? open.at(-1);
    if (line) free.set(line.key, (free.get(line.key) ?? zero).plus(freeIn(line, billed)));
  }
  return Object.fromEntries([...free].map(([key, qty]) => [key, lineQtyText(qty)]));
}

/**
 * A return stays tied to its bill: its lines stand for lines of the bill, and of the bill's discount and points it takes the
 * share of its goods, the last one whatever is left. Free goods come back with the last of their line, charges with the last
 * of all. What somebody typed stays.
 */
export function withReturnShares(before: EditorState): EditorState {
  const { returning } = before;
  if (!returning) return before;
  const state = tiedToBill(before, returning);
  const { charges, free, ...filled } =
    keepsItsGoods(state) && returning.stored ? returning.stored : sharesOf(state, returning);
  const { docDiscount, loyaltyPoints } = returning.filled;
  // The switch may have been turned off, with the points still in their box.
  const pointsUntyped = state.loyaltyPoints === loyaltyPoints && state.loyaltyUse === (loyaltyPoints !== '');
  const untyped = {
    ...(state.docDiscount === docDiscount && { docDiscount: filled.docDiscount }),
    ...(pointsUntyped && { loyaltyPoints: filled.loyaltyPoints, loyaltyUse: filled.loyaltyPoints !== '' }),
  };

  const ownCharges = state.lines.filter(({ kind }) => kind === 'charge');
  const keepsCharges = returning.chargesTyped || (charges.length > 0 && ownCharges.length > 0);
  const goods = state.lines.filter(({ kind }) => kind !== 'charge').map((line) => withFree(line, free[line.key] ?? ''));
  const lines = [...goods, ...(keepsCharges ? ownCharges : charges)];
  const sameLines = lines.length === state.lines.length && lines.every((line, at) => line === state.lines[at]);
  return {
    ...state,
    ...untyped,
    lines: sameLines ? state.lines : lines,
    returning: {
      ...returning,
      filled: { docDiscount: filled.docDiscount, loyaltyPoints: filled.loyaltyPoints },
    },
  };
}

const withFree = (line: EditorLine, freeQty: string) =>
  line.freeAuto && line.freeQty !== freeQty ? { ...line, freeQty } : line;
