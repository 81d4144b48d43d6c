import type { PlainMessageId, T } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { Payment } from '@/data/payments/payment';
import { ADVANCE_MODE } from '@/domain/ledger/posting';
import { isReceiptMode, type ReceiptMode, receiptModeTable } from '@/domain/payments/receiptModes';

export { isReceiptMode, type ReceiptMode };

/** A payment mode, such as cash or UPI. */
export interface ReceiptModeOption {
  readonly id: ReceiptMode;
  readonly label: PlainMessageId;
  readonly icon: IconName;
  /** Whether the money goes to or comes from one of the company's bank accounts. */
  readonly bankAccount: boolean;
  readonly referenceHint: PlainMessageId;
}

export const receiptModeOptions: readonly ReceiptModeOption[] = receiptModeTable.map(
  ({ id, label, icon, referenceHint, account }) => ({
    id,
    label,
    icon,
    bankAccount: account === 'bank',
    referenceHint,
  }),
);

const [cash] = receiptModeOptions as readonly [ReceiptModeOption];

export const receiptModeOption = (id: string): ReceiptModeOption =>
  receiptModeOptions.find((option) => option.id === id) ?? cash;

/** How a payment mode is shown. */
type PaidMode = Pick<ReceiptModeOption, 'label' | 'icon'>;

/**
 * Like `receiptModeOption`, but also for the advance that a bill takes over from its order. The advance was paid
 * earlier, and must not be shown as cash.
 */
export const paidMode = (id: string): PaidMode =>
  id === ADVANCE_MODE ? { label: 'report_col_advance', icon: 'wallet' } : receiptModeOption(id);

/** The payment modes without a bank account. Lists of bills can be filtered by these modes and by bank account. */
export const modesWithoutBank: readonly ReceiptModeOption[] = receiptModeOptions.filter((mode) => !mode.bankAccount);

export interface PaymentType {
  readonly mode: PaidMode;
  readonly reference: string;
}

/** The modes of a payment, which may be split over several. */
export function paymentTypesOf({ rows, mode, reference }: Pick<Payment, 'rows' | 'mode' | 'reference'>): PaymentType[] {
  const parts = rows.length > 0 ? rows : [{ mode, reference }];
  return parts.map((part) => ({ mode: receiptModeOption(part.mode), reference: part.reference ?? '' }));
}

export const paymentTypesText = (types: readonly PaymentType[], t: T): string =>
  types.map(({ mode, reference }) => (reference ? `${t(mode.label)} (${reference})` : t(mode.label))).join(', ');
