/**
 * Links between documents: a "payment" settles a bill, a "return" corrects it, a "bill_link" sets one bill off against
 * another, and a "conversion" makes a new document from others.
 */
export const FirmLinkKind = {
  payment: 'payment',
  return: 'return',
  billLink: 'bill_link',
  conversion: 'conversion',
} as const;
export type FirmLinkKind = (typeof FirmLinkKind)[keyof typeof FirmLinkKind];

export const Firms = {
  /**
   * Each firm files its own GST returns, so payments, returns and set-offs stay within one firm. Only a conversion may
   * link two firms: an order of one firm can be billed by another.
   */
  linkAllowed(kind: FirmLinkKind, firmA: string, firmB: string): boolean {
    return kind === 'conversion' || firmA === firmB;
  },
};
