import type { PaymentLinkRow } from '@/data/payments/allocations';
import type { Payment } from '@/data/payments/payment';
import { larger } from '@/domain/money/larger';
import { paymentTypesOf, receiptModeOption } from '../../shared/payments/paymentModes';
import { receiptStatus } from '../../shared/payments/receiptStatus';
import { amountView } from '../../shared/values/amounts';

const staleMessages = { finalized: null, cancelled: 'pay_billCancelled', deleted: 'pay_billDeleted' } as const;

export type PaymentView = ReturnType<typeof paymentViewRecord>;

/** The values that a payment's page shows. */
export function paymentViewRecord(
  payment: Payment,
  links: readonly PaymentLinkRow[],
  party: { readonly name: string; readonly phone: string | null } | null,
  banks: readonly { readonly id: string; readonly name: string }[],
  /** Whether the totals of the linked bills are shown. On purchases they are costs, which some users may not see. */
  showsTotals = true,
) {
  const { id, kind, number, partyId, reference, notes, revision, amendedAt, cancelReason, cancelledAt } = payment;
  const { status, amountMinor, discountMinor } = payment;
  const bankName = (bankId: string | null) => banks.find((bank) => bank.id === bankId)?.name ?? null;
  // A link to a cancelled or deleted bill settles nothing, so its money counts as unused.
  const settledMinor = links.reduce((sum, link) => (link.billState === 'finalized' ? sum + link.amountMinor : sum), 0n);
  const unusedMinor = status === 'cancelled' ? 0n : amountMinor + discountMinor - settledMinor;
  return {
    id,
    kind,
    number,
    date: payment.payDate,
    status: receiptStatus({ status, unusedMinor }),
    partyId,
    partyName: party?.name ?? '',
    phone: party?.phone ?? '',
    mode: receiptModeOption(payment.mode),
    modes: [...new Set(paymentTypesOf(payment).map(({ mode }) => mode))],
    bankAccount: bankName(payment.bankAccountId),
    reference,
    notes,
    amount: amountView(amountMinor),
    discount: discountMinor > 0n ? amountView(discountMinor) : null,
    total: amountView(amountMinor + discountMinor),
    rows: payment.rows.map((row) => ({
      mode: receiptModeOption(row.mode),
      amount: amountView(row.amountMinor),
      reference: row.reference,
      bankAccount: bankName(row.bankAccountId),
    })),
    settled: amountView(settledMinor),
    unused: amountView(larger(unusedMinor, 0n)),
    links: links.map((link) => ({
      id: link.id,
      invoiceId: link.invoiceId,
      number: link.number,
      date: link.docDate,
      total: showsTotals ? amountView(link.grandTotalMinor) : null,
      amount: amountView(link.amountMinor),
      stale: staleMessages[link.billState],
    })),
    revision,
    amendedAt,
    cancelReason,
    cancelledAt,
  };
}
