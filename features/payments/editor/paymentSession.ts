import { createStore, type StoreApi } from 'zustand/vanilla';
import { todayIso } from '@/core/calendar/calendar';
import type { CompanyData } from '@/core/company/companyContext';
import type { FirmRecord } from '@/data/company/firmRepository';
import { type OpenBillRow, openBillsQuery } from '@/data/payments/allocations';
import type { PaymentKind } from '@/data/payments/payment';
import type { useLastPaymentType } from '../../cashbank/banks/lastPaymentType';
import type { BillNumbering } from '../../documents/numbering/useBillNumbering';
import type { Told } from '../../shared/editing/saveResult';
import type { EditorExit } from '../../shared/editing/useEditorExit';
import type { PaymentAccess } from '../usePaymentAccess';
import { snapshotPayment } from './paymentDraft';
import type { PaymentEditorState, PaymentEditorTarget } from './paymentState';
import { type PaymentEditorAction, reducePayment } from './reducePayment';

export interface PaymentEditorOptions {
  readonly onClose: () => void;
  /** The way out after a save. "Save & new" stays, and does not call it. */
  readonly onSaved?: (id: string, number: string, kind: PaymentKind) => void;
  /** Of the editor tab that holds this editor. */
  readonly tabKey?: string;
}

/** What of a payment belongs to the bills of its party. */
type BillLinks = Pick<PaymentEditorState, 'links' | 'auto' | 'forBillId'>;

export interface PaymentSession {
  readonly state: PaymentEditorState;
  /** What the form would be had nobody touched it. */
  readonly baseline: PaymentEditorState;
  /** The party and the bill that the editor was opened for, until the next payment is begun. */
  readonly preset: Pick<PaymentEditorTarget, 'partyId' | 'invoiceId'>;
  /** Rises whenever the form is filled anew. */
  readonly revision: number;
  /** Errors are shown from the first try to save. */
  readonly judged: boolean;
  readonly saving: boolean;
  readonly saveError: Told | null;
  /** The last save was refused because another device has changed the payment meanwhile. */
  readonly overtaken: boolean;
  /** Null while no party is being picked. */
  readonly partySearch: string | null;
  /** By whose bills they are, the links that were made by hand: the wrong party, tapped by mistake, takes them away. */
  readonly byHand: ReadonlyMap<string, BillLinks>;
}

/** What the editor's actions need of its last drawing. */
export interface PaymentSurroundings {
  readonly company: CompanyData;
  readonly access: PaymentAccess;
  readonly firms: readonly FirmRecord[];
  readonly firmLocked: boolean;
  readonly lastType: ReturnType<typeof useLastPaymentType>;
  /** The open bills that are at hand, and the state that they were asked for. */
  readonly open: { readonly of: PaymentEditorState; readonly bills: readonly OpenBillRow[] } | null;
  readonly notEditable: boolean;
  readonly numbering: BillNumbering;
  readonly exit: EditorExit;
  readonly options: PaymentEditorOptions;
}

export interface OpenPayment {
  readonly isNew: boolean;
  readonly store: StoreApi<PaymentSession>;
  readonly around: () => PaymentSurroundings;
}

export const freshPaymentSession = (state: PaymentEditorState) =>
  ({
    state,
    baseline: state,
    preset: {},
    judged: false,
    saveError: null,
    overtaken: false,
    partySearch: null,
    byHand: new Map<string, BillLinks>(),
  }) as const;

export function openPayment(
  { id, partyId, invoiceId }: PaymentEditorTarget,
  state: PaymentEditorState,
  around: OpenPayment['around'],
): OpenPayment {
  const isNew = id === null;
  const first = { ...freshPaymentSession(state), revision: 0, saving: false };
  return {
    isNew,
    around,
    store: createStore<PaymentSession>(() => ({ ...first, preset: isNew ? { partyId, invoiceId } : {} })),
  };
}

/** Begins again with this form. */
export function fillPayment({ store }: Pick<OpenPayment, 'store'>, state: PaymentEditorState) {
  store.setState(({ revision }) => ({ ...freshPaymentSession(state), revision: revision + 1 }));
}

/** Changes the form without making it unsaved, and without making what the user has typed meanwhile saved. */
export function seedPayment({ store }: OpenPayment, action: PaymentEditorAction) {
  store.setState(({ state, baseline }) => ({
    state: reducePayment(state, action),
    baseline: reducePayment(baseline, action),
  }));
}

/** The day of a new payment is that of the clock until somebody has typed another. */
export function followDay(editor: OpenPayment) {
  const { state, baseline } = editor.store.getState();
  const isTyped = state.payDate !== baseline.payDate;
  if (!state.paymentId && !isTyped) seedPayment(editor, { type: 'set', field: 'payDate', value: todayIso() });
}

/**
 * A bill whose link was emptied and typed again stands last among the links, and an amount may be typed as it stood there:
 * nothing has changed.
 */
const content = (state: PaymentEditorState) =>
  snapshotPayment({ ...state, asked: '', links: new Map([...state.links].sort()) });

export const paymentChanged = ({ state, baseline }: Pick<PaymentSession, 'state' | 'baseline'>): boolean =>
  state !== baseline && content(state) !== content(baseline);

/** Null while there is no party to have bills. */
export const paymentBillsQuery = (companyId: string, { partyId, paymentId, kind, firmId }: PaymentEditorState) =>
  partyId && firmId ? openBillsQuery(companyId, partyId, paymentId, kind, firmId) : null;

const billOwners = ['partyId', 'paymentId', 'kind', 'firmId'] as const;

/** Null until the bills of the party that is chosen now have come: a tick would else link another party's bill. */
export function billsAtHand({ store, around }: OpenPayment): readonly OpenBillRow[] | null {
  const { open } = around();
  const { state } = store.getState();
  return open && billOwners.every((field) => open.of[field] === state[field]) ? open.bills : null;
}

/** Whoever was quicker than the bills keeps the amount typed, and it goes to that bill rather than to the oldest. */
export function settlePresetBill(
  editor: OpenPayment,
  invoiceId: string,
  bills: readonly OpenBillRow[],
  owedMinor: bigint,
) {
  const { amount: value } = editor.store.getState().state;
  seedPayment(editor, { type: 'settleOne', invoiceId, bills, owedMinor });
  if (value === '') return;
  editor.store.setState(({ state }) => ({ state: reducePayment(state, { type: 'setAmount', value, bills }) }));
}

/** Bills that come or change later are filled only while a head amount is typed. */
export function followBills({ store }: OpenPayment, bills: readonly OpenBillRow[]) {
  const { state } = store.getState();
  if (state.auto && state.amount !== '') store.setState({ state: reducePayment(state, { type: 'autoFill', bills }) });
}
