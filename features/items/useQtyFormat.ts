import { useCallback } from 'react';
import type { Decimal } from '@/domain/money/decimal';
import { useSaleSettings } from '../shared/documents/saleSettings';
import { formatQty, shownPlaces } from '../shared/values/quantities';

export type QtyFormat = (qty: Decimal | null | undefined, unitPlaces?: number | null) => string;

/** Formats quantities with the decimals of the company's setting, or of the unit if it has more. */
export function useQtyFormat(): QtyFormat {
  const { qtyDecimals } = useSaleSettings();
  return useCallback((qty, unitPlaces) => formatQty(qty, shownPlaces(qtyDecimals, unitPlaces)), [qtyDecimals]);
}
