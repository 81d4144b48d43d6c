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
 * What a document is worked out under. Whoever changes a stored one, or returns it, finds it as it was agreed: today's
 * masters and settings decide only what is new.
 */
export interface Terms {
  readonly seller: Seller;
  /** Null for that of today. */
  readonly supplierGstType: string | null;
  /** Whom the document was made out to. */
  readonly buyer: BuyerSnapshot | null;
  /** Where its party was, if the document is still supplied to the same place; null where nobody noted it. */
  readonly partyState?: string | null;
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

export const buyerOf = ({ buyerGstin, buyerGstType }: Invoice): BuyerSnapshot => ({
  gstin: buyerGstin,
  gstType: buyerGstType,
});

/** Another party brings its own GST type and its own points. */
export async function termsAsBilled(
  tx: DbTransaction,
  today: Terms,
  document: Invoice,
  { partyId, placeOfSupply }: Pick<DocumentInput, 'partyId' | 'placeOfSupply'>,
): Promise<Terms> {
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
    buyer: buyerOf(document),
    ...(placeOfSupply === document.placeOfSupply && { partyState: document.agreed?.partyState ?? null }),
    points: { pointsC: document.loyaltyPointsC, valueMinor: document.loyaltyValueMinor },
  };
}

/** A return gives back the points that are left of its bill, the last one at whatever is left of their worth. */
export async function termsOfReturn(
  tx: DbTransaction,
  today: Terms,
  { bill, points }: BillLeft,
  input: Pick<DocumentInput, 'partyId' | 'placeOfSupply'>,
): Promise<Terms> {
  const terms = await termsAsBilled(tx, today, bill, input);
  // A GSTIN that was mistyped is right on the return. One of another state would turn its taxes into others, and none would leave
  // them without the number under which they are filed.
  const { seller } = today;
  const gstin = (seller.stateCode === terms.seller.stateCode && seller.gstin) || terms.seller.gstin;
  return { ...terms, points: terms.buyer ? points : noPointsKept, seller: { ...terms.seller, gstin } };
}

/**
 * Read anew, so that a forgotten or mistyped GSTIN can be mended; a party that has none any more takes none off a bill. A return is
 * filed beside its bill, also when the buyer has registered since.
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
