import { stateName } from '@/core/messages/gstNames';
import type { T } from '@/core/messages/useT';
import type { AddressInput } from '@/data/parties/partyAddress';
import { gstStateName } from '@/domain/gst/stateCodes';
import { normalisePhone } from '@/domain/parties/partyValidation';

/**
 * An address in one line, without its label. The state's name is in the user's language if `t` is given, else in
 * English, as in exported reports.
 */
export function addressLine(address: AddressInput | null | undefined, t?: T): string {
  if (!address) return '';
  const { line1, line2, city, stateCode = '', pincode } = address;
  return [line1, line2, city, t ? stateName(stateCode, t) : gstStateName(stateCode), pincode]
    .map((part) => part?.trim())
    .filter(Boolean)
    .join(', ');
}

const MOBILE_DIGITS = 10;

/** The number to dial. "+91" is added to a mobile number without a country code. */
export function dialable(phone: string): string | null {
  const number = normalisePhone(phone);
  if (number === '') return null;
  return number.length === MOBILE_DIGITS && !number.startsWith('+') ? `+91${number}` : number;
}
