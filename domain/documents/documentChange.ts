import { Decimal, sum, zero } from '../money/decimal';
import { larger } from '../money/larger';
import { chequesKept, type MoneyAt } from '../payments/chequesKept';
import { type AgreedGoods, keepsWhatCameBack, strangeSerials } from './agreedGoods';
import { Conversion, type ConversionState } from './conversion';
import { DocTypeSets } from './docTypeSets';
import { type GoodsLine, goodsLeft } from './goodsLeft';
import { sameChargeName } from './sameChargeName';

/** A document, as far as the rules of its changes look at it. */
export interface DocumentFacts {
  readonly docType: string;
  readonly firmId: string;
  /** Null for a passer-by. */
  readonly partyId: string | null;
  /** The bill that a return names. */
  readonly refInvoiceId: string | null;
  readonly money: MoneyAt;
  /** Of its money, what the orders that it was made from had received. */
  readonly advanceMinor: bigint;
  /** Off the whole document, and the percent that it was typed as; empty where rupees were. */
  readonly discount: Decimal;
  readonly discountPct: string;
  /** Used on it, in hundredths. */
  readonly pointsC: bigint;
  /** What it comes to before it is rounded off. */
  readonly sumMinor: bigint;
  readonly goods: readonly AgreedGoods[];
  readonly charges: readonly Charge[];
}

/** Beside the goods, such as freight. */
interface Charge {
  readonly name: string;
  /** Without its tax. */
  readonly amount: Decimal;
  /** Which it bears, as a text. */
  readonly taxes: string;
}

/** What other records hold of a document. */
export interface DocumentTies {
  /** The party and firm of each payment and bill that settles it. */
  readonly settledBy: readonly Pick<DocumentFacts, 'partyId' | 'firmId'>[];
  /** It was made from other documents. */
  readonly converted: boolean;
  /** The bank has taken a cheque that paid the advance of one of those. */
  readonly advanceBanked: boolean;
  /** How far it was itself billed, and whether a bill that stands has used its advance. */
  readonly billed: ConversionState;
  readonly advanceBilled: boolean;
  /** The money rows whose cheques the bank has taken. */
  readonly closedCheques: readonly string[];
  /** What came back of it. */
  readonly returns: readonly DocumentFacts[];
  /** Of a return: the bill that it names, with all else that came back of that. */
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

/** By how much more came back than was billed, in money. Each tax and each line may round to another paisa on a part. */
function moneyExcess(bill: DocumentFacts, returns: readonly DocumentFacts[]): bigint {
  const documents = [bill, ...returns];
  const slackMinor = 3 * documents.length + goodsOf(documents).length;
  const excess = returns.reduce((all, { sumMinor }) => all + sumMinor, 0n) - bill.sumMinor - BigInt(slackMinor);
  return larger(excess, 0n);
}

/** In a price with tax, a charge may come to another paisa. */
const CHARGE_ROUNDED_MOST = 0.01;

const isNamedAlike = (one: Charge, other: Charge) => sameChargeName(one.name, other.name);
const isTaxedAlike = (one: Charge, other: Charge) => isNamedAlike(one, other) && one.taxes === other.taxes;

/** By how much more of its charges came back than it has. */
function chargesExcess(
  { charges: billed }: DocumentFacts,
  returns: readonly DocumentFacts[],
  isSame: (one: Charge, other: Charge) => boolean,
): Decimal {
  const back = returns.flatMap(({ charges }) => charges);
  const amountOf = (charge: Charge, charges: readonly Charge[]) =>
    sum(charges.flatMap((other) => (isSame(charge, other) ? other.amount : [])));
  const each = back.filter((charge, at) => back.findIndex((other) => isSame(charge, other)) === at);
  return sum(each.map((charge) => Decimal.max(amountOf(charge, back).minus(amountOf(charge, billed)), zero)));
}

/** What a bill may come to once goods of it came back. What was wrong before may stay, as long as it grows no worse. */
function ofReturnedBill(before: DocumentFacts, after: DocumentFacts, returns: readonly DocumentFacts[]) {
  if (returns.length === 0) return null;
  const back = goodsOf(returns);
  if (goodsLeft(after.goods, back).excess.gt(goodsLeft(before.goods, back).excess)) return 'billed_below_returned';
  const isSamePercent = before.discountPct !== '' && after.discountPct === before.discountPct;
  const stays =
    (isSamePercent || after.discount.eq(before.discount)) &&
    after.pointsC === before.pointsC &&
    [isNamedAlike, isTaxedAlike].every((isSame) =>
      chargesExcess(after, returns, isSame)
        .minus(chargesExcess(before, returns, isSame))
        .lte(CHARGE_ROUNDED_MOST),
    ) &&
    keepsWhatCameBack(before.goods, after.goods, back) &&
    strangeSerials(after.goods, back) <= strangeSerials(before.goods, back);
  if (!stays) return 'returned_terms';
  return moneyExcess(after, returns) > moneyExcess(before, returns) ? 'billed_below_returned' : null;
}

/** A bill comes back only once: its goods, its serial numbers and its money. */
function ofReturn(
  before: DocumentFacts | null,
  after: DocumentFacts,
  { bill, others }: NonNullable<DocumentTies['returned']>,
) {
  const [was, is] = [before ? [...others, before] : others, [...others, after]];
  const excess = (returns: readonly DocumentFacts[]) => goodsLeft(bill.goods, goodsOf(returns)).excess;
  const strange = (returns: readonly DocumentFacts[]) => strangeSerials(bill.goods, goodsOf(returns));
  if (excess(is).gt(excess(was))) return 'return_above_billed';
  if (strange(is) > strange(was)) return 'return_other_serial';
  return moneyExcess(bill, is) > moneyExcess(bill, was) ? 'return_above_bill_total' : null;
}

// The save that changes a bill's party or firm may also link bills of the new party or firm. Only other links forbid the change.
function ofParty({ refInvoiceId }: DocumentFacts, partyId: string | null, ties: DocumentTies): ChangeRefusal | null {
  const { settledBy, converted, returns } = ties;
  if (settledBy.some((settling) => settling.partyId !== partyId)) return 'party_locked_by_links';
  if (converted) return 'source_other_party';
  if (refInvoiceId) return 'ref_invoice_other_party';
  return returns.length > 0 ? 'returned_other_party' : null;
}

function ofFirm({ refInvoiceId }: DocumentFacts, firmId: string, ties: DocumentTies): ChangeRefusal | null {
  const { settledBy, converted, returns } = ties;
  const isTied = refInvoiceId !== null || converted || returns.length > 0;
  return isTied || settledBy.some((settling) => settling.firmId !== firmId) ? 'firm_linked' : null;
}

/** Ended after goods came back, a bill would give them back once more, and their money. */
function ofEnd(before: DocumentFacts, ties: DocumentTies): ChangeRefusal | null {
  if (ties.returns.length > 0) return 'bill_returned';
  if (ties.advanceBilled) return 'order_advance_billed';
  return ties.advanceBanked || !chequesKept(ties.closedCheques, before.money, null) ? 'cheque_closed' : null;
}

/**
 * Why a document may not become what it is to be, or null. It is asked before something is offered, within the transaction that
 * writes it, and for each upload: what one of the three let pass would stand in the books of all. `before` is null for a new
 * document, `after` for one that is cancelled or deleted. `ties` are those that stand afterwards.
 */
export function changeRefusal(
  before: DocumentFacts | null,
  after: DocumentFacts | null,
  ties: DocumentTies,
): ChangeRefusal | null {
  if (before && !after) return ofEnd(before, ties);
  if (!after) return null;
  if (before) {
    if (after.docType !== before.docType) return 'doc_type_change';
    const lock = Conversion.lock(ties.billed);
    if (lock) return lock;
    if (after.partyId !== before.partyId) {
      const refusal = ofParty(before, after.partyId, ties);
      if (refusal) return refusal;
    }
    if (after.firmId !== before.firmId) {
      const refusal = ofFirm(before, after.firmId, ties);
      if (refusal) return refusal;
    }
    if (after.advanceMinor !== before.advanceMinor) return 'advance_mismatch';
    if (!chequesKept(ties.closedCheques, before.money, after.money)) return 'cheque_closed';
  }
  const ofBill = before && DocTypeSets.payable.has(after.docType) ? ofReturnedBill(before, after, ties.returns) : null;
  return ofBill ?? (ties.returned && ofReturn(before, after, ties.returned));
}
