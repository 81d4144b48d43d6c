import { quotient, sum } from '../money/decimal';
import { Rounding } from '../money/rounding';
import type { GstDocResult } from './gstDocument';
import { parseGstRegistration } from './gstTerms';

export function itcClaimable(registration: string): boolean {
  return parseGstRegistration(registration) === 'regular';
}

/** Tax that cannot be claimed as input tax credit, in minor units of the base currency. */
export type BlockedTax = Readonly<Record<'cgst' | 'sgst' | 'igst' | 'cess', bigint>>;

/**
 * The part of a document's tax that cannot be claimed. `flags` has true for each line whose credit is blocked. The
 * rounded tax of the document is divided in proportion to the lines' unrounded taxes. So if all lines are blocked, the
 * result is exactly the document's tax.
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
