import type { PlainMessageId } from '@/core/messages/useT';
import type { Branch } from '@/data/company/companyRepository';
import { readJson } from '@/data/store/jsonText';
import { type GodownProblemCode, GodownType } from '@/domain/stock/godownValidation';

/** The values of the godown form. */
export interface GodownInput {
  readonly name: string;
  readonly godownType: string;
  readonly phone: string;
  readonly email: string;
  readonly gstin: string;
  /** Several lines, separated by line feeds. */
  readonly addressText: string;
  readonly pincode: string;
}

export const blankGodown: GodownInput = {
  name: '',
  godownType: GodownType.godown,
  phone: '',
  email: '',
  gstin: '',
  addressText: '',
  pincode: '',
};

/** This app stores the whole address in `line1`. Godowns from other sources can also have `line2` and `city`. */
export function godownInputOf({ name, godownType, phone, email, gstin, address }: Branch): GodownInput {
  const stored: Record<string, unknown> = Object(readJson(address));
  const part = (key: string) => (typeof stored[key] === 'string' ? stored[key] : '');
  const addressText = ['line1', 'line2', 'city'].map(part).filter(Boolean).join('\n');
  return { name, godownType, phone, email, gstin, addressText, pincode: part('pincode') };
}

/** Label of a godown's type. A type that only a newer version knows is shown as "Other". */
export function godownTypeLabel(type: string): PlainMessageId {
  return `godown_type_${Object.values(GodownType).find((known) => known === type) ?? GodownType.other}`;
}

export const godownErrorIds: Readonly<Partial<Record<GodownProblemCode, PlainMessageId>>> = {
  name_required: 'err_branchNameRequired',
  name_too_long: 'err_branchNameRequired',
  type_invalid: 'godown_err_type',
  contact_required: 'godown_err_contact',
  phone_invalid: 'partyError_phone_invalid',
  email_invalid: 'partyError_email_invalid',
  gstin_invalid: 'partyError_gstin_invalid',
  pincode_invalid: 'partyError_pincode_invalid',
};
