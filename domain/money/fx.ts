import { Accounts } from '../ledger/accounts';
import type { Decimal } from './decimal';
import { Rounding } from './rounding';

export const FxSide = { receivable: 'receivable', payable: 'payable' } as const;
export type FxSide = (typeof FxSide)[keyof typeof FxSide];

interface FxInput {
  /** The part of the bill that the payment settles, in the bill's currency. */
  allocatedFx: Decimal;
  /** Both rates are units of the base currency for one unit of the bill's currency. */
  paymentRate: Decimal;
  invoiceRate: Decimal;
  side: FxSide;
  baseMinorUnits?: number;
}

interface FxResult {
  /** Above 0 for a gain. */
  readonly diffMinor: bigint;
  readonly accountCode: typeof Accounts.fxGain | typeof Accounts.fxLoss | null;
}

/**
 * Gain or loss on a bill in another currency, because the exchange rate has changed between the bill and its payment.
 */
function compute({ allocatedFx, paymentRate, invoiceRate, side, baseMinorUnits = 2 }: FxInput): FxResult {
  const rise = Rounding.toMinor(allocatedFx.times(paymentRate.minus(invoiceRate)), baseMinorUnits);
  if (rise === 0n) return { diffMinor: 0n, accountCode: null };
  const diffMinor = side === 'payable' ? -rise : rise;
  return { diffMinor, accountCode: diffMinor > 0n ? Accounts.fxGain : Accounts.fxLoss };
}

export const Fx = { compute } as const;
