import { DocTypeSets, moneyWay } from '@/domain/documents/docTypeSets';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { Row } from '../store/database';

const billsOf = (kind: 'in' | 'out'): readonly string[] =>
  [...DocTypeSets.payable].filter((docType) => moneyWay(docType) === kind);

/**
 * For money received (`in`) and money paid (`out`): the document type for its number series, the types of bill that it
 * can settle, its name in the journal, and the refusal code for a bill that has another type or is not on credit.
 */
export const paymentKinds = {
  in: {
    docType: 'payment_in',
    billTypes: billsOf('in'),
    title: 'Receipt',
    notCredit: 'link_bill_not_credit_sale',
  },
  out: {
    docType: 'payment_out',
    billTypes: billsOf('out'),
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

/** Whether a document is posted to the books. An order is posted only for its advance. */
export const posts = (docType: string, receivedMinor: bigint): boolean =>
  DocTypeSets.posting.has(docType) || (DocTypeSets.orders.has(docType) && receivedMinor > 0n);

/** The English name that journal narrations use. */
export const title = (docType: string): string => DocTypeSpecs.find(docType)?.narration ?? docType;
