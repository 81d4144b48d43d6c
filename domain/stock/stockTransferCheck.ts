import { UnitConversion } from '../items/unitConversion';
import { type Decimal, toDecimal, zero } from '../money/decimal';
import { plainDecimal } from '../money/plainDecimal';
import { Rounding } from '../money/rounding';

/** Source type of the stock movements that a godown transfer writes. */
export const StockTransferSource = 'transfer';

export interface TransferCheckLine {
  readonly itemId: string;
  readonly qty: string;
  /** Units of `qty` in one base unit. Absent means 1. */
  readonly unitFactor?: Decimal;
  readonly isService: boolean;
  /**
   * Number of decimals that the unit of `qty` allows. If this is more than the company's usual number, `qtyDecimals`,
   * it applies instead.
   */
  readonly unitDecimals?: number;
  /** The item's stock in the source godown, in base units. */
  readonly available: string;
}

export type TransferProblemCode =
  | 'from_required'
  | 'to_required'
  | 'same_godown'
  | 'lines_required'
  | 'service_item'
  | 'qty_invalid'
  | 'qty_decimals'
  | 'duplicate_item';

export interface LineProblem {
  readonly code: TransferProblemCode;
  /** Null for a problem of the whole transfer. */
  readonly line: number | null;
}

export interface TransferCheckInput {
  readonly fromGodownId: string;
  readonly toGodownId: string;
  readonly qtyDecimals: number;
  readonly lines: readonly TransferCheckLine[];
}

const maxQtyDecimals = 4;
const one = toDecimal('1');

function checkQty(text: string, decimals: number): TransferProblemCode | null {
  const qty = plainDecimal(text);
  if (!qty?.gt(0)) return 'qty_invalid';
  return qty.decimalPlaces() > decimals ? 'qty_decimals' : null;
}

/**
 * Whether the godown has less than the quantity. The quantity is rounded to four decimals, like the stock. Otherwise
 * the last 7 bottles of a box of 12 would be 0.58333333 boxes, and so more than the 0.5833 in stock.
 */
const isShort = (available: string, qty: string, factor = one) =>
  (plainDecimal(available) ?? zero).lt(
    Rounding.round(UnitConversion.toBase(toDecimal(qty.trim()), factor), Rounding.line),
  );

/**
 * Checks a stock transfer. `problems` prevent saving. `short` holds the indexes of lines that take more than the source
 * godown has.
 */
export function checkStockTransfer(input: TransferCheckInput): { problems: LineProblem[]; short: number[] } {
  const problems: LineProblem[] = [];
  const short: number[] = [];
  const from = input.fromGodownId.trim();
  const to = input.toGodownId.trim();
  if (from === '') problems.push({ code: 'from_required', line: null });
  if (to === '') problems.push({ code: 'to_required', line: null });
  if (from !== '' && from === to) problems.push({ code: 'same_godown', line: null });
  if (input.lines.length === 0) problems.push({ code: 'lines_required', line: null });

  const maxDecimalsOf = (unit = 0) => Math.min(Math.max(Math.trunc(input.qtyDecimals), unit, 0), maxQtyDecimals);
  const seen = new Set<string>();
  for (const [line, { itemId, qty, unitFactor, isService, available, unitDecimals }] of input.lines.entries()) {
    const codes = [
      isService ? ('service_item' as const) : null,
      checkQty(qty, maxDecimalsOf(unitDecimals)),
      seen.has(itemId) ? ('duplicate_item' as const) : null,
    ].filter((code) => code !== null);
    seen.add(itemId);
    problems.push(...codes.map((code) => ({ code, line })));
    if (codes.length === 0 && isShort(available, qty, unitFactor)) short.push(line);
  }
  return { problems, short };
}
