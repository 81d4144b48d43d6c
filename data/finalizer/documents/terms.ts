import { Buyer, type BuyerSnapshot } from '@/domain/gst/buyer';
import { parseRoundOffMode } from '@/domain/money/roundOff';
import { type KeptPoints, type LoyaltyRules, noPointsKept } from '@/domain/parties/loyalty';
import type { RoundingRule } from '../../documents/agreedTerms';
import type { BillLeft } from '../../documents/billLeft';
import type { Invoice } from '../../documents/invoice';
import { schemeAsBilled } from '../../documents/schemeAsBilled';
import type { DbTransaction } from '../../store/database';
import type { Seller } from '../context';
import { type Settings, settingBool, settingString } from '../settings';
import type { DocumentInput } from './documentInput';
import { loyaltyRules } from './loyalty';

/**
 * The GST data, loyalty rules and rounding rules that a document is computed with. For an amendment or a return,
 * `termsAsBilled` takes some of them from the original document.
 */
export interface Terms {
  readonly seller: Seller;
  /** Null means the party's current GST type. */
  readonly supplierGstType: string | null;
  /**
   * The buyer's GST data as stored with the document or, for a return, with its bill. Null for any other new document,
   * and after a change of party.
   */
  readonly buyer: BuyerSnapshot | null;
  /**
   * Code of the state that the party was in when the place of supply was set, as stored with the document or, for a new
   * return, with its bill. Null if unknown, e.g. on documents from older versions of the app. Absent if the party or
   * the place of supply is new: the party's current state is then stored.
   */
  readonly partyState?: string | null;
  /**
   * For a return: the loyalty points of its bill that can still be given back. For any other document: the points that
   * its party has already used on it.
   */
  readonly points: KeptPoints;
  /** Rules for points that are redeemed in addition to `points`. Null while the loyalty programme is switched off. */
  readonly loyalty: LoyaltyRules | null;
  readonly rounding: RoundingRule;
  /** Whether totals are rounded when the input does not say. */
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

export const buyerOf = ({ buyerGstin, buyerGstType }: Invoice): BuyerSnapshot => ({
  gstin: buyerGstin,
  gstType: buyerGstType,
});

/**
 * Returns the terms for an amendment or a return of a stored document. The GST data and the rounding rule come from the
 * stored document, if it has them. The loyalty rules are today's. If the party is changed, the new party's GST type
 * applies, and the points that the former party used do not count.
 */
export async function termsAsBilled(
  tx: DbTransaction,
  today: Terms,
  document: Invoice,
  { partyId, placeOfSupply, placeConfirmed }: Pick<DocumentInput, 'partyId' | 'placeOfSupply' | 'placeConfirmed'>,
): Promise<Terms> {
  const registration = await schemeAsBilled(tx, document, today.seller.registration);
  const terms = {
    ...today,
    // As written on the document: the firm may have moved to another state since.
    seller: { stateCode: document.sellerStateCode, gstin: document.sellerGstin, registration },
    rounding: document.agreed?.rounding ?? today.rounding,
  };
  if ((partyId || null) !== (document.partyId || null)) return terms;
  return {
    ...terms,
    supplierGstType: document.supplierGstType || null,
    buyer: buyerOf(document),
    ...(placeOfSupply === document.placeOfSupply &&
      !placeConfirmed && { partyState: document.agreed?.partyState ?? null }),
    points: { pointsC: document.loyaltyPointsC, valueMinor: document.loyaltyValueMinor },
  };
}

/**
 * Returns the terms of a new return: those of its bill, with the loyalty points that no other return has given back
 * yet.
 */
export async function termsOfReturn(
  tx: DbTransaction,
  today: Terms,
  { bill, points }: BillLeft,
  input: Pick<DocumentInput, 'partyId' | 'placeOfSupply'>,
): Promise<Terms> {
  const terms = await termsAsBilled(tx, today, bill, input);
  // Uses the firm's current GSTIN, since the one on the bill may be mistyped. But if the firm has moved to another
  // state, the bill's GSTIN is used: the new one would not fit the bill's taxes.
  const { seller } = today;
  const gstin = (seller.stateCode === terms.seller.stateCode && seller.gstin) || terms.seller.gstin;
  return { ...terms, points: terms.buyer ? points : noPointsKept, seller: { ...terms.seller, gstin } };
}

/**
 * Returns the buyer's GST data for a document. Even an amended bill gets the party's current data, so that a mistyped
 * GSTIN can be corrected.
 */
export function buyerOn(
  { docType, refInvoiceId }: Pick<DocumentInput, 'docType' | 'refInvoiceId'>,
  party: { readonly gstin: string; readonly gstType: string } | null,
  { buyer: billed }: Terms,
): BuyerSnapshot {
  // A return has the same GST data as its bill, so that GSTR-1 lists both under the same GSTIN.
  if (refInvoiceId && billed?.gstType) return billed;
  const today = Buyer.snapshot(docType, party);
  // If the party no longer has a GSTIN, the document keeps its former one.
  return today.gstin === '' && billed?.gstin ? billed : today;
}
