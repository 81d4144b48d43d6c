/*
 * Validates the fields of a firm and returns each problem as a code with the field it belongs to;
 * an empty list means that the fields are valid. Email and pincode go through the rules for
 * parties, and the rest is checked here. Only the name is required: the other fields may be
 * missing, null or blank.
 */
import { validateGstin } from '../gst/gstin';
import { isGstStateCode } from '../gst/stateCodes';
import { type PartyProblemCode, validateParty } from '../parties/partyValidation';
import { type FieldProblem, letterCount } from '../shared/fieldProblem';

export const FirmBusinessType = {
  none: 'none',
  retail: 'retail',
  wholesale: 'wholesale',
  distributor: 'distributor',
  service: 'service',
  manufacturing: 'manufacturing',
  others: 'others',
} as const;
export type FirmBusinessType = (typeof FirmBusinessType)[keyof typeof FirmBusinessType];

export const firmBusinessTypes: readonly FirmBusinessType[] = Object.values(FirmBusinessType);

export const firmLimits = { name: 120, phone: 30, description: 160 } as const;

export interface FirmFields {
  readonly name: string;
  readonly gstin?: string | null;
  readonly stateCode?: string | null;
  readonly phone?: string | null;
  readonly email?: string | null;
  readonly pincode?: string | null;
  readonly description?: string | null;
  readonly businessType?: string | null;
}

export type FirmProblemCode = PartyProblemCode | 'phone_too_long' | 'description_too_long' | 'business_type_invalid';

export function validateFirm(fields: FirmFields): FieldProblem<FirmProblemCode>[] {
  const problems: FieldProblem<FirmProblemCode>[] = [];
  // The field names passed here are those of the form, such as "state" and "business_type", not
  // the keys of `FirmFields`.
  const report = (code: FirmProblemCode, field: string) => problems.push({ code, field });
  const name = fields.name.trim();
  // Lower case is accepted, since the number is converted before it is checked.
  const gstin = (fields.gstin ?? '').trim().toUpperCase();
  const state = (fields.stateCode ?? '').trim();

  if (name === '') report('name_required', 'name');
  else if (letterCount(name) > firmLimits.name) report('name_too_long', 'name');

  // `validateGstin` returns something truthy for a bad number. The state is compared only if the
  // number is valid, as its first two digits are the state code: 27 in the GSTIN conflicts with
  // state 29.
  if (gstin !== '' && validateGstin(gstin)) report('gstin_invalid', 'gstin');
  else if (gstin !== '' && state !== '' && state !== gstin.slice(0, 2)) report('gstin_state_mismatch', 'gstin');

  // Only the length is checked: a firm can have several phone numbers in this field, and they are printed as typed.
  if (letterCount((fields.phone ?? '').trim()) > firmLimits.phone) report('phone_too_long', 'phone');
  problems.push(...validateParty({ email: fields.email, pincodes: [fields.pincode ?? ''] }));

  if (state !== '' && !isGstStateCode(state)) report('state_invalid', 'state');
  if (letterCount(fields.description ?? '') > firmLimits.description) report('description_too_long', 'description');
  // A missing type counts as "none". The match is exact, so "Retail" is refused.
  if (!firmBusinessTypes.some((type) => type === (fields.businessType ?? 'none'))) {
    report('business_type_invalid', 'business_type');
  }
  return problems;
}
