import { isGstStateCode } from '@/domain/gst/stateCodes';

const GSTIN_LENGTH = 15;

/** Cleans up a typed or pasted GSTIN. Its first two digits also give the state, which the user then need not choose. */
export function typedGstin(text: string): { readonly gstin: string; readonly stateCode?: string } {
  const gstin = text.toUpperCase().replace(/\s/g, '').slice(0, GSTIN_LENGTH);
  const stateCode = gstin.slice(0, 2);
  return { gstin, ...(isGstStateCode(stateCode) && { stateCode }) };
}
