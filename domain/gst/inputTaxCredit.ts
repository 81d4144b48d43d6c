import { quotient, sum } from '../money/decimal';
import { Rounding } from '../money/rounding';
import type { GstDocResult } from './gstDocument';
import { parseGstRegistration } from './gstTerms';

export function itcClaimable(registration: string): boolean {
  return parseGstRegistration(registration) === 'regular';
}

/** Tax that cannot be claimed as input tax credit, in minor units of the base currency. */
export type BlockedTax = Readonly<Record<'cgst' | 'sgst' | 'igst' | 'cess', bigint>>;

/** The part of a document's tax that cannot be claimed. `flags` has true for each line whose credit is blocked. */
export function blockedItc(result: GstDocResult, flags: readonly boolean[], decimals = 2): BlockedTax {
  const blocked = (tax: keyof BlockedTax): bigint => {
    const all = sum(result.lines.map((line) => line[tax]));
    const flagged = sum(result.lines.filter((_, index) => flags[index] === true).map((line) => line[tax]));
    if (all.isZero() || flagged.isZero()) return 0n;
    // A share of the rounded tax: if all lines are blocked, the result is exactly the document's tax.
    return Rounding.toMinor(quotient(result[tax].times(flagged), all, Rounding.minor), decimals);
  };
  return { cgst: blocked('cgst'), sgst: blocked('sgst'), igst: blocked('igst'), cess: blocked('cess') };
}
