import { Buyer, type BuyerSnapshot } from '@/domain/gst/buyer';
import { parseRoundOffMode } from '@/domain/money/roundOff';
import { type KeptPoints, type LoyaltyRules, noPointsKept } from '@/domain/parties/loyalty';
import type { RoundingRule } from '../../documents/agreedTerms';
import { mapInvoice } from '../../documents/invoice';
import { schemeAsBilled } from '../../documents/schemeAsBilled';
import type { DbTransaction, Row } from '../../store/database';
import { minor, text } from '../../store/rowReaders';
import type { Seller } from '../context';
import { type Settings, settingBool, settingString } from '../settings';
import type { DocumentInput } from './documentInput';
import { loyaltyRules } from './loyalty';

/**
 * What a document is worked out under. Whoever changes a stored one, or returns it, finds it as it was agreed: today's
 * masters and settings decide only what is new.
 */
export interface Terms {
  readonly seller: Seller;
  /** Null for that of today. */
  readonly supplierGstType: string | null;
  /** Whom the document was made out to. */
  readonly buyer: BuyerSnapshot | null;
  /** The points that were used on it. */
  readonly points: KeptPoints;
  /** By which more points are used; null while the company gives none. */
  readonly loyalty: LoyaltyRules | null;
  readonly rounding: RoundingRule;
  /** Whether totals are rounded where nobody says. */
  readonly rounds: boolean;
}

export const termsOfToday = (seller: Seller, settings: Settings): Terms => ({
  seller,
  supplierGstType: null,
  buyer: null,
  points: noPointsKept,
  loyalty: loyaltyRules(settings),
  rounding: {
    mode: parseRoundOffMode(settingString(settings, 'sale.round_off_mode')),
    to: settingString(settings, 'sale.round_off_to') || '1',
  },
  rounds: settingBool(settings, 'sale.round_off', true),
});

/** Another party brings its own GST type and its own points. */
export async function termsAsBilled(
  tx: DbTransaction,
  today: Terms,
  stored: Row,
  { partyId }: Pick<DocumentInput, 'partyId'>,
): Promise<Terms> {
  const document = mapInvoice(stored);
  const registration = await schemeAsBilled(tx, document, today.seller.registration);
  const terms = {
    ...today,
    // As it is written on the document: a firm may have moved since.
    seller: { stateCode: document.sellerStateCode, gstin: document.sellerGstin, registration },
    rounding: document.agreed?.rounding ?? today.rounding,
  };
  if ((partyId || null) !== (document.partyId || null)) return terms;
  return {
    ...terms,
    supplierGstType: document.supplierGstType || null,
    buyer: { gstin: document.buyerGstin, gstType: document.buyerGstType },
    points: { pointsC: document.loyaltyPointsC, valueMinor: document.loyaltyValueMinor },
  };
}

/** A return gives back the points that are left of its bill, the last one at whatever is left of their worth. */
export async function termsOfReturn(
  tx: DbTransaction,
  today: Terms,
  bill: Row,
  input: Pick<DocumentInput, 'partyId'>,
): Promise<Terms> {
  const terms = await termsAsBilled(tx, today, bill, input);
  const back = await tx.get(
    `SELECT COALESCE(SUM(loyalty_points_c), 0) AS points_c, COALESCE(SUM(loyalty_value_minor), 0) AS value_minor
     FROM invoices WHERE ref_invoice_id = ? AND status = 'finalized' AND deleted_at IS NULL`,
    [text(bill, 'id')],
  );
  const pointsC = terms.points.pointsC - minor(back, 'points_c');
  const valueMinor = terms.points.valueMinor - minor(back, 'value_minor');
  const points = pointsC > 0n ? { pointsC, valueMinor: valueMinor > 0n ? valueMinor : 0n } : noPointsKept;
  // A GSTIN that was mistyped is right on the return. One of another state would turn its taxes into others.
  const { stateCode, gstin } = today.seller.stateCode === terms.seller.stateCode ? today.seller : terms.seller;
  return { ...terms, points, seller: { ...terms.seller, stateCode, gstin } };
}

/** Read anew, so that a forgotten or mistyped GSTIN can be mended; a party that has none any more takes none off a bill. */
export function buyerOn(
  docType: string,
  party: { readonly gstin: string; readonly gstType: string } | null,
  { buyer: billed }: Terms,
): BuyerSnapshot {
  const today = Buyer.snapshot(docType, party);
  return today.gstin === '' && billed?.gstin ? billed : today;
}
