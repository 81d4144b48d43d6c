import { todayIso } from '@/core/calendar/calendar';
import type { CustomValues } from '@/data/items/masterRepository';
import type { AddressInput } from '@/data/parties/partyAddress';
import type { Party } from '@/data/parties/partyList';
import type { PartyOpeningState } from '@/data/parties/partyRepository';
import { hasGstin } from '@/domain/gst/buyer';
import { stateFromGstin } from '@/domain/gst/gstin';
import { GstType, OpeningSide, PartyKind, sideConflictsWithKind } from '@/domain/parties/partyValidation';
import { memberOf } from '@/domain/shared/memberOf';
import { paiseText } from '../../shared/values/paiseText';

export { partyLimits } from '@/domain/parties/partyValidation';

/** An address in the party form. If the form shows a single field for the address, the user types it into `line1`. */
export type AddressForm = Required<AddressInput>;

/** The values of the party form. Amounts are rupees as the user typed them. */
export interface PartyForm {
  readonly kind: PartyKind;
  readonly name: string;
  readonly phone: string;
  readonly email: string;
  readonly gstType: GstType;
  readonly gstin: string;
  readonly stateCode: string;
  readonly groupId: string | null;
  readonly isActive: boolean;
  readonly billing: AddressForm;
  /**
   * Whether the address has separate fields, e.g. for city and PIN code. Values in hidden fields are still checked and
   * saved.
   */
  readonly billingDetailed: boolean;
  readonly shipping: readonly AddressForm[];
  readonly openingAmount: string;
  readonly openingSide: OpeningSide;
  readonly openingAsOf: string;
  readonly creditLimitOn: boolean;
  readonly creditLimit: string;
  readonly creditDays: string;
  readonly notes: string;
  readonly custom: CustomValues;
}

export const blankAddress = (): AddressForm => ({
  label: '',
  line1: '',
  line2: '',
  city: '',
  pincode: '',
  stateCode: '',
});

const addressForm = (stored: AddressInput | null): AddressForm => ({ ...blankAddress(), ...stored });

const usualSide = (kind: PartyKind): OpeningSide => (kind === 'supplier' ? 'payable' : 'receivable');

export const openingSidesFor = (kind: PartyKind): OpeningSide[] =>
  Object.values(OpeningSide).filter((side) => !sideConflictsWithKind(kind, side));

interface Start {
  readonly kind?: PartyKind;
  readonly name?: string;
  readonly today?: string;
}

export function blankPartyForm({ kind = 'customer', name = '', today = todayIso() }: Start = {}): PartyForm {
  return {
    kind,
    name,
    phone: '',
    email: '',
    gstType: 'unregistered',
    gstin: '',
    stateCode: '',
    groupId: null,
    isActive: true,
    billing: blankAddress(),
    billingDetailed: false,
    shipping: [],
    openingAmount: '',
    openingSide: usualSide(kind),
    openingAsOf: today,
    creditLimitOn: false,
    creditLimit: '',
    creditDays: '',
    notes: '',
    custom: {},
  };
}

export function partyToForm(
  party: Party,
  opening: PartyOpeningState,
  custom: CustomValues = {},
  today: string = todayIso(),
): PartyForm {
  const kind = memberOf(PartyKind, party.kind) ?? 'customer';
  const billing = addressForm(party.billingAddress);
  const limit = party.creditLimitMinor;
  return {
    kind,
    name: party.name,
    phone: party.phone,
    email: party.email,
    gstType: memberOf(GstType, party.gstType) ?? 'unregistered',
    gstin: party.gstin ?? '',
    stateCode: party.stateCode ?? '',
    groupId: party.groupId,
    isActive: party.isActive,
    billing,
    billingDetailed: [billing.line2, billing.city, billing.pincode, billing.stateCode].some(Boolean),
    shipping: party.shippingAddresses.map(addressForm),
    openingAmount: paiseText(opening.value?.amountMinor),
    openingSide: opening.value?.side ?? usualSide(kind),
    openingAsOf: opening.asOf ?? today,
    creditLimitOn: limit !== null,
    // A limit of 0 must show as "0", since an empty field means no limit.
    creditLimit: limit === 0n ? '0' : paiseText(limit),
    creditDays: party.creditDays > 0 ? String(party.creditDays) : '',
    notes: party.notes,
    custom,
  };
}

/** Sets one field, and the fields that depend on it. */
export function withPartyField<Field extends keyof PartyForm>(
  last: PartyForm,
  field: Field,
  value: PartyForm[Field],
): PartyForm {
  const form: PartyForm = { ...last, [field]: value };
  if (field === 'gstin') {
    const stateCode = stateFromGstin(form.gstin);
    if (stateCode) return { ...form, stateCode, gstType: hasGstin(form.gstType) ? form.gstType : 'regular' };
  }
  if (field === 'gstType' && !hasGstin(form.gstType)) {
    return { ...form, gstin: '', stateCode: form.gstType === 'overseas' ? '' : form.stateCode };
  }
  // Changes the side of the opening balance only while no amount is entered: money to pay must not become money to
  // receive.
  const changesSide =
    field === 'kind' && sideConflictsWithKind(form.kind, form.openingSide) && form.openingAmount.trim() === '';
  return changesSide ? { ...form, openingSide: usualSide(form.kind) } : form;
}
