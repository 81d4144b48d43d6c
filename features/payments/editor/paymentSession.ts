import { createStore, type StoreApi } from 'zustand/vanilla';
import { todayIso } from '@/core/calendar/calendar';
import type { CompanyData } from '@/core/company/companyContext';
import type { FirmRecord } from '@/data/company/firmRepository';
import { type OpenBillRow, openBillsQuery } from '@/data/payments/allocations';
import type { PaymentKind } from '@/data/payments/payment';
import type { useLastPaymentType } from '../../cashbank/banks/lastPaymentType';
import type { BillNumbering } from '../../documents/numbering/useBillNumbering';
import type { UserMessage } from '../../shared/editing/saveResult';
import type { EditorExit } from '../../shared/editing/useEditorExit';
import type { PaymentAccess } from '../usePaymentAccess';
import { snapshotPayment } from './paymentDraft';
import type { PaymentEditorState, PaymentEditorTarget } from './paymentState';
import { type PaymentEditorAction, reducePayment } from './reducePayment';

export interface PaymentEditorOptions {
  readonly onClose: () => void;
  /** Called after a save, but not after "Save & new", which starts the next payment. */
  readonly onSaved?: (id: string, number: string, kind: PaymentKind) => void;
  /** Key of the editor tab that holds this editor. */
  readonly tabKey?: string;
}

/** The part of the form that depends on the open bills of its party. */
type BillLinks = Pick<PaymentEditorState, 'links' | 'auto' | 'forBillId'>;

export interface PaymentSession {
  readonly state: PaymentEditorState;
  /** The form without unsaved changes, to find out whether there are any. */
  readonly baseline: PaymentEditorState;
  /**
   * The party and the bill that a new payment was opened for, and the firm that was filled in because only it has open
   * bills of the party. Empty for a stored payment, and once the next payment is started.
   */
  readonly preset: Pick<PaymentEditorTarget, 'partyId' | 'invoiceId'> & { readonly firmId?: string };
  /** Increases each time the form is filled, e.g. from a record. */
  readonly revision: number;
  /** Whether errors are shown. True after the first attempt to save. */
  readonly judged: boolean;
  readonly saving: boolean;
  readonly saveError: UserMessage | null;
  /**
   * Whether the last save was refused because the stored payment has changed since the form was filled, e.g. on another
   * device.
   */
  readonly overtaken: boolean;
  /** The text in the party search. Null while the search is closed. */
  readonly partySearch: string | null;
  /**
   * The links of each payment kind, party and firm, except automatic ones. They are restored when the user picks a
   * wrong party and then the right one again.
   */
  readonly byHand: ReadonlyMap<string, BillLinks>;
}

/** Values of the last render that the editor's actions need. */
export interface PaymentSurroundings {
  readonly company: CompanyData;
  readonly access: PaymentAccess;
  readonly firms: readonly FirmRecord[];
  readonly firmLocked: boolean;
  readonly multiFirm: boolean;
  readonly lastType: ReturnType<typeof useLastPaymentType>;
  /** The open bills, and the form's state that they were read for. Null until they are loaded. */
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

/** Fills the form with `state`, without unsaved changes or errors. */
export function fillPayment({ store }: Pick<OpenPayment, 'store'>, state: PaymentEditorState) {
  store.setState(({ revision }) => ({ ...freshPaymentSession(state), revision: revision + 1 }));
}

/** Fills in a default, both in the form and in its baseline, so that it does not count as an unsaved change. */
export function seedPayment({ store }: OpenPayment, action: PaymentEditorAction) {
  store.setState(({ state, baseline }) => ({
    state: reducePayment(state, action),
    baseline: reducePayment(baseline, action),
  }));
}

/** Sets the date of a new payment to today, unless the user has typed a date. */
export function followDay(editor: OpenPayment) {
  const { state, baseline } = editor.store.getState();
  const isTyped = state.payDate !== baseline.payDate;
  if (!state.paymentId && !isTyped) seedPayment(editor, { type: 'set', field: 'payDate', value: todayIso() });
}

/**
 * The form's content as text, to find unsaved changes. Leaves out what no save stores: `asked`, `forBillId` and the
 * order of the links.
 */
const content = (state: PaymentEditorState) =>
  snapshotPayment({ ...state, asked: '', forBillId: null, links: new Map([...state.links].sort()) });

export const paymentChanged = ({ state, baseline }: Pick<PaymentSession, 'state' | 'baseline'>): boolean =>
  state !== baseline && content(state) !== content(baseline);

/** The query for the open bills of the form's party. Null while the party or the firm is not known. */
export const paymentBillsQuery = (companyId: string, { partyId, paymentId, kind, firmId }: PaymentEditorState) =>
  partyId && firmId ? openBillsQuery(companyId, partyId, paymentId, kind, firmId) : null;

const billOwners = ['partyId', 'paymentId', 'kind', 'firmId'] as const;

/**
 * The open bills of the form's current party, or null until they are loaded. The bills of the previous party must not
 * be linked.
 */
export function billsAtHand({ store, around }: OpenPayment): readonly OpenBillRow[] | null {
  const { open } = around();
  const { state } = store.getState();
  return open && billOwners.every((field) => open.of[field] === state[field]) ? open.bills : null;
}

/**
 * Settles the bill that the editor was opened for. An amount typed before the bills were loaded is kept, and goes to
 * this bill instead of the oldest.
 */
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

/**
 * Links the payment anew when bills are loaded or change. Does nothing if the links were made by hand, or the first row
 * has no amount.
 */
export function followBills({ store }: OpenPayment, bills: readonly OpenBillRow[]) {
  const { state } = store.getState();
  const { amount: value, asked, auto, forBillId } = state;
  if (value === '') return;
  if (auto) store.setState({ state: reducePayment(state, { type: 'autoFill', bills }) });
  // The amount may have been typed before the bills were loaded, or while another party was picked.
  else if (forBillId && !asked) store.setState({ state: reducePayment(state, { type: 'setAmount', value, bills }) });
}
