const texts = {
  no_lines: 'document has no lines',
  exchange_rate: 'exchange rate must be positive',
  negative_discount: 'document discount is negative',
  negative_share: 'document discount cannot be negative',
  discount_above_items: 'document discount exceeds the value of the items',
  discount_to_zero: 'a discount cannot take a taxed bill to zero',
  discount_percent: 'discount percent must be between 0 and 100',
  round_off_multiple: 'round-off multiple must be positive',
  total_below_zero: 'total below zero',
  tax_component: 'unknown tax component',
  taxed_negative_charge: 'a charge below zero takes no tax',
  negative_line: 'negative qty/price/discount',
  discount_above_line: 'discount exceeds line total',
} as const;

export type GstRefusal = keyof typeof texts;

/** Thrown if the totals of a document cannot be computed. The text is for logs only: screens use the code. */
export class GstCalculationError extends Error {
  override name = 'GstCalculationError';
  readonly code: GstRefusal;

  /** `line` counts from 1. `found` is the invalid value. */
  constructor(code: GstRefusal, { line, found }: { readonly line?: number; readonly found?: string } = {}) {
    super(`${line === undefined ? '' : `line ${line}: `}${texts[code]}${found === undefined ? '' : ` ${found}`}`);
    this.code = code;
  }
}
