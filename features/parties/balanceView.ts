import { formatIndian } from '@/domain/money/indianFormat';
import { absAmount } from '../shared/values/amounts';

const sides = {
  receive: { side: 'receive', label: 'parties_toReceive', tone: 'success' },
  pay: { side: 'pay', label: 'parties_toPay', tone: 'danger' },
  settled: { side: 'settled', label: 'parties_settled', tone: 'neutral' },
} as const;

/** A balance as a shopkeeper says it: an amount without a sign, and who owes it. */
export type BalanceView = (typeof sides)[keyof typeof sides] & {
  /** For people: ₹1,23,456.50. */
  readonly amount: string;
  /** For further use: 123456.50. */
  readonly value: string;
};

/** Above 0 the party owes the business. */
export function balanceView(balanceMinor: bigint): BalanceView {
  const side = balanceMinor === 0n ? sides.settled : balanceMinor > 0n ? sides.receive : sides.pay;
  return { ...side, amount: rupees(balanceMinor), value: absAmount(balanceMinor) };
}

/** Paise as ₹1,000.00, without a sign. */
export const rupees = (minor: bigint | number): string =>
  formatIndian(absAmount(typeof minor === 'bigint' ? minor : BigInt(Math.trunc(minor))));
