export interface UpiPayment {
  readonly upiId: string;
  readonly payeeName: string;
  /** With two decimals, without grouping. */
  readonly amount: string;
  readonly note: string;
}

/** Half an emoji, left by a name that was cut, cannot be encoded. */
const encode = (text: string) => encodeURIComponent(text.replace(/[\ud800-\udfff]/gu, ''));

/** The link that a customer's payment app reads from the bill. */
export const upiPayload = ({ upiId, payeeName, amount, note }: UpiPayment): string =>
  `upi://pay?pa=${encode(upiId)}&pn=${encode(payeeName)}&am=${encode(amount)}&cu=INR&tn=${encode(note)}`;
