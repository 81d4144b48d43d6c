/**
 * Kinds of link: a "payment" settles a bill, a "return" corrects it, a "bill_link" sets one bill off against another,
 * and a "conversion" makes a new document from others.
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
   * Whether a link may connect records of these two firms. Payments, returns and set-offs stay within one firm. A
   * conversion may connect two firms: an order of one firm can be billed by another.
   */
  linkAllowed(kind: FirmLinkKind, firmA: string, firmB: string): boolean {
    return kind === 'conversion' || firmA === firmB;
  },
};
