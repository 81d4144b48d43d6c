import type { T } from '@/core/messages/useT';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { PaymentKind } from '@/data/payments/payment';
import type { PaidRow } from '../../documents/editor/state/paidRow';
import { type ReceiptMode, receiptModeOption } from '../../shared/payments/paymentModes';
import { paymentLabels } from '../paymentLabels';

/** The payment that an editor is opened for. */
export interface PaymentEditorTarget {
  /** Null for a new payment. */
  readonly id: string | null;
  /** If absent, a new payment gets the kind that settles the bill, or "in" if there is no bill. */
  readonly kind?: PaymentKind;
  readonly partyId?: string;
  /** The bill that a new payment shall settle. */
  readonly invoiceId?: string;
  readonly edit?: boolean;
  readonly print?: boolean;
}

/**
 * The values of the payment form. Amounts are kept as typed.
 * A payment can be split into several rows, e.g. cash and UPI. The first row is `mode`, `bankAccountId`, `reference`,
 * `chequeDate` and `amount`, the others are `moreRows`.
 */
export interface PaymentEditorState {
  readonly kind: PaymentKind;
  /** Null until the payment is saved. */
  readonly paymentId: string | null;
  readonly revision: number;
  /** The stored version that the form was filled from, see `versionOf`. Empty until the payment is saved. */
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
  /**
   * Database id of the payment's first row. Empty for a new payment, and for a payment that was stored without rows.
   */
  readonly headRowId: string;
  readonly chequeDate: string;
  readonly notes: string;
  readonly amount: string;
  /**
   * The total that the form suggests for settling bills. Empty without a suggestion, e.g. once the user types an
   * amount.
   */
  readonly asked: string;
  readonly moreRows: readonly PaidRow[];
  readonly discount: string;
  /** The linked amounts by bill id. */
  readonly links: ReadonlyMap<string, string>;
  /** Whether the amount is linked automatically, to the oldest bills first. Any link made by hand ends this. */
  readonly auto: boolean;
  /**
   * The bill that a new payment was opened for, or the only bill of a stored payment, see `paymentForm`. Only this link
   * follows the amount, until the user changes a link.
   */
  readonly forBillId: string | null;
}

export interface PaymentSeed
  extends Partial<Pick<PaymentEditorState, 'kind' | 'firmId' | 'partyId' | 'partyName' | 'bankAccountId'>> {
  readonly branchId: string;
  readonly today: string;
  /** An unknown mode counts as cash. */
  readonly mode?: string;
}

/** The bank account of one row of a payment. Null for modes without a bank account, such as cash and cheque. */
export const bankOfMode = (mode: string, bankAccountId?: string | null): string | null =>
  (modeTakesBank(mode) && bankAccountId) || null;

/** With these values, the links stay as they are when the amount changes. */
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

/**
 * `pickable`: whether the form shows the button for choosing a firm. `locked`: whether the firm can no longer be changed.
 * A saved payment keeps its firm, and a payment for a bill has the firm of the bill.
 */
export function paymentFirm(facts: {
  readonly multiFirm: boolean;
  readonly firms: number;
  readonly isNew: boolean;
  readonly fromBill: boolean;
}) {
  const { multiFirm, firms, isNew, fromBill } = facts;
  return { pickable: multiFirm && firms > 1 && !fromBill, locked: !isNew || fromBill };
}

/**
 * The parts of the form that are locked by deposited or withdrawn cheques. The keys of `closed` are the row ids of
 * these cheques, or "" if the payment was stored without rows.
 */
export function paymentChequeLock({ headRowId, moreRows }: PaymentEditorState, closed: ReadonlyMap<string, string>) {
  const head = closed.has(headRowId);
  return {
    head,
    rows: moreRows.filter(({ id }) => id && closed.has(id)).map(({ key }) => key),
    date: closed.size > 0,
    addRow: !(head && headRowId === ''),
  };
}
