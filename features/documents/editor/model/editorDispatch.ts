import { changeControl, changeRememberedForms } from '@/core/forms/controlChanges';
import { refusalWords } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import { isRealDay } from '@/domain/shared/dateShape';
import { type PaymentTerm, termForDueDate } from '../../../shared/documents/paymentTerms';
import { countedPaise } from '../../../shared/values/paiseText';
import { readBilledItems, withStockHints } from '../loading/itemFacts';
import type { EditorAction } from '../reducer/editorAction';
import { changeLines } from '../reducer/lineCases';
import { reduceEditor } from '../reducer/reduceEditor';
import { maySupplyTo } from '../returns/tiedToBill';
import { docFirmLocked, isAdvanceRow, paysWhole, withoutUnusedMoney } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { withComputedAgain } from './computedAgain';
import type { EditorSession, EditorSurroundings, OpenEditor } from './editorSession';
import { atListPrices, issuingFirm } from './issuingFirm';
import type { EditorSetup } from './useEditorSetup';

type Tied = Pick<EditorSurroundings, 'rules' | 'paymentLinkedMinor'>;

/** Makes a rule check ignore the stored payments and set-offs, since the form may have changed them. */
const withoutStoredLinks = { settledBy: [] };

/** Why the party can no longer change, or null. */
export function partyLockReason(
  { state, stored }: Pick<EditorSession, 'state' | 'stored'>,
  tied: Tied,
): PlainMessageId | null {
  if (state.conversion || stored?.converted) return 'src_err_sourceParty';
  if (state.refInvoiceId) return 'ret_err_refParty';
  const isPaid = stored !== null && tied.paymentLinkedMinor > 0n;
  if (withoutUnusedMoney(state).billLinks.length > 0 || isPaid) return 'link_err_partyLocked';
  const refusal = tied.rules.change({ partyId: 'another' }, withoutStoredLinks);
  return refusal && refusalWords(refusal);
}

/**
 * Whether the document must stay with its firm. A stored bill that was made from an order, for example, belongs to the
 * order's firm.
 */
export function firmLocked({ state, stored }: Pick<EditorSession, 'state' | 'stored'>, tied: Tied): boolean {
  const { refInvoiceId, billLinks } = withoutUnusedMoney(state);
  const { paymentLinkedMinor } = tied;
  const isTied = docFirmLocked({
    refInvoiceId,
    billLinks: billLinks.length,
    isNew: stored === null,
    paymentLinkedMinor,
  });
  return isTied || tied.rules.change({ firmId: 'another' }, withoutStoredLinks) !== null;
}

/**
 * Returns why a bill cannot be switched to "Cash", or null if it can. A cash bill has a single payment of the full
 * amount, which cannot be a cheque or an order's advance. So a bill with an order's advance must stay on credit. A
 * saved bill must also stay on credit if it has a cheque, or several payments that are not all in cash.
 */
export function modeLockReason(state: EditorState): PlainMessageId | null {
  const { invoiceId, receivedRows } = withoutUnusedMoney(state);
  if (receivedRows.some(isAdvanceRow)) return 'sales_modeAdvance';
  const paid = receivedRows.filter(({ amount }) => countedPaise(amount) > 0n);
  const hasOneMode = receivedRows.length === 1 && paid.every(({ mode }) => paysWhole(mode));
  return invoiceId && !hasOneMode && paid.some(({ mode }) => mode !== 'cash') ? 'sales_modeBanked' : null;
}

function tidied(action: EditorAction, setup: EditorSetup, state: EditorState): EditorAction {
  if (action.type === 'set' && action.field === 'docDate') {
    return { type: 'setDate', date: action.value, terms: setup.settings.paymentTerms };
  }
  // An empty `firmState` leaves the place of supply unchanged. This is needed if the place is not the former firm's
  // state, e.g. because the user chose another one.
  if (action.type === 'setFirm' && state.placeOfSupply !== issuingFirm(state, setup).defaultPlace) {
    return { ...action, firmState: '' };
  }
  return action;
}

/** Applies an action. While the user retypes the date, the due date is computed from the last valid date. */
function reduceDated(state: EditorState, action: EditorAction, lastRealDate: string): EditorState {
  if (state.docDate === lastRealDate) return reduceEditor(state, action);
  const next = reduceEditor({ ...state, docDate: lastRealDate }, action);
  return action.type === 'setDate' ? next : { ...next, docDate: state.docDate };
}

/** If the user picks the party of the stored document again, restores the GST type and the points of that document. */
function withAgreed(action: EditorAction, next: EditorState, baseline: EditorState | null): EditorState {
  if (action.type !== 'setParty' || !baseline?.invoiceId || next.partyId !== baseline.partyId) return next;
  const { supplierGstType, billedPoints } = baseline;
  return { ...next, supplierGstType, billedPoints };
}

/** Fields that are filled in anew for each party. What the user types there belongs to that party. */
const ofParty = [
  'partyName',
  'phone',
  'billingAddress',
  'shippingAddress',
  'placeOfSupply',
  'supplierGstType',
  'partyState',
  'creditDays',
  'loyaltyUse',
  'loyaltyPoints',
  'billedPoints',
  'billLinks',
] as const satisfies readonly (keyof EditorState)[];

/**
 * Returns the control that an action changes (the party, the firm, the payment term or the due date), or null. If the
 * control gets a former value again, `changeControl` restores the fields that depend on it.
 */
function controlOf(action: EditorAction, { partyId, partyState }: EditorState): keyof EditorState | null {
  if (action.type === 'setParty') return action.party?.id === partyId ? null : 'partyId';
  // The firm sets the place of supply only while no party does.
  if (action.type === 'setFirm') return partyState ? null : 'firmId';
  if (action.type === 'setTerm') return 'paymentTerm';
  return action.type === 'set' && action.field === 'dueDate' ? 'dueDate' : null;
}

/**
 * Sets the payment term to the one of `terms` that matches the due date, or to none. Otherwise the document would be
 * printed with a term that contradicts its due date.
 */
export const withTermOf = (state: EditorState, terms: readonly PaymentTerm[]): EditorState =>
  reduceEditor(state, { type: 'setTerm', term: termForDueDate(terms, state.docDate, state.dueDate) });

/** Removes a payment term that was restored with the party, if it does not match the due date. */
const withItsTerm = (before: EditorState, edited: EditorState, { settings }: EditorSetup): EditorState =>
  edited.partyId !== before.partyId && edited.paymentTerm && edited.paymentTerm !== before.paymentTerm
    ? withTermOf(
        edited,
        settings.paymentTerms.filter(({ name }) => name === edited.paymentTerm),
      )
    : edited;

/**
 * Removes the former party's prices at once. Otherwise they would be charged to the new party until its own prices are
 * read.
 */
const withoutPartyRates = (state: EditorState) =>
  changeLines(state, (line) =>
    line.priceList?.party ? { ...line, priceList: { ...line.priceList, party: null } } : line,
  );

/**
 * Updates taxes and list prices of the lines for the document's current party, firm and place of supply. Must run after
 * every edit, even if the edit restored former values, since taxes and list prices are not restored.
 */
function withRecomputedLines(
  before: EditorState,
  edited: EditorState,
  action: EditorAction,
  setup: EditorSetup,
): EditorState {
  const priced = edited.partyId === before.partyId ? edited : withoutPartyRates(edited);
  const isMoved = edited.placeOfSupply !== before.placeOfSupply || edited.firmId !== before.firmId;
  const companyState = issuingFirm(edited, setup).supplierState;
  // Picking an item may restore a tax that the line had before the place of supply was changed.
  const isPicked = action.type === 'pickItem' || action.type === 'pickExpenseItem';
  const taxed = isMoved || isPicked ? reduceEditor(priced, { type: 'remapTax', companyState }) : priced;
  return withComputedAgain(atListPrices(taxed, setup), action, setup);
}

async function recountStock({ store, around }: OpenEditor) {
  const before = store.getState().state;
  const { setup } = around();
  const items = await readBilledItems(setup, before);
  const { state, stored } = store.getState();
  if (state.branchId === before.branchId) store.setState({ state: withStockHints(state, items, stored, setup) });
}

/** Applies an edit by the user. During a save, edits are ignored, because the save would overwrite them. */
export function dispatchEdit(editor: OpenEditor, action: EditorAction): void {
  const session = editor.store.getState();
  const { setup } = editor.around();
  const before = session.state;
  if (session.saving) return;
  if (action.type === 'setParty' && partyLockReason(session, editor.around())) return;
  if (action.type === 'setMode' && modeLockReason(before)) return;
  if (action.type === 'set' && action.field === 'placeOfSupply' && !maySupplyTo(before, action.value)) return;

  const lastRealDate = isRealDay(before.docDate) ? before.docDate : session.lastRealDate;
  const change = (state: EditorState): EditorState => {
    const dated = reduceDated(state, tidied(action, setup, state), lastRealDate);
    const edited = withAgreed(action, dated, session.baseline);
    return action.type === 'set' && action.field === 'dueDate'
      ? withTermOf({ ...edited, typedDue: edited.dueDate }, setup.settings.paymentTerms)
      : edited;
  };
  const control = controlOf(action, before);
  const { form, controlChanges } = control
    ? changeControl(session.controlChanges, before, control, change, control === 'partyId' ? ofParty : [])
    : { form: change(before), controlChanges: session.controlChanges };
  const state = withRecomputedLines(before, withItsTerm(before, form, setup), action, setup);
  const isMoved = (['docDate', 'firmId', 'partyId'] as const).some((name) => state[name] !== before[name]);
  // Makes the same change in a form that `controlChanges` remembers, because fields may be restored from that form
  // later. If the party changes, a remembered form without a party stays as it is. Otherwise, an expense could get a
  // supplier when its GST is switched off.
  const changeFormer = (former: EditorState) =>
    action.type === 'setParty' && !former.partyId ? former : change(former);
  editor.store.setState({
    state,
    controlChanges: isMoved
      ? changeRememberedForms(controlChanges, [before, form], changeFormer, control)
      : controlChanges,
    lastRealDate,
    saveError: null,
    linksFollow: session.linksFollow && action.type !== 'setBillLinks',
  });
  if (state.branchId !== before.branchId) editor.queue.waitFor(recountStock(editor));
}
