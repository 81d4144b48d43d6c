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

/**
 * Whether GST was charged on a stored document. Returns null if the document does not tell, because it would have no
 * GST in any case, e.g. an export without payment of tax.
 */
export function wasTaxed({ supplyType, supplierGstType, lines }: BilledDocument): boolean | null {
  if (lines.some(({ cgst, sgst, igst, cess }) => !sum([cgst, sgst, igst, cess]).isZero())) return true;
  const free = supplyType.endsWith('_lut') || supplierGstType === 'composition';
  return !free && lines.some(isRated) ? false : null;
}

/**
 * Returns the GST registration under which a stored document was made, or today's if the document does not tell. If
 * today's were always used, editing only the note of an old bill could change its taxes.
 */
export function registrationAsBilled(
  today: GstRegistration,
  { docType, sellerGstin, taxed }: { docType: string; sellerGstin: string; taxed: boolean | null },
): GstRegistration {
  if (taxed === null) return today;
  if (supplierIssued(docType)) {
    if (!taxed) return 'composition';
    // Tax on a purchase does not mean that the firm is registered: an unregistered firm also pays tax to its suppliers.
    return today === 'unregistered' ? today : 'regular';
  }
  if (taxed) return 'regular';
  // A firm under the composition scheme has a GSTIN, which is stored with its bills. An unregistered firm has none.
  return sellerGstin ? 'composition' : 'unregistered';
}
