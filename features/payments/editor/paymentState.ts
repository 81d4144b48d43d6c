import type { T } from '@/core/messages/useT';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { PaymentKind } from '@/data/payments/payment';
import type { PaidRow } from '../../documents/editor/state/paidRow';
import { type ReceiptMode, receiptModeOption } from '../../shared/payments/paymentModes';
import { paymentLabels } from '../paymentLabels';

/** What opens the editor. */
export interface PaymentEditorTarget {
  /** Null for a new payment. */
  readonly id: string | null;
  /** Without it, the kind that settles the bill, else "in". */
  readonly kind?: PaymentKind;
  readonly partyId?: string;
  /** The bill that a new payment is made for. */
  readonly invoiceId?: string;
  readonly edit?: boolean;
  readonly print?: boolean;
}

/**
 * All that was typed. Amounts stay text until they are judged. The head row, the first way of paying, is `mode`,
 * `bankAccountId`, `reference`, `chequeDate` and `amount`.
 */
export interface PaymentEditorState {
  readonly kind: PaymentKind;
  /** Null until the first save. */
  readonly paymentId: string | null;
  readonly revision: number;
  /** As `versionOf` gives it; empty until the first save. */
  readonly version: string;
  readonly number: string | null;
  readonly branchId: string;
  readonly firmId: string;
  readonly partyId: string | null;
  readonly partyName: string;
  readonly payDate: string;
  readonly mode: ReceiptMode;
  readonly bankAccountId: string | null;
  readonly reference: string;
  /** Of the stored split row that the head row stands for; empty when there is none. */
  readonly headRowId: string;
  readonly chequeDate: string;
  readonly notes: string;
  readonly amount: string;
  /** What the form itself asks for on bills. The head amount is what is left of it to pay, until somebody types one. */
  readonly asked: string;
  readonly moreRows: readonly PaidRow[];
  readonly discount: string;
  /** From a bill's id to what is put on it, in the order of linking. */
  readonly links: ReadonlyMap<string, string>;
  /** The links follow the amount, oldest bill first. Any change by hand ends that. */
  readonly auto: boolean;
  /** The bill that the payment was opened from. Its link alone follows the amount, until any link is changed by hand. */
  readonly forBillId: string | null;
}

export interface PaymentSeed
  extends Partial<Pick<PaymentEditorState, 'kind' | 'firmId' | 'partyId' | 'partyName' | 'bankAccountId'>> {
  readonly branchId: string;
  readonly today: string;
  /** One that is not known counts as cash. */
  readonly mode?: string;
}

/** Cash and cheques belong to no bank account. */
export const bankOfMode = (mode: string, bankAccountId?: string | null): string | null =>
  (modeTakesBank(mode) && bankAccountId) || null;

/** From now on the links stay as they are, whatever amount is typed. */
export const fixedLinks = { auto: false, forBillId: null } as const;

export function blankPayment(seed: PaymentSeed): PaymentEditorState {
  const mode = receiptModeOption(seed.mode ?? 'cash').id;
  return {
    kind: seed.kind ?? 'in',
    paymentId: null,
    revision: 0,
    version: '',
    number: null,
    branchId: seed.branchId,
    firmId: seed.firmId ?? '',
    partyId: seed.partyId ?? null,
    partyName: seed.partyName ?? '',
    payDate: seed.today,
    mode,
    bankAccountId: bankOfMode(mode, seed.bankAccountId),
    reference: '',
    headRowId: '',
    chequeDate: '',
    notes: '',
    amount: '',
    asked: '',
    moreRows: [],
    discount: '',
    links: new Map(),
    auto: true,
    forBillId: null,
  };
}

export function paymentTitle({ kind, number, partyName }: PaymentEditorState, t: T): string {
  if (number) return number;
  const name = partyName.trim();
  if (!name) return t(paymentLabels(kind).newPayment);
  return `${t(kind === 'out' ? 'pay_paymentOut' : 'pay_receipt')} · ${name}`;
}

/** A saved payment keeps its firm, and one that is made for a bill takes the bill's. */
export function paymentFirm(facts: {
  readonly multiFirm: boolean;
  readonly firms: number;
  readonly isNew: boolean;
  readonly fromBill: boolean;
}) {
  const { multiFirm, firms, isNew, fromBill } = facts;
  return { pickable: multiFirm && firms > 1 && !fromBill, locked: !isNew || fromBill };
}

/** What may not change because a cheque of the payment was taken to the bank. The empty id is the payment as a whole. */
export function paymentChequeLock({ headRowId, moreRows }: PaymentEditorState, closed: ReadonlyMap<string, string>) {
  const head = closed.has(headRowId);
  return {
    head,
    rows: moreRows.filter(({ id }) => id && closed.has(id)).map(({ key }) => key),
    date: closed.size > 0,
    addRow: !(head && headRowId === ''),
  };
}
