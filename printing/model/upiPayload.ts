export interface UpiPayment {
  readonly upiId: string;
  readonly payeeName: string;
  /** With two decimals, without grouping. */
  readonly amount: string;
  readonly note: string;
}

/** Half an emoji, left by a name that was cut, cannot be encoded. */
const encode = (text: string) => encodeURIComponent(text.replace(/[\ud800-\udfff]/gu, ''));

/** Some payment apps take "%40" for a part of the address, and then find no such payee. */
const address = (upiId: string) => encode(upiId).replaceAll('%40', '@');

/** The link that a customer's payment app reads from the bill. */
export const upiPayload = ({ upiId, payeeName, amount, note }: UpiPayment): string =>
  `upi://pay?pa=${address(upiId)}&pn=${encode(payeeName)}&am=${encode(amount)}&cu=INR&tn=${encode(note)}`;
