import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Gst } from '@/domain/gst/gst';
import { isRealDay } from '@/domain/shared/dateShape';
import { daysBetween } from '@/domain/shared/daysBetween';
import { dueDateFor } from '../../../shared/documents/paymentTerms';
import type { EditorState } from '../state/editorState';
import type { EditorCases, HeaderAction } from './editorAction';

/** Computes the due date. It stays as it is if `days` is null, and while the document's date is still being typed. */
const dueAfter = (state: EditorState, date: string, days: number | null) =>
  days !== null && isRealDay(date) ? dueDateFor(date, days) : state.dueDate;

const daysToDue = ({ docDate, dueDate }: EditorState) =>
  isRealDay(docDate) && isRealDay(dueDate) ? daysBetween(docDate, dueDate) : null;

/** Loyalty points and set-offs belong to one party. They are cleared when the party is changed or removed. */
const clearedWithParty = { loyaltyUse: false, loyaltyPoints: '', billedPoints: null, billLinks: [] };

export const headerCases: EditorCases<HeaderAction> = {
  set: (state, { field, value }) => (state[field] === value ? state : { ...state, [field]: value }),

  setMode(state, { mode }) {
    if (!DocTypeSpecs.of(state.docType).cashToggle) return state;
    return { ...state, paymentMode: mode };
  },

  setLoyalty: (state, { on, points }) => ({ ...state, loyaltyUse: on, loyaltyPoints: points }),

  setBillLinks: (state, { links }) => ({
    ...state,
    billLinks: links.filter(({ amountMinor }) => /^0*[1-9]\d*$/.test(amountMinor)),
  }),

  setParty(before, { party, companyState, dueDates }) {
    if (before.conversion && before.partyId) return before;
    const isOtherParty = (party?.id ?? null) !== before.partyId;
    const isFromCreditDays = before.creditDays > 0 && !before.paymentTerm && daysToDue(before) === before.creditDays;
    const state = {
      ...before,
      dueDate: isFromCreditDays ? '' : before.dueDate,
      creditDays: party?.creditDays ?? 0,
      partyId: party?.id ?? null,
      partyName: party?.name ?? '',
      phone: party?.phone ?? '',
      billingAddress: party?.billingAddress ?? '',
      shippingAddress: party?.shippingAddress ?? '',
      supplierGstType: party?.gstType ?? '',
      partyState: party?.stateCode ?? '',
      placeOfSupply: party?.stateCode || companyState,
      ...((isOtherParty || !party) && clearedWithParty),
    };
    if (!party) return { ...state, dueDate: state.paymentTerm ? state.dueDate : '' };
    if (party.creditDays <= 0) return state;
    const days = dueDates && DocTypeSpecs.of(state.docType).dueDate ? party.creditDays : null;
    return { ...state, paymentTerm: '', dueDate: dueAfter(state, state.docDate, days) };
  },

  setDate(state, { date, terms }) {
    const days = terms.find(({ name }) => name === state.paymentTerm)?.days ?? daysToDue(state);
    return { ...state, docDate: date, dueDate: dueAfter(state, date, days) };
  },

  setTerm: (state, { term }) => ({
    ...state,
    paymentTerm: term?.name ?? '',
    dueDate: dueAfter(state, state.docDate, term?.days ?? null),
  }),

  setDocTerms: (state, { id, text }) => ({ ...state, termsId: id, termsText: text }),

  setCustom: (state, { fieldId, value }) => ({ ...state, custom: { ...state.custom, [fieldId]: value } }),

  setFirm(state, { firmId, firmState }) {
    if (firmId === state.firmId) return state;
    const placeOfSupply = (!state.partyState && Gst.stateOfSupplyPrefill(firmState)) || state.placeOfSupply;
    // Clears the set-offs, since they belong to the former firm.
    return { ...state, firmId, placeOfSupply, ...(state.firmId && { billLinks: [] }) };
  },

  setRoundOff: (state, { on }) => ({ ...state, roundOff: on }),

  setRoundOffAmount: (state, { amount, sum }) => ({
    ...state,
    roundOffKept: amount.trim() ? { amount: amount.trim(), sum } : null,
  }),

  setDocDiscount: (state, { value }) => ({ ...state, docDiscount: value, docDiscountEntry: 'amount' }),

  // The amount is cleared. Otherwise it would apply again once the percentage is deleted.
  setDocDiscountPct: (state, { value }) => ({
    ...state,
    docDiscount: '',
    docDiscountPct: value,
    docDiscountEntry: 'pct',
  }),

  restore: (_, { state }) => state,
};
