import { isGstStateCode } from '@/domain/gst/stateCodes';

const GSTIN_LENGTH = 15;

/** A GSTIN as it is typed or pasted, and the state that its first two digits name, which saves choosing it. */
export function typedGstin(text: string): { readonly gstin: string; readonly stateCode?: string } {
  const gstin = text.toUpperCase().replace(/\s/g, '').slice(0, GSTIN_LENGTH);
  const stateCode = gstin.slice(0, 2);
  return { gstin, ...(isGstStateCode(stateCode) && { stateCode }) };
}
