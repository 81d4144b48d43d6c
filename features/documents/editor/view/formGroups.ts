import { refusalWords } from '@/core/messages/refusals';
import { Perm } from '@/domain/company/permissions';
import { gstStates } from '@/domain/gst/stateCodes';
import { partyLimits } from '@/domain/parties/partyValidation';
import { isReturn, pricedAtCost } from '../../../shared/documents/docFamily';
import { completedInPart } from '../loading/editorFromSources';
import { firmLocked } from '../model/editorDispatch';
import { issuingFirm } from '../model/issuingFirm';
import { pricesOf } from '../reducer/linePrices';
import { maySupplyTo } from '../returns/tiedToBill';
import { addressText, firmPickerShown, takesShipping } from '../state/editorRules';
import { SHIPPING_ADDRESS_MAX } from '../state/editorState';
import { bearsGst, isLiveLine } from '../state/lineNumbers';
import { shownPrice } from '../state/numberTexts';
import type { EditorDrawing } from './editorDrawing';

function firmGroup({ session: { state, stored }, setup, records }: EditorDrawing) {
  const { firms, multiFirm } = setup;
  return {
    id: state.firmId,
    current: firms.find(({ id }) => id === state.firmId) ?? null,
    options: firms,
    pickable: firmPickerShown({ multiFirm, firms: firms.length }),
    locked: firmLocked({ state, stored }, records),
    moving: stored !== null && stored.firmId !== state.firmId,
    sellerState: issuingFirm(state, setup).supplierState,
  };
}

function shippingGroup({ session: { state }, setup, records, actions }: EditorDrawing) {
  if (!setup.shipping || !takesShipping(state.docType) || !state.partyId) return null;
  const addresses = records.party?.shippingAddresses ?? [];
  return {
    ...actions.shipping,
    text: state.shippingAddress,
    max: SHIPPING_ADDRESS_MAX,
    choices: addresses.map((address, index) => ({ index, label: address.label ?? '', text: addressText(address) })),
    canAdd: setup.can(Perm.partiesWrite) && addresses.length < partyLimits.shippingAddresses,
  };
}

const returnLabels = {
  sold: { numberLabel: 'ret_invoiceNumber', dateLabel: 'ret_invoiceDate' },
  bought: { numberLabel: 'ret_billNumber', dateLabel: 'ret_billDate' },
  help: { numberHelp: 'ret_refNumberHelp', dateHelp: 'ret_refDateHelp' },
} as const;

function returnRefGroup({ session: { state }, checks, records, actions }: EditorDrawing) {
  if (!isReturn(state.docType)) return null;
  return {
    ...returnLabels[state.docType === 'credit_note' ? 'sold' : 'bought'],
    ...returnLabels.help,
    ...actions.returnRef,
    number: state.refInvoiceNumber,
    date: state.refInvoiceDate,
    converted: state.refInvoiceId !== null,
    isStored: records.billIsStored,
    numberError: checks.errors.refInvoiceNumber ?? null,
    dateError: checks.errors.refInvoiceDate ?? null,
  };
}

function billColumnsGroup({ show, setup: { settings, can }, actions }: EditorDrawing) {
  const { category, itemCode, hsn, description, discOnMrp } = show;
  return {
    category,
    itemCode,
    hsn,
    description,
    discOnMrp,
    discount: settings.itemWiseDiscount,
    discOnMrpAvailable: settings.mrpEnabled,
    canSet: can(Perm.settingsManage),
    set: actions.setColumn,
  };
}

/**
 * The charges that a return takes over from its bill, and whether anything is left to return. Null if the document is
 * not the return of a bill.
 */
function returningGroup({ session: { state } }: EditorDrawing) {
  const { returning } = state;
  if (!returning) return null;
  const charges = state.lines.filter((line) => line.kind === 'charge' && isLiveLine(line));
  return {
    nothingLeft: returning.lines.length === 0 && returning.charges.length === 0,
    leftOut:
      returning.leftOut &&
      (state.docType === 'credit_note' ? ('ret_leftOut' as const) : ('ret_leftOutBought' as const)),
    charges: charges.map(({ key, name, unitPrice }) => ({ key, name, amount: shownPrice(unitPrice) })),
    chargesLater: charges.length === 0 && returning.charges.length > 0 && !returning.chargesTyped,
  };
}

/**
 * Tells what cannot change because goods were returned. `lines` has the keys of the lines that keep their price,
 * discount and tax. `why` is the reason if the discount and the points on the whole bill cannot change either.
 */
function agreedGroup({ records: { returnedGoods, rules } }: EditorDrawing) {
  return {
    lines: returnedGoods.map(({ line }) => line.key),
    why: rules.termsRefusal && refusalWords(rules.termsRefusal),
  };
}

/** Most parts of the form. The totals, payments and loyalty points come from `moneyGroups.ts`. */
export function formGroups(drawing: EditorDrawing) {
  const { session, setup, records, show, actions } = drawing;
  const { state } = session;
  const { closedCheques } = records;
  const expense = state.docType === 'expense';
  const taxedCharge = state.lines.find((line) => line.kind === 'charge' && bearsGst(line));
  return {
    firm: firmGroup(drawing),
    shipping: shippingGroup(drawing),
    returnRef: returnRefGroup(drawing),
    billColumns: billColumnsGroup(drawing),
    /** A cheque that was deposited or withdrawn locks its payment row and the document's date. */
    chequeLock: {
      rows: state.receivedRows
        .filter(({ mode, id = '' }) => mode === 'cheque' && closedCheques.has(id))
        .map(({ key }) => key),
      date: closedCheques.size > 0,
    },
    paymentHistory: { available: records.hasHistory, id: state.invoiceId },
    supplierBill: {
      ...actions.supplierBill,
      no: state.supplierBillNo,
      date: state.supplierBillDate,
      duplicate: records.duplicateBill,
    },
    expense: {
      ...actions.expense,
      on: expense,
      categories: records.categories,
      category: state.expenseAccountCode,
      gst: state.expenseGst,
      setGst: actions.setExpenseGst,
    },
    reverseCharge: { on: state.reverseCharge, set: actions.setReverseCharge },
    wholesaleToggle: {
      // Returned goods have the prices of their bill.
      show: setup.settings.wholesale && !expense && !pricedAtCost(state.docType) && !state.refInvoiceId,
      on: state.wholesaleOn,
      set: actions.setWholesale,
    },
    chargesItc: {
      show: show.itc && taxedCharge !== undefined,
      value: taxedCharge?.itc ?? 'input',
      set: actions.setChargesItc,
    },
    priceMode: {
      on: state.priceInclusive,
      show: show.gst && (!expense || state.expenseGst),
      // Whether the price mode is locked. Changing it would change the total that was agreed for the returned goods.
      stays: records.returnedGoods.length > 0,
      // A typed price keeps its amount when the user switches between prices with and without tax, so the total
      // changes.
      needsConfirm: [state.quick, ...state.lines].some((line) => isLiveLine(line) && !pricesOf(line)),
      set: actions.setPriceMode,
    },
    scans: { ...session.scans, clear: actions.clearScans },
    completedInPart: completedInPart(state),
    returning: returningGroup(drawing),
    states: gstStates.filter(([code]) => maySupplyTo(state, code)),
    agreed: agreedGroup(drawing),
    sameCode: session.sameCode,
  };
}
