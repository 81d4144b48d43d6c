/** "payment" settles a bill, "return" corrects one, "bill_link" settles one by another, "conversion" makes one. */
export const FirmLinkKind = {
  payment: 'payment',
  return: 'return',
  billLink: 'bill_link',
  conversion: 'conversion',
} as const;
export type FirmLinkKind = (typeof FirmLinkKind)[keyof typeof FirmLinkKind];

export const Firms = {
  /** Each firm files GST returns of its own, so money and returns stay within one; an order may be billed by another. */
  linkAllowed(kind: FirmLinkKind, firmA: string, firmB: string): boolean {
    return kind === 'conversion' || firmA === firmB;
  },
};
