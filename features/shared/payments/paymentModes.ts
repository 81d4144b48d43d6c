import type { PlainMessageId, T } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { Payment } from '@/data/payments/payment';

export type ReceiptMode = 'cash' | 'upi' | 'bank' | 'cheque' | 'card';

/** A way to pay. */
export interface ReceiptModeOption {
  readonly id: ReceiptMode;
  readonly label: PlainMessageId;
  readonly icon: IconName;
  /** The money goes to, or comes from, one of the company's bank accounts. */
  readonly bankAccount: boolean;
  readonly referenceHint: PlainMessageId;
}

const cash: ReceiptModeOption = {
  id: 'cash',
  label: 'pay_modeCash',
  icon: 'banknote',
  bankAccount: false,
  referenceHint: 'pay_refHintCash',
};

export const receiptModeOptions: readonly ReceiptModeOption[] = [
  cash,
  { id: 'upi', label: 'pay_modeUpi', icon: 'smartphone', bankAccount: true, referenceHint: 'pay_refHintUpi' },
  { id: 'bank', label: 'pay_modeBank', icon: 'landmark', bankAccount: true, referenceHint: 'pay_refHintBank' },
  { id: 'cheque', label: 'pay_modeCheque', icon: 'file-text', bankAccount: false, referenceHint: 'pay_refHintCheque' },
  { id: 'card', label: 'pay_modeCard', icon: 'credit-card', bankAccount: true, referenceHint: 'pay_refHintCard' },
];

export const isReceiptMode = (id: string): id is ReceiptMode => receiptModeOptions.some((option) => option.id === id);

export const receiptModeOption = (id: string): ReceiptModeOption =>
  receiptModeOptions.find((option) => option.id === id) ?? cash;

export interface PaymentType {
  readonly mode: ReceiptModeOption;
  readonly reference: string;
}

/** How a payment was made: in one way, or split over several. */
export function paymentTypesOf({ rows, mode, reference }: Pick<Payment, 'rows' | 'mode' | 'reference'>): PaymentType[] {
  const parts = rows.length > 0 ? rows : [{ mode, reference }];
  return parts.map((part) => ({ mode: receiptModeOption(part.mode), reference: part.reference ?? '' }));
}

export const paymentTypesText = (types: readonly PaymentType[], t: T): string =>
  types.map(({ mode, reference }) => (reference ? `${t(mode.label)} (${reference})` : t(mode.label))).join(', ');
