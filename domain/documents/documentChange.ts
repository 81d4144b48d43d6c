import { Decimal, sum, zero } from '../money/decimal';
import { larger } from '../money/larger';
import { chequesKept, type MoneyAt } from '../payments/chequesKept';
import { type AgreedGoods, keepsReturnedGoods, unknownSerials } from './agreedGoods';
import { Conversion, type ConversionState } from './conversion';
import { DocTypeSets } from './docTypeSets';
import { type GoodsLine, goodsLeft } from './goodsLeft';
import { sameChargeName } from './sameChargeName';

/** The values of a document that the rules for its changes need. */
export interface DocumentFacts {
  readonly docType: string;
  readonly firmId: string;
  /** Null for a document without a party, e.g. a cash sale or an expense. */
  readonly partyId: string | null;
  /** Id of the bill that a return refers to. */
  readonly refInvoiceId: string | null;
  readonly money: MoneyAt;
  /** The part of the money that comes from advances on orders, if the document was made from orders. */
  readonly advanceMinor: bigint;
  /** Discount on the whole document, as an amount. */
  readonly discount: Decimal;
  /** The percentage that the user typed. Empty if there is none, e.g. because the discount was typed in rupees. */
  readonly discountPct: string;
  /** Loyalty points on the document, in hundredths. */
  readonly pointsC: bigint;
  /** Total before it is rounded off. */
  readonly sumMinor: bigint;
  readonly goods: readonly AgreedGoods[];
  readonly charges: readonly Charge[];
}

/** A charge besides the goods, such as freight. */
interface Charge {
  readonly name: string;
  /** Amount without tax. */
  readonly amount: Decimal;
  /** Describes the charge's taxes as text, so that two charges can be compared. */
  readonly taxes: string;
}

/**
 * Links between a document and other records, which limit its changes. For a changed document, these are the links
 * after the change.
 */
export interface DocumentTies {
  /** Party and firm of each payment and bill that settles the document. */
  readonly settledBy: readonly Pick<DocumentFacts, 'partyId' | 'firmId'>[];
  /** Whether the document was made from others, e.g. from an order. */
  readonly converted: boolean;
  /**
   * Whether the document was made from an order, and a cheque for that order's advance was already deposited or
   * withdrawn.
   */
  readonly advanceBanked: boolean;
  /** How far the document was billed. */
  readonly billed: ConversionState;
  /**
   * Whether a bill made from the document prevents its cancellation, e.g. because the bill uses the document's advance.
   */
  readonly advanceBilled: boolean;
  /** Ids of the money rows whose cheques were already deposited or withdrawn. */
  readonly closedCheques: readonly string[];
  readonly returns: readonly DocumentFacts[];
  /** Only for a return: the bill that it refers to, and the bill's other returns. */
  readonly returned: { readonly bill: DocumentFacts; readonly others: readonly DocumentFacts[] } | null;
}

export const noTies: DocumentTies = {
  settledBy: [],
  converted: false,
  advanceBanked: false,
  billed: 'open',
  advanceBilled: false,
  closedCheques: [],
  returns: [],
  returned: null,
};

export type ChangeRefusal =
  | 'doc_type_change'
  | 'doc_converted'
  | 'order_partial_locked'
  | 'order_advance_billed'
  | 'advance_mismatch'
  | 'cheque_closed'
  | 'party_locked_by_links'
  | 'source_other_party'
  | 'ref_invoice_other_party'
  | 'returned_other_party'
  | 'firm_linked'
  | 'bill_returned'
  | 'billed_below_returned'
  | 'returned_terms'
  | 'return_above_billed'
  | 'return_other_serial'
  | 'return_above_bill_total';

const goodsOf = (documents: readonly DocumentFacts[]): GoodsLine[] => documents.flatMap(({ goods }) => goods);

/**
 * By how much the returns exceed the bill in money. Small differences are ignored, since each tax and each line of a
 * partial return can be rounded by a paisa.
 */
function moneyExcess(bill: DocumentFacts, returns: readonly DocumentFacts[]): bigint {
  const documents = [bill, ...returns];
  const toleranceMinor = 3 * documents.length + goodsOf(documents).length;
  const excess = returns.reduce((all, { sumMinor }) => all + sumMinor, 0n) - bill.sumMinor - BigInt(toleranceMinor);
  return larger(excess, 0n);
}

/** An increase of `chargesExcess` up to this amount, in rupees, is ignored as a rounding difference. */
const CHARGE_ROUNDED_MOST = 0.01;

const isNamedAlike = (one: Charge, other: Charge) => sameChargeName(one.name, other.name);
const isTaxedAlike = (one: Charge, other: Charge) => isNamedAlike(one, other) && one.taxes === other.taxes;

/** By how much the returned charges exceed those of the bill. */
function chargesExcess(
  { charges: billed }: DocumentFacts,
  returns: readonly DocumentFacts[],
  isSame: (one: Charge, other: Charge) => boolean,
): Decimal {
  const returnedCharges = returns.flatMap(({ charges }) => charges);
  const amountOf = (charge: Charge, charges: readonly Charge[]) =>
    sum(charges.flatMap((other) => (isSame(charge, other) ? other.amount : [])));
  const distinct = returnedCharges.filter(
    (charge, at) => returnedCharges.findIndex((other) => isSame(charge, other)) === at,
  );
  return sum(
    distinct.map((charge) => Decimal.max(amountOf(charge, returnedCharges).minus(amountOf(charge, billed)), zero)),
  );
}

/**
 * Checks a change of a bill that has returns. The returned goods must stay on the bill with the same terms. If the bill
 * and its returns did not match before, only a greater difference is refused.
 */
function returnedBillRefusal(before: DocumentFacts, after: DocumentFacts, returns: readonly DocumentFacts[]) {
  if (returns.length === 0) return null;
  const returnedGoods = goodsOf(returns);
  if (goodsLeft(after.goods, returnedGoods).excess.gt(goodsLeft(before.goods, returnedGoods).excess))
    return 'billed_below_returned';
  const isSamePercent = before.discountPct !== '' && after.discountPct === before.discountPct;
  const keepsTerms =
    (isSamePercent || after.discount.eq(before.discount)) &&
    after.pointsC === before.pointsC &&
    [isNamedAlike, isTaxedAlike].every((isSame) =>
      chargesExcess(after, returns, isSame)
        .minus(chargesExcess(before, returns, isSame))
        .lte(CHARGE_ROUNDED_MOST),
    ) &&
    keepsReturnedGoods(before.goods, after.goods, returnedGoods) &&
    unknownSerials(after.goods, returnedGoods) <= unknownSerials(before.goods, returnedGoods);
  if (!keepsTerms) return 'returned_terms';
  return moneyExcess(after, returns) > moneyExcess(before, returns) ? 'billed_below_returned' : null;
}

/** Checks a return: goods, serial numbers and money of a bill can only be returned once. */
function returnRefusal(
  before: DocumentFacts | null,
  after: DocumentFacts,
  { bill, others }: NonNullable<DocumentTies['returned']>,
) {
  const [returnsBefore, returnsAfter] = [before ? [...others, before] : others, [...others, after]];
  const excessOf = (returns: readonly DocumentFacts[]) => goodsLeft(bill.goods, goodsOf(returns)).excess;
  const unknownSerialsOf = (returns: readonly DocumentFacts[]) => unknownSerials(bill.goods, goodsOf(returns));
  if (excessOf(returnsAfter).gt(excessOf(returnsBefore))) return 'return_above_billed';
  if (unknownSerialsOf(returnsAfter) > unknownSerialsOf(returnsBefore)) return 'return_other_serial';
  return moneyExcess(bill, returnsAfter) > moneyExcess(bill, returnsBefore) ? 'return_above_bill_total' : null;
}

/** Returns why a document cannot be moved to the party `partyId`, or null if it can. */
function partyRefusal(
  { refInvoiceId }: DocumentFacts,
  partyId: string | null,
  ties: DocumentTies,
): ChangeRefusal | null {
  const { settledBy, converted, returns } = ties;
  if (settledBy.some((settling) => settling.partyId !== partyId)) return 'party_locked_by_links';
  if (converted) return 'source_other_party';
  if (refInvoiceId) return 'ref_invoice_other_party';
  return returns.length > 0 ? 'returned_other_party' : null;
}

function firmRefusal({ refInvoiceId }: DocumentFacts, firmId: string, ties: DocumentTies): ChangeRefusal | null {
  const { settledBy, converted, returns } = ties;
  const isTied = refInvoiceId !== null || converted || returns.length > 0;
  return isTied || settledBy.some((settling) => settling.firmId !== firmId) ? 'firm_linked' : null;
}

/**
 * Checks whether a document can be cancelled or deleted. A bill with returns cannot: its goods and its money would be
 * returned a second time.
 */
function endRefusal(before: DocumentFacts, ties: DocumentTies): ChangeRefusal | null {
  if (ties.returns.length > 0) return 'bill_returned';
  if (ties.advanceBilled) return 'order_advance_billed';
  return ties.advanceBanked || !chequesKept(ties.closedCheques, before.money, null) ? 'cheque_closed' : null;
}

/**
 * Returns the reason why a document cannot be changed, or null if it can. `before` is null for a new document, and
 * `after` for a cancelled or deleted document.
 * The app and the service must both use this rule: otherwise the service could refuse a change that a device has saved.
 */
export function changeRefusal(
  before: DocumentFacts | null,
  after: DocumentFacts | null,
  ties: DocumentTies,
): ChangeRefusal | null {
  if (before && !after) return endRefusal(before, ties);
  if (!after) return null;
  if (before) {
    if (after.docType !== before.docType) return 'doc_type_change';
    const lock = Conversion.lock(ties.billed);
    if (lock) return lock;
    if (after.partyId !== before.partyId) {
      const refusal = partyRefusal(before, after.partyId, ties);
      if (refusal) return refusal;
    }
    if (after.firmId !== before.firmId) {
      const refusal = firmRefusal(before, after.firmId, ties);
      if (refusal) return refusal;
    }
    if (after.advanceMinor !== before.advanceMinor) return 'advance_mismatch';
    if (!chequesKept(ties.closedCheques, before.money, after.money)) return 'cheque_closed';
  }
  const billRefusal =
    before && DocTypeSets.payable.has(after.docType) ? returnedBillRefusal(before, after, ties.returns) : null;
  return billRefusal ?? (ties.returned && returnRefusal(before, after, ties.returned));
}
