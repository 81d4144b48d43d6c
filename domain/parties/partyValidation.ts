import { hasGstin } from '../gst/buyer';
import { validateGstin } from '../gst/gstin';
import { isGstStateCode } from '../gst/stateCodes';
import { type FieldProblem, letterCount } from '../shared/fieldProblem';
import { memberOf } from '../shared/memberOf';

export const PartyKind = { customer: 'customer', supplier: 'supplier', both: 'both' } as const;
export type PartyKind = (typeof PartyKind)[keyof typeof PartyKind];

export const GstType = {
  unregistered: 'unregistered',
  regular: 'regular',
  composition: 'composition',
  overseas: 'overseas',
} as const;
export type GstType = (typeof GstType)[keyof typeof GstType];

/** "receivable": the party owes the business. "payable": the business owes the party. */
export const OpeningSide = { receivable: 'receivable', payable: 'payable' } as const;
export type OpeningSide = (typeof OpeningSide)[keyof typeof OpeningSide];

export const partyLimits = { nameLength: 100, notesLength: 1000, shippingAddresses: 5, creditDays: 365 } as const;

/** Fields of a party to check. A field can be absent unless another one requires it. */
export interface PartyFields {
  readonly name?: string | null;
  readonly kind?: string | null;
  readonly gstin?: string | null;
  readonly gstType?: string | null;
  readonly stateCode?: string | null;
  readonly phone?: string | null;
  readonly email?: string | null;
  readonly pincodes?: readonly string[] | null;
  /** `creditLimitMinor` and `openingAmountMinor` are in paise. */
  readonly creditLimitMinor?: bigint | null;
  readonly creditDays?: number | null;
  readonly openingAmountMinor?: bigint | null;
  readonly openingSide?: string | null;
  readonly shippingCount?: number | null;
  readonly notes?: string | null;
}

export type PartyProblemCode =
  | 'name_required'
  | 'name_too_long'
  | 'kind_invalid'
  | 'gst_type_invalid'
  | 'gstin_required'
  | 'gstin_not_allowed'
  | 'gstin_invalid'
  | 'gstin_state_mismatch'
  | 'state_not_allowed'
  | 'state_invalid'
  | 'phone_invalid'
  | 'email_invalid'
  | 'pincode_invalid'
  | 'credit_limit_negative'
  | 'credit_days_invalid'
  | 'opening_negative'
  | 'opening_side_invalid'
  | 'opening_side_kind_mismatch'
  | 'shipping_too_many'
  | 'notes_too_long';

type Problem = FieldProblem<PartyProblemCode>;

const problem = (code: PartyProblemCode, field: string): Problem => ({ code, field });

export function normalisePhone(text: string): string {
  return text.replace(/[\s()-]/g, '');
}

/**
 * Whether an opening balance does not fit the kind of party. Customers can only owe, and suppliers can only be owed. A
 * party that is both can have either.
 */
export function sideConflictsWithKind(kind: string, side: string): boolean {
  return (kind === 'customer' && side === 'payable') || (kind === 'supplier' && side === 'receivable');
}

function checkName(name: string): Problem | null {
  if (name === '') return problem('name_required', 'name');
  return letterCount(name) > partyLimits.nameLength ? problem('name_too_long', 'name') : null;
}

function checkGstType(gstType: string, gstin: string): Problem | null {
  if (gstType === '') return null;
  const type = memberOf(GstType, gstType);
  if (!type) return problem('gst_type_invalid', 'gst_type');
  const registered = hasGstin(type);
  if (registered === (gstin !== '')) return null;
  return problem(registered ? 'gstin_required' : 'gstin_not_allowed', 'gstin');
}

function checkGstin(gstin: string, state: string): Problem | null {
  if (gstin === '') return null;
  if (validateGstin(gstin)) return problem('gstin_invalid', 'gstin');
  return state && state !== gstin.slice(0, 2) ? problem('gstin_state_mismatch', 'state_code') : null;
}

function checkState(state: string, gstType: string): Problem | null {
  if (state === '') return null;
  if (gstType === 'overseas') return problem('state_not_allowed', 'state_code');
  return isGstStateCode(state) ? null : problem('state_invalid', 'state_code');
}

function checkOpening(amountMinor: bigint, side: string, kind: string): Problem | null {
  if (amountMinor < 0n) return problem('opening_negative', 'opening_amount');
  if (amountMinor === 0n) return null;
  if (!memberOf(OpeningSide, side)) return problem('opening_side_invalid', 'opening_side');
  return sideConflictsWithKind(kind, side) ? problem('opening_side_kind_mismatch', 'opening_side') : null;
}

const fits = (text: string, pattern: RegExp) => text === '' || pattern.test(text);

export const isPincodeOrBlank = (text: string): boolean => fits(text.trim(), /^[1-9]\d{5}$/);

/** All problems of a party, at most one for each rule. */
export function validateParty(fields: PartyFields): Problem[] {
  const kind = fields.kind ?? '';
  const gstType = fields.gstType ?? '';
  const gstin = (fields.gstin ?? '').trim().toUpperCase();
  const state = (fields.stateCode ?? '').trim();
  const phone = normalisePhone(fields.phone ?? '');
  const email = (fields.email ?? '').trim();
  const creditDays = fields.creditDays ?? 0;

  const problems = [
    fields.name != null && checkName(fields.name.trim()),
    kind !== '' && !memberOf(PartyKind, kind) && problem('kind_invalid', 'kind'),
    checkGstType(gstType, gstin),
    checkGstin(gstin, state),
    checkState(state, gstType),
    !fits(phone, /^\+?\d{7,15}$/) && problem('phone_invalid', 'phone'),
    !fits(email, /^[^\s@]+@[^\s@]+\.[^\s@]+$/) && problem('email_invalid', 'email'),
    !(fields.pincodes ?? []).every(isPincodeOrBlank) && problem('pincode_invalid', 'pincode'),
    (fields.creditLimitMinor ?? 0n) < 0n && problem('credit_limit_negative', 'credit_limit'),
    (creditDays < 0 || creditDays > partyLimits.creditDays) && problem('credit_days_invalid', 'credit_days'),
    checkOpening(fields.openingAmountMinor ?? 0n, fields.openingSide ?? '', kind),
    (fields.shippingCount ?? 0) > partyLimits.shippingAddresses && problem('shipping_too_many', 'shipping_addresses'),
    letterCount(fields.notes ?? '') > partyLimits.notesLength && problem('notes_too_long', 'notes'),
  ];
  return problems.filter((found) => !!found);
}
