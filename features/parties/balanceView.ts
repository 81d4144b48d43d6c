import { formatIndian } from '@/domain/money/indianFormat';
import { absAmount } from '../shared/values/amounts';

const sides = {
  receive: { side: 'receive', label: 'parties_toReceive', tone: 'success' },
  pay: { side: 'pay', label: 'parties_toPay', tone: 'danger' },
  settled: { side: 'settled', label: 'parties_settled', tone: 'neutral' },
} as const;

/** A balance for display: an amount without a sign, and whether the shop is to receive or to pay it. */
export type BalanceView = (typeof sides)[keyof typeof sides] & {
  /** With currency sign and separators: "₹1,23,456.50". */
  readonly amount: string;
  /** As a plain number: "123456.50". */
  readonly value: string;
};

/** A positive balance is money that the party owes the shop. */
export function balanceView(balanceMinor: bigint): BalanceView {
  const side = balanceMinor === 0n ? sides.settled : balanceMinor > 0n ? sides.receive : sides.pay;
  return { ...side, amount: rupees(balanceMinor), value: absAmount(balanceMinor) };
}

/** Formats paise as "₹1,000.00". A negative amount gets no minus. */
export const rupees = (minor: bigint | number): string =>
  formatIndian(absAmount(typeof minor === 'bigint' ? minor : BigInt(Math.trunc(minor))));
