import { type Decimal, quotient } from '@/domain/money/decimal';

/** What a sale leaves over the cost, also in percent of the cost. */
export function marginOf(salePrice: Decimal | null | undefined, cost: Decimal | null | undefined) {
  if (!salePrice?.gt(0) || !cost?.gt(0)) return null;
  const amount = salePrice.minus(cost);
  return { amount, percent: quotient(amount.times(100), cost, 1) };
}
