import type { StatusView } from '../documents/saleStatus';
import { amountView } from '../values/amounts';

type ReceiptStatus = StatusView<'cancelled' | 'unused' | 'settled'> & {
  /** The part of the payment that is not used for bills yet. Null if there is none. */
  readonly amount: string | null;
};

export function receiptStatus({
  status,
  unusedMinor,
}: {
  readonly status: string;
  readonly unusedMinor: bigint;
}): ReceiptStatus {
  if (status === 'cancelled') {
    return { status, label: 'pay_statusCancelled', tone: 'neutral', icon: 'x', amount: null };
  }
  if (unusedMinor > 0n) {
    const amount = amountView(unusedMinor).text;
    return { status: 'unused', label: 'pay_statusUnused', tone: 'info', icon: 'wallet', amount };
  }
  return { status: 'settled', label: 'pay_statusSettled', tone: 'success', icon: 'check', amount: null };
}
