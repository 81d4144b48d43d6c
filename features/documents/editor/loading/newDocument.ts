import { isoDate } from '@/core/calendar/calendar';
import { modeTakesBank } from '@/data/finalizer/payments/splits';
import type { DocType } from '@/domain/documents/documentTypes';
import { pricedAtCost } from '../../../shared/documents/docFamily';
import { receiptModeOption } from '../../../shared/payments/paymentModes';
import { issuingFirm, roundingToday } from '../model/issuingFirm';
import type { EditorSetup } from '../model/useEditorSetup';
import { reduceEditor } from '../reducer/reduceEditor';
import { blankEditor, type EditorState } from '../state/editorState';

const defaultBranchId = ({ branches }: EditorSetup) =>
  (branches.find(({ isDefault }) => isDefault) ?? branches[0])?.id ?? '';

/** Date and time of a form, to be compared with `filledIn`. */
export const dayAndTime = ({ docDate, docTime }: Pick<EditorState, 'docDate' | 'docTime'>) => `${docDate} ${docTime}`;

/** A blank document with the defaults of this company and device, dated now. */
export function newDocument(
  docType: DocType,
  setup: EditorSetup,
  { branchId, expenseGst }: { readonly branchId?: string; readonly expenseGst?: boolean } = {},
): EditorState {
  const { settings, firmInEffect, lastPayment } = setup;
  const now = new Date();
  const blank = blankEditor({
    docType,
    branchId: branchId || defaultBranchId(setup),
    firmId: firmInEffect?.id,
    today: isoDate(now),
    now: settings.time || docType === 'expense' ? now.toTimeString().slice(0, 5) : '',
    stateCode: firmInEffect?.stateCode || settings.stateCode,
    cashByDefault: settings.cashByDefault,
    roundOff: roundingToday(docType, setup).on,
    // Uses cash if only a newer version of the app knows the last payment mode. Otherwise, this form would save a mode
    // that it cannot show.
    paidMode: receiptModeOption(lastPayment.initial.mode).id,
    paidBankAccountId: lastPayment.initial.bankAccountId,
    expenseGst,
  });
  const asListed = docType !== 'expense' && setup.pricesWithTax[pricedAtCost(docType) ? 'bought' : 'sold'];
  const priced = reduceEditor(blank, { type: 'setPriceInclusive', on: asListed });
  return { ...priced, filledIn: dayAndTime(blank) };
}

/**
 * Fills in missing defaults of a new document, e.g. if the company got its first bank account after the document was
 * started.
 */
export function withDefaults(before: EditorState, setup: EditorSetup): EditorState {
  if (before.invoiceId) return before;
  const { firmInEffect: firm, lastPayment } = setup;
  let state = before;
  if (!state.firmId && firm)
    state = reduceEditor(state, { type: 'setFirm', firmId: firm.id, firmState: firm.stateCode });
  state = reduceEditor(state, { type: 'set', field: 'branchId', value: state.branchId || defaultBranchId(setup) });
  if (!state.placeOfSupply && !state.partyId) {
    const value = issuingFirm(state, setup).defaultPlace;
    state = reduceEditor(state, { type: 'set', field: 'placeOfSupply', value });
  }
  const [row] = state.receivedRows;
  if (!row || row.bankAccountId || !modeTakesBank(row.mode) || !lastPayment.defaultBankId) return state;
  return reduceEditor(state, { type: 'setPaidRow', key: row.key, patch: { bankAccountId: lastPayment.defaultBankId } });
}
