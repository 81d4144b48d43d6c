import { larger } from '../money/larger';
import { smaller } from '../money/smaller';
import { compareText } from '../shared/compareText';

/** An open bill that a payment can be linked to. */
export interface BillBalance {
  readonly invoiceId: string;
  readonly docDate: string;
  readonly number: string;
  /** Amount that is still open. */
  readonly balanceMinor: bigint;
}

export interface AllocationRow {
  readonly invoiceId: string;
  readonly amountMinor: bigint;
}

export interface BillPaymentLink {
  readonly paymentId: string;
  readonly payDate: string;
  readonly amountMinor: bigint;
}

export interface BillSettlement {
  readonly receivedMinor: bigint;
  readonly balanceMinor: bigint;
  /** Amount that was paid beyond the total. */
  readonly overMinor: bigint;
  readonly status: 'unpaid' | 'partial' | 'paid';
}

type AllocationProblem = 'amount_not_positive' | 'row_not_positive' | 'duplicate_bill' | 'over_allocated';

/** Divides a payment among open bills, the oldest first. */
function auto(amount: bigint, bills: readonly BillBalance[]): { rows: AllocationRow[]; unusedMinor: bigint } {
  const oldestFirst = [...bills].sort(
    (a, b) =>
      compareText(a.docDate, b.docDate) || compareText(a.number, b.number) || compareText(a.invoiceId, b.invoiceId),
  );
  const rows: AllocationRow[] = [];
  let remaining = amount;
  for (const { invoiceId, balanceMinor } of oldestFirst) {
    if (remaining <= 0n) break;
    if (balanceMinor <= 0n) continue;
    const amountMinor = smaller(remaining, balanceMinor);
    rows.push({ invoiceId, amountMinor });
    remaining -= amountMinor;
  }
  return { rows, unusedMinor: remaining };
}

function check(amount: bigint, rows: readonly AllocationRow[]): AllocationProblem | null {
  if (amount <= 0n) return 'amount_not_positive';
  if (rows.some((row) => row.amountMinor <= 0n)) return 'row_not_positive';
  if (new Set(rows.map((row) => row.invoiceId)).size < rows.length) return 'duplicate_bill';
  return rows.reduce((sum, row) => sum + row.amountMinor, 0n) > amount ? 'over_allocated' : null;
}

/**
 * Reduces the payments of a bill to its total, e.g. after the total was lowered. Links are cut first, starting with the
 * latest payment, and only then the money that was received on the bill itself.
 */
function trim<Link extends BillPaymentLink>(
  total: bigint,
  receivedOnBill: bigint,
  links: readonly Link[],
): { receivedOnBillMinor: bigint; links: Link[] } {
  let excess = links.reduce((sum, link) => sum + link.amountMinor, receivedOnBill) - total;
  // The cuts are stored by link, not by payment id: two offline devices may each have linked the same payment to the
  // bill.
  const cuts = new Map<Link, bigint>();
  const latestFirst = [...links].sort(
    (a, b) => compareText(b.payDate, a.payDate) || compareText(b.paymentId, a.paymentId),
  );
  for (const link of latestFirst) {
    if (excess <= 0n) break;
    const cut = smaller(excess, link.amountMinor);
    cuts.set(link, cut);
    excess -= cut;
  }
  const kept = excess > 0n ? receivedOnBill - excess : receivedOnBill;
  return {
    receivedOnBillMinor: larger(kept, 0n),
    links: links.map((link) => {
      const cut = cuts.get(link);
      return cut ? { ...link, amountMinor: link.amountMinor - cut } : link;
    }),
  };
}

/**
 * The received and the open amount of a bill. For a void bill, both are 0, and only the overpaid amount `over` remains.
 */
function settle(total: bigint, received: bigint, over: bigint, isVoid = false): BillSettlement {
  if (isVoid) return { receivedMinor: 0n, balanceMinor: 0n, overMinor: over, status: 'unpaid' };
  const paid = received + over;
  const receivedMinor = smaller(paid, total);
  const balanceMinor = total - receivedMinor;
  return {
    receivedMinor,
    balanceMinor,
    overMinor: paid > total ? paid - total : 0n,
    status: balanceMinor === 0n ? 'paid' : receivedMinor === 0n ? 'unpaid' : 'partial',
  };
}

/** Rules for linking payments to bills. */
export const Allocation = { auto, check, trim, settle } as const;
