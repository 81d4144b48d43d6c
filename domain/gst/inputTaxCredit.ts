import { quotient, sum } from '../money/decimal';
import { Rounding } from '../money/rounding';
import type { GstDocResult } from './gstDocument';
import { parseGstRegistration } from './gstTerms';

export function itcClaimable(registration: string): boolean {
  return parseGstRegistration(registration) === 'regular';
}

/** Tax whose credit may not be claimed, in minor units of the base currency. */
export type BlockedTax = Readonly<Record<'cgst' | 'sgst' | 'igst' | 'cess', bigint>>;

/**
 * `flags` holds true for each line whose credit is blocked. The document's rounded tax is shared out by the lines'
 * unrounded ones, so that a document blocked as a whole blocks its tax to the paisa.
 */
export function blockedItc(result: GstDocResult, flags: readonly boolean[], decimals = 2): BlockedTax {
  const blocked = (tax: keyof BlockedTax): bigint => {
    const all = sum(result.lines.map((line) => line[tax]));
    const flagged = sum(result.lines.filter((_, index) => flags[index] === true).map((line) => line[tax]));
    if (all.isZero() || flagged.isZero()) return 0n;
    return Rounding.toMinor(quotient(result[tax].times(flagged), all, Rounding.minor), decimals);
  };
  return { cgst: blocked('cgst'), sgst: blocked('sgst'), igst: blocked('igst'), cess: blocked('cess') };
}
