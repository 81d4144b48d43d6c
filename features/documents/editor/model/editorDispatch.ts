import { changeControl, changeRememberedForms } from '@/core/forms/controlChanges';
import { refusalWords } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import { isRealDay } from '@/domain/shared/dateShape';
import { type PaymentTerm, termForDueDate } from '../../../shared/documents/paymentTerms';
import { countedPaise } from '../../../shared/values/paiseText';
import { limitQtyText, qtyPlaces } from '../../../shared/values/quantities';
import { readBilledItems, withStockHints } from '../loading/itemFacts';
import type { EditorAction } from '../reducer/editorAction';
import { changeLines } from '../reducer/lineCases';
import { reduceEditor } from '../reducer/reduceEditor';
import { maySupplyTo } from '../returns/tiedToBill';
import { docFirmLocked, isAdvanceRow, paysWhole, withoutUnusedMoney } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { findLine } from '../state/lineNumbers';
import type { EditorSession, EditorSurroundings, OpenEditor } from './editorSession';
import { followingAgain } from './followingAgain';
import { atListPrices, issuingFirm } from './issuingFirm';
import type { EditorSetup } from './useEditorSetup';

type Tied = Pick<EditorSurroundings, 'rules' | 'paymentLinkedMinor'>;

/** Replaces the stored links, which the save may remove: both checks below read the links of the form instead. */
const withoutStoredLinks = { settledBy: [] };

/** Why the party can no longer change, or null. */
export function partyLockReason(
  { state, stored }: Pick<EditorSession, 'state' | 'stored'>,
  tied: Tied,
): PlainMessageId | null {
  if (state.conversion || stored?.converted) return 'src_err_sourceParty';
  if (state.refInvoiceId) return 'ret_err_refParty';
  if (withoutUnusedMoney(state).billLinks.length > 0 || tied.paymentLinkedMinor > 0n) return 'link_err_partyLocked';
  const refusal = tied.rules.change({ partyId: 'another' }, withoutStoredLinks);
  return refusal && refusalWords(refusal);
}

/** Whether the document has to stay with its firm. What an order became belongs to the firm of the order. */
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
 * Why a bill stays on credit, or null. Paid at once it is paid in one way: it would lose the advance of its order, and what the
 * books have as a cheque, or in a bank beside the drawer, would move.
 */
export function modeLockReason(state: EditorState): PlainMessageId | null {
  const { invoiceId, receivedRows } = withoutUnusedMoney(state);
  if (receivedRows.some(isAdvanceRow)) return 'sales_modeAdvance';
  const paid = receivedRows.filter(({ amount }) => countedPaise(amount) > 0n);
  const isOneWay = receivedRows.length === 1 && paid.every(({ mode }) => paysWhole(mode));
  return invoiceId && !isOneWay && paid.some(({ mode }) => mode !== 'cash') ? 'sales_modeBanked' : null;
}

function tidied(action: EditorAction, setup: EditorSetup, state: EditorState): EditorAction {
  const { settings, units } = setup;
  // 125 grams are 0.125 of a unit that has three decimals, whatever the company's usual number is.
  const limited = (qty: string) => {
    const code = 'key' in action ? findLine(state, action.key)?.unitCode : '';
    return limitQtyText(qty, qtyPlaces(settings.qtyDecimals, units.find((unit) => unit.code === code)?.decimals));
  };
  if (action.type === 'setQty') return { ...action, qty: limited(action.qty) };
  if (action.type === 'setLine' && action.patch.freeQty !== undefined) {
    return { ...action, patch: { ...action.patch, freeQty: limited(action.patch.freeQty) } };
  }
  if (action.type === 'set' && action.field === 'docDate') {
    return { type: 'setDate', date: action.value, terms: settings.paymentTerms };
  }
  // A firm moves its own place of supply along, and not one that was typed.
  if (action.type === 'setFirm' && state.placeOfSupply !== issuingFirm(state, setup).defaultPlace) {
    return { ...action, firmState: '' };
  }
  return action;
}

/** A date that is retyped key by key is no date in between: the due date is counted from the last real one. */
function reduceDated(state: EditorState, action: EditorAction, lastRealDate: string): EditorState {
  if (state.docDate === lastRealDate) return reduceEditor(state, action);
  const next = reduceEditor({ ...state, docDate: lastRealDate }, action);
  return action.type === 'setDate' ? next : { ...next, docDate: state.docDate };
}

/** To its own party a stored document stays what was agreed, also when that was picked anew: the books hold to it. */
function withAgreed(action: EditorAction, next: EditorState, baseline: EditorState | null): EditorState {
  if (action.type !== 'setParty' || !baseline?.invoiceId || next.partyId !== baseline.partyId) return next;
  const { supplierGstType, billedPoints } = baseline;
  return { ...next, supplierGstType, billedPoints };
}

/** What is filled in afresh for each party, and may then be typed for it. */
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

/** The controls that empty or turn other fields. Who picks the same party again wants what is stored of it now. */
function controlOf(action: EditorAction, { partyId, partyState }: EditorState): keyof EditorState | null {
  if (action.type === 'setParty') return action.party?.id === partyId ? null : 'partyId';
  // It names the place of supply only while no party does.
  if (action.type === 'setFirm') return partyState ? null : 'firmId';
  if (action.type === 'setTerm') return 'paymentTerm';
  return action.type === 'set' && action.field === 'dueDate' ? 'dueDate' : null;
}

/** The name of a term would be printed beside a due date that is not its own. The form names the one of `terms` that is. */
export const withTermOf = (state: EditorState, terms: readonly PaymentTerm[]): EditorState =>
  reduceEditor(state, { type: 'setTerm', term: termForDueDate(terms, state.docDate, state.dueDate) });

/** A party may give back the name of a term whose due date was typed anew meanwhile. */
const withItsTerm = (before: EditorState, edited: EditorState, { settings }: EditorSetup): EditorState =>
  edited.partyId !== before.partyId && edited.paymentTerm && edited.paymentTerm !== before.paymentTerm
    ? withTermOf(
        edited,
        settings.paymentTerms.filter(({ name }) => name === edited.paymentTerm),
      )
    : edited;

/** One customer must not pay another's price, not even until his own has been read. */
const withoutPartyRates = (state: EditorState) =>
  changeLines(state, (line) =>
    line.priceList?.party ? { ...line, priceList: { ...line.priceList, party: null } } : line,
  );

/**
 * Belongs after every edit, and after what it has given back: the taxes and list prices of lines are never remembered, but
 * worked out for the party, firm and place that the document has by now.
 */
function withLinesFollowing(
  before: EditorState,
  edited: EditorState,
  action: EditorAction,
  setup: EditorSetup,
): EditorState {
  const priced = edited.partyId === before.partyId ? edited : withoutPartyRates(edited);
  const isMoved = edited.placeOfSupply !== before.placeOfSupply || edited.firmId !== before.firmId;
  const companyState = issuingFirm(edited, setup).supplierState;
  // A line may be back at an item that it had before the document moved.
  const isPicked = action.type === 'pickItem' || action.type === 'pickExpenseItem';
  const taxed = isMoved || isPicked ? reduceEditor(priced, { type: 'remapTax', companyState }) : priced;
  return followingAgain(atListPrices(taxed, setup), action, setup);
}

async function recountStock({ store, around }: OpenEditor) {
  const before = store.getState().state;
  const { setup } = around();
  const items = await readBilledItems(setup, before);
  const { state, stored } = store.getState();
  if (state.branchId === before.branchId) store.setState({ state: withStockHints(state, items, stored, setup) });
}

/** Every edit of the user passes here. While the document is being written it takes none: they would be lost. */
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
  const state = withLinesFollowing(before, withItsTerm(before, form, setup), action, setup);
  const isMoved = (['docDate', 'firmId', 'partyId'] as const).some((name) => state[name] !== before[name]);
  // Where no party stood, as on an expense without GST, none comes.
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
