import { type Decimal, sum } from '../money/decimal';
import { supplierIssued } from './gstSides';
import type { GstRegistration } from './gstTerms';

interface BilledLine {
  readonly taxCode: string;
  readonly gstRate: Decimal;
  readonly taxable: Decimal;
  readonly cgst: Decimal;
  readonly sgst: Decimal;
  readonly igst: Decimal;
  readonly cess: Decimal;
}

interface BilledDocument {
  readonly supplyType: string;
  readonly supplierGstType: string;
  readonly lines: readonly BilledLine[];
}

const isRated = ({ taxCode, gstRate, taxable }: BilledLine) =>
  taxCode !== 'none' && taxCode !== 'exempt' && gstRate.gt(0) && taxable.gt(0);

/** Whether a stored document bears GST. Null when it would bear none under any scheme of its firm. */
export function wasTaxed({ supplyType, supplierGstType, lines }: BilledDocument): boolean | null {
  if (lines.some(({ cgst, sgst, igst, cess }) => !sum([cgst, sgst, igst, cess]).isZero())) return true;
  const free = supplyType.endsWith('_lut') || supplierGstType === 'composition';
  return !free && lines.some(isRated) ? false : null;
}

/**
 * The scheme that a stored document stays under, given its firm's of today. A firm that changes its scheme must not find its
 * earlier bills taxed anew because somebody has put a note on them.
 */
export function registrationAsBilled(
  today: GstRegistration,
  { docType, sellerGstin, taxed }: { docType: string; sellerGstin: string; taxed: boolean | null },
): GstRegistration {
  if (taxed === null) return today;
  if (supplierIssued(docType)) {
    if (!taxed) return 'composition';
    // An unregistered firm charges no tax, but it pays what its suppliers charge.
    return today === 'unregistered' ? today : 'regular';
  }
  if (taxed) return 'regular';
  // Whoever bills under the composition scheme has a GSTIN to print.
  return sellerGstin ? 'composition' : 'unregistered';
}
