import { Buyer, type BuyerSnapshot } from '@/domain/gst/buyer';
import { type KeptPoints, noPointsKept } from '@/domain/parties/loyalty';
import type { DbTransaction, Row } from '../../store/database';
import { minor, text } from '../../store/rowReaders';
import type { Seller } from '../context';
import type { DocumentInput } from './documentInput';
import { sellerAsBilled } from './sellerAsBilled';

/**
 * What a document was agreed under. Whoever changes a stored one, or returns it, finds it as it was: today's masters and
 * settings decide only what is new.
 */
export interface BilledTerms {
  readonly seller: Seller;
  /** Null for that of today. */
  readonly supplierGstType: string | null;
  /** Whom the document was made out to. */
  readonly buyer: BuyerSnapshot | null;
  /** The points that were used on it. */
  readonly points: KeptPoints;
}

export const termsOfToday = (seller: Seller): BilledTerms => ({
  seller,
  supplierGstType: null,
  buyer: null,
  points: noPointsKept,
});

/** Another party brings its own GST type and its own points. */
export async function termsAsBilled(
  tx: DbTransaction,
  seller: Seller,
  stored: Row,
  { partyId }: Pick<DocumentInput, 'partyId'>,
): Promise<BilledTerms> {
  const asBilled = await sellerAsBilled(tx, seller, stored);
  if ((partyId ?? '') !== text(stored, 'party_id')) return termsOfToday(asBilled);
  return {
    seller: asBilled,
    supplierGstType: text(stored, 'supplier_gst_type') || null,
    buyer: { gstin: text(stored, 'buyer_gstin'), gstType: text(stored, 'buyer_gst_type') },
    points: { pointsC: minor(stored, 'loyalty_points_c'), valueMinor: minor(stored, 'loyalty_value_minor') },
  };
}

/** A return gives back the points that are left of its bill, the last one at whatever is left of their worth. */
export async function termsOfReturn(
  tx: DbTransaction,
  seller: Seller,
  bill: Row,
  input: Pick<DocumentInput, 'partyId'>,
): Promise<BilledTerms> {
  const terms = await termsAsBilled(tx, seller, bill, input);
  const back = await tx.get(
    `SELECT COALESCE(SUM(loyalty_points_c), 0) AS points_c, COALESCE(SUM(loyalty_value_minor), 0) AS value_minor
     FROM invoices WHERE ref_invoice_id = ? AND status = 'finalized' AND deleted_at IS NULL`,
    [text(bill, 'id')],
  );
  const pointsC = terms.points.pointsC - minor(back, 'points_c');
  const valueMinor = terms.points.valueMinor - minor(back, 'value_minor');
  const points = pointsC > 0n ? { pointsC, valueMinor: valueMinor > 0n ? valueMinor : 0n } : noPointsKept;
  return { ...terms, points };
}

/** Read anew, so that a forgotten or mistyped GSTIN can be mended; a party that has none any more takes none off a bill. */
export function buyerOn(
  docType: string,
  party: { readonly gstin: string; readonly gstType: string } | null,
  { buyer: billed }: BilledTerms,
): BuyerSnapshot {
  const today = Buyer.snapshot(docType, party);
  return today.gstin === '' && billed?.gstin ? billed : today;
}
