import { taxFactor } from '../gst/pricing';
import { Decimal, toDecimal, zero } from '../money/decimal';
import { Rounding } from '../money/rounding';

export interface SavedLine {
  /** Only lines of the kind "item" are compared with their MRP. */
  readonly kind: string;
  readonly qty: Decimal | string;
  readonly unitPrice: Decimal | string;
  /** Whether the unit price includes tax. */
  readonly inclusive: boolean;
  readonly gstRate: Decimal | string;
  readonly cessRate: Decimal | string;
  readonly discount: Decimal | string;
  readonly mrp: Decimal | string | null;
}

function belowMrp(line: SavedLine): Decimal {
  if (line.kind !== 'item' || line.mrp === null) return zero;
  const factor = line.inclusive ? 1 : taxFactor(toDecimal(line.gstRate), toDecimal(line.cessRate));
  const saved = toDecimal(line.mrp).minus(toDecimal(line.unitPrice).times(factor));
  return saved.gt(0) ? saved.times(toDecimal(line.qty)) : zero;
}

/** The amount that a buyer has saved: all discounts, and the difference between the prices and the MRP. */
export function youSaved(lines: readonly SavedLine[], docDiscount: Decimal | string): Decimal {
  const saved = lines.reduce(
    (sum, line) => sum.plus(toDecimal(line.discount)).plus(belowMrp(line)),
    toDecimal(docDiscount),
  );
  return Rounding.round(Decimal.max(saved, 0), Rounding.line);
}
