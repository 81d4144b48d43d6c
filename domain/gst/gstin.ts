import { isGstStateCode } from './stateCodes';

type GstinProblem = 'length' | 'format' | 'state' | 'checksum' | 'state_mismatch';

const alphabet = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ';

/** State code, PAN of the holder, number of the holder's registration in that state, "Z", and check character. */
const pattern = /^\d{2}[A-Z]{5}\d{4}[A-Z][1-9A-Z]Z[0-9A-Z]$/;

/** Computes the check character from the first 14 characters, which must be digits and capital letters. */
export function gstinCheckChar(first14: string): string {
  const base = alphabet.length;
  let sum = 0;
  for (let at = 0; at < first14.length; at++) {
    const product = alphabet.indexOf(first14.charAt(at)) * (at % 2 === 0 ? 1 : 2);
    sum += Math.floor(product / base) + (product % base);
  }
  return alphabet.charAt((base - (sum % base)) % base);
}

/** The first problem of a GSTIN, or null. Small letters and outer blanks are accepted. */
export function validateGstin(text: string, expectedState?: string | null): GstinProblem | null {
  const gstin = text.trim().toUpperCase();
  const state = gstin.slice(0, 2);
  if (gstin.length !== 15) return 'length';
  if (!pattern.test(gstin)) return 'format';
  if (!isGstStateCode(state)) return 'state';
  if (gstin.charAt(14) !== gstinCheckChar(gstin.slice(0, 14))) return 'checksum';
  return expectedState && expectedState !== state ? 'state_mismatch' : null;
}

/** The state code in a GSTIN. Null if the GSTIN is incomplete or invalid. */
export function stateFromGstin(text: string): string | null {
  const gstin = text.trim().toUpperCase();
  return validateGstin(gstin) ? null : gstin.slice(0, 2);
}
