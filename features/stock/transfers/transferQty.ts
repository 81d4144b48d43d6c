import type { Decimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';

/** 25, 2.5 or 0.1235. */
export const transferQty = (qty: Decimal): string => Rounding.round(qty, Rounding.line).toString();

/** "25 KGS", or the bare number for an item without a unit. */
export const transferQtyIn = (qty: Decimal, unit: string): string => `${transferQty(qty)} ${unit}`.trim();
