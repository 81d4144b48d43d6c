import { useCallback } from 'react';
import type { Decimal } from '@/domain/money/decimal';
import { useSaleSettings } from '../shared/documents/saleSettings';
import { formatQty, qtyPlaces } from '../shared/values/quantities';

export type QtyFormat = (qty: Decimal | null | undefined, unitPlaces?: number | null) => string;

/**
 * The number of decimals that are always shown if a quantity has them. Once the company's setting was lowered to whole
 * numbers, a stock of 16.5 would otherwise be shown as 17.
 */
const LEAST_PLACES = 2;

/** Formats quantities with the decimals of the company's setting, or of the unit if it has more. */
export function useQtyFormat(): QtyFormat {
  const { qtyDecimals } = useSaleSettings();
  return useCallback(
    (qty, unitPlaces) => formatQty(qty, Math.max(qtyPlaces(qtyDecimals, unitPlaces), LEAST_PLACES)),
    [qtyDecimals],
  );
}
