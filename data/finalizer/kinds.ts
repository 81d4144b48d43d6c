import type { Row } from '../store/database';

/** What each kind of payment numbers, settles and is called. */
export const paymentKinds = {
  in: {
    docType: 'payment_in',
    billTypes: ['sale'],
    title: 'Receipt',
    notCredit: 'link_bill_not_credit_sale',
  },
  out: {
    docType: 'payment_out',
    billTypes: ['purchase', 'expense'],
    title: 'Payment-out',
    notCredit: 'link_bill_not_credit_purchase',
  },
} as const;
export type PaymentKindRules = (typeof paymentKinds)[keyof typeof paymentKinds];

export function kindOf(payment: Row): PaymentKindRules {
  return payment.kind === 'out' ? paymentKinds.out : paymentKinds.in;
}

export const transferNarrations = {
  cash_to_bank: 'Cash deposit',
  bank_to_cash: 'Cash withdrawal',
  bank_to_bank: 'Bank to bank transfer',
  bank_adjust_add: 'Bank balance increase',
  bank_adjust_reduce: 'Bank balance reduction',
  cash_adjust_add: 'Cash increase',
  cash_adjust_reduce: 'Cash reduction',
  cheque_deposit: 'Cheque deposit',
  cheque_withdraw: 'Cheque withdrawal',
} as const;

export const postingTypes: ReadonlySet<string> = new Set(['sale', 'purchase', 'credit_note', 'debit_note', 'expense']);
export const orderTypes: ReadonlySet<string> = new Set(['sale_order', 'purchase_order']);
export const noteTypes: ReadonlySet<string> = new Set(['credit_note', 'debit_note']);

/** An order posts nothing but its advance. */
export function posts(docType: string, receivedMinor: bigint): boolean {
  return postingTypes.has(docType) || (orderTypes.has(docType) && receivedMinor > 0n);
}

const titles = new Map([
  ['sale', 'Sale'],
  ['purchase', 'Purchase'],
  ['credit_note', 'Credit note'],
  ['debit_note', 'Debit note'],
  ['estimate', 'Estimate'],
  ['challan', 'Delivery challan'],
  ['proforma', 'Proforma invoice'],
  ['sale_order', 'Sale order'],
  ['purchase_order', 'Purchase order'],
  ['payment_in', 'Receipt'],
  ['payment_out', 'Payment-out'],
  ['expense', 'Expense'],
]);

/** The English name that journal narrations use. */
export function title(docType: string): string {
  return titles.get(docType) ?? docType;
}
