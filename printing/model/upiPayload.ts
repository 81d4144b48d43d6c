export interface UpiPayment {
  readonly upiId: string;
  readonly payeeName: string;
  /** With two decimals and without commas, e.g. 5784.00. */
  readonly amount: string;
  readonly note: string;
}

/** Drops half an emoji, which can be left at the end of a shortened name: `encodeURIComponent` would throw. */
const encode = (text: string) => encodeURIComponent(text.replace(/[\ud800-\udfff]/gu, ''));

/** Keeps the "@" of a UPI id. Some payment apps do not decode "%40", and then find no such payee. */
const address = (upiId: string) => encode(upiId).replaceAll('%40', '@');

/** The UPI link in a printed QR code, which the customer's payment app opens. */
export const upiPayload = ({ upiId, payeeName, amount, note }: UpiPayment): string =>
  `upi://pay?pa=${address(upiId)}&pn=${encode(payeeName)}&am=${encode(amount)}&cu=INR&tn=${encode(note)}`;
