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
 * The GST data, loyalty rules and rounding rules that a document is computed with. An amendment uses the terms that the
 * document was made under, and a return those of its bill. Today's master data and settings apply to what is new, e.g.
 * a new party, or points that are redeemed in addition.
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
   * The party's state code that is stored with the document or, for a new return, with its bill. Null if an older
   * version of the app did not store it. Absent means the state that the party has now, e.g. after a change of party or
   * place of supply.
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
 * The terms that a stored document was made under. If the party is changed, the new party's GST type applies, and the
 * points that the former party used do not count.
 */
export async function termsAsBilled(
  tx: DbTransaction,
  today: Terms,
  document: Invoice,
  { partyId, placeOfSupply }: Pick<DocumentInput, 'partyId' | 'placeOfSupply'>,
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
    ...(placeOfSupply === document.placeOfSupply && { partyState: document.agreed?.partyState ?? null }),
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
  // A return has the firm's current GSTIN, in case the bill's GSTIN was mistyped. It keeps the bill's GSTIN if the firm
  // no longer has one, or has moved to another state: the return is taxed in the bill's state, and a GSTIN belongs to
  // one state.
  const { seller } = today;
  const gstin = (seller.stateCode === terms.seller.stateCode && seller.gstin) || terms.seller.gstin;
  return { ...terms, points: terms.buyer ? points : noPointsKept, seller: { ...terms.seller, gstin } };
}

/**
 * Returns the buyer's GST data for a document. They are read from the party on each save, so that a mistyped GSTIN can
 * be corrected. If the party no longer has a GSTIN, the document keeps its former one. A return has the GST data of its
 * bill, since both are filed together.
 */
export function buyerOn(
  { docType, refInvoiceId }: Pick<DocumentInput, 'docType' | 'refInvoiceId'>,
  party: { readonly gstin: string; readonly gstType: string } | null,
  { buyer: billed }: Terms,
): BuyerSnapshot {
  if (refInvoiceId && billed?.gstType) return billed;
  const today = Buyer.snapshot(docType, party);
  return today.gstin === '' && billed?.gstin ? billed : today;
}
