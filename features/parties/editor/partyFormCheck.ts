import type { PlainMessageId } from '@/core/messages/useT';
import { isPincodeOrBlank, validateParty } from '@/domain/parties/partyValidation';
import { isDateShaped, isRealDay } from '@/domain/shared/dateShape';
import { type CustomFieldRule, type CustomKey, customFieldErrors } from '../../shared/customFields/customValues';
import { toBookedPaise, toInt, toPaise } from '../../shared/values/paiseText';
import type { PartyForm } from './partyForm';

/** Everything in the form that can have an error. */
export type PartyErrorKey = keyof PartyForm | 'billingPincode' | `shipping:${number}` | CustomKey;

type Errors = Partial<Record<PartyErrorKey, PlainMessageId>>;

const keyOfField: Readonly<Record<string, PartyErrorKey | undefined>> = {
  name: 'name',
  kind: 'kind',
  gst_type: 'gstType',
  gstin: 'gstin',
  state_code: 'stateCode',
  phone: 'phone',
  email: 'email',
  credit_limit: 'creditLimit',
  credit_days: 'creditDays',
  opening_amount: 'openingAmount',
  opening_side: 'openingSide',
  notes: 'notes',
};

const readable = <Value>(value: Value | 'invalid'): Value | null => (value === 'invalid' ? null : value);

const hasOpening = (form: PartyForm) => (readable(toPaise(form.openingAmount)) ?? 0n) > 0n;

/** Checks the party form. Each field keeps its first error. `creditLimit`: whether the company uses credit limits. */
export function validatePartyForm(
  form: PartyForm,
  customDefs: readonly CustomFieldRule[] = [],
  { creditLimit = true }: { readonly creditLimit?: boolean } = {},
) {
  const errors: Errors = {};
  const add = (key: PartyErrorKey | undefined, message: PlainMessageId) => {
    if (key) errors[key] ??= message;
  };

  const opening = toBookedPaise(form.openingAmount);
  const limit = creditLimit && form.creditLimitOn ? toPaise(form.creditLimit) : null;
  const days = toInt(form.creditDays);
  if (opening === 'invalid') add('openingAmount', 'err_numberInvalid');
  if (limit === 'invalid') add('creditLimit', 'err_numberInvalid');
  if (days === 'invalid') add('creditDays', 'err_numberInvalid');
  if (hasOpening(form) && !isDateShaped(form.openingAsOf)) add('openingAsOf', 'err_fieldRequired');

  const problems = validateParty({
    ...form,
    stateCode: form.gstType === 'overseas' ? '' : form.stateCode,
    creditLimitMinor: readable(limit),
    creditDays: readable(days),
    openingAmountMinor: readable(opening),
  });
  for (const { field, code } of problems) add(keyOfField[field], `partyError_${code}`);

  if (!isPincodeOrBlank(form.billing.pincode)) add('billingPincode', 'partyError_pincode_invalid');
  for (const [index, { pincode }] of form.shipping.entries()) {
    if (!isPincodeOrBlank(pincode)) add(`shipping:${index}`, 'partyError_pincode_invalid');
  }
  Object.assign(errors, customFieldErrors(form.custom, customDefs));

  const first = Object.values(errors)[0] ?? null;
  return { errors, blocking: first !== null, first };
}

/** The errors that prevent a save: those of the form, and an opening balance with an impossible date. */
export function partySaveErrors(...args: Parameters<typeof validatePartyForm>): Errors {
  const [form] = args;
  const { errors } = validatePartyForm(...args);
  const day = form.openingAsOf.trim();
  if (hasOpening(form) && day !== '' && !isRealDay(day)) errors.openingAsOf = 'sales_err_dateInvalid';
  return errors;
}
