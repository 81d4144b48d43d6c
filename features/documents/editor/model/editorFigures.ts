import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { larger } from '@/domain/money/larger';
import { paiseToRupees, rupeesToPaise } from '@/domain/money/paise';
import { smaller } from '@/domain/money/smaller';
import { type KeptPoints, Loyalty, type LoyaltyRules, noPointsKept } from '@/domain/parties/loyalty';
import { serialCount } from '@/domain/stock/serialCapacity';
import { toPaise } from '../../../shared/values/paiseText';
import { conversionReduced } from '../loading/editorFromSources';
import { stockGodownOf } from '../loading/stockPlace';
import { takenFrom } from '../loading/storedDocument';
import { isAboveBillTotal, linesAboveBilled, linesBeyondTheirPrice, linesNotBilled } from '../returns/leftOfBill';
import { linesBelowReturned } from '../returns/returnedGoods';
import { loyaltyPointsOf, paidOnBill, takesPoints, withoutUnusedMoney } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { lineNumbers, withQuickLine } from '../state/lineNumbers';
import { linesBeyondStock } from '../totals/billedStock';
import type { EditorTotals } from '../totals/computeTotals';
import { typedRoundOff } from '../totals/computeTotals';
import { linesWithSpareDecimals } from '../totals/qtyDecimals';
import { type EditorCheck, editorCheckOf, validateEditor } from '../totals/validateEditor';
import type { EditorSession, EditorSurroundings } from './editorSession';
import type { EditorSetup } from './useEditorSetup';

type Rules = Pick<EditorSetup, 'settings' | 'loyaltyRules'>;

export const loyaltyApplies = (state: EditorState, { settings }: Rules): boolean =>
  settings.loyaltyOn && takesPoints(state) && state.partyId !== null;

/**
 * Lowers the set-off of a return to `roomMinor`: if only three pieces of ten are returned, it can settle no more than
 * their price.
 */
function withLinksUpTo(state: EditorState, roomMinor: bigint): EditorState {
  const [link] = state.billLinks;
  if (!link || BigInt(link.amountMinor) <= roomMinor) return state;
  return { ...state, billLinks: roomMinor > 0n ? [{ ...link, amountMinor: String(roomMinor) }] : [] };
}

/** Lowers the set-offs of a bill against returns by `excessMinor` in all. */
function withReturnsFreed(state: EditorState, returnIds: ReadonlySet<string>, excessMinor: bigint): EditorState {
  let remaining = excessMinor;
  if (remaining <= 0n) return state;
  const billLinks = state.billLinks.flatMap((link) => {
    const amountMinor = BigInt(link.amountMinor);
    const freed = returnIds.has(link.invoiceId) ? smaller(remaining, amountMinor) : 0n;
    remaining -= freed;
    return freed < amountMinor ? [{ ...link, amountMinor: String(amountMinor - freed) }] : [];
  });
  return { ...state, billLinks };
}

export const linkedOn = (links: readonly { readonly amountMinor: string | bigint }[]): bigint =>
  links.reduce((all, { amountMinor }) => all + BigInt(amountMinor), 0n);

/**
 * Returns the loyalty points that the stored document used, with their value. On the return of a bill, returns the
 * points of that bill that were not returned yet.
 */
export const keptPointsOf = ({ billedPoints }: EditorState): KeptPoints =>
  billedPoints ? { pointsC: BigInt(billedPoints.used), valueMinor: BigInt(billedPoints.worthMinor) } : noPointsKept;

/** Points that the document earns, or that the customer loses by a return. */
function earnedOn({ billedPoints, docType }: EditorState, rules: LoyaltyRules, payableMinor: bigint): bigint {
  const paidMinor = BigInt(billedPoints?.paidMinor ?? 0);
  if (!billedPoints || (docType === 'sale' && payableMinor !== paidMinor)) {
    return Loyalty.pointsEarned(rules, payableMinor);
  }
  return Loyalty.pointsLostByReturn(BigInt(billedPoints.earned), paidMinor, payableMinor);
}

export type EditorFigures = ReturnType<typeof editorFigures>;

/**
 * Computes what follows from the totals: loyalty points (in hundredths), what settles the document, and what is left to
 * pay.
 */
export function editorFigures(
  session: Pick<EditorSession, 'state' | 'baseline' | 'linksFollow' | 'agreedAdvance' | 'stored'>,
  totals: EditorTotals,
  around: Pick<
    EditorSurroundings,
    'pointsBalance' | 'advanceMinor' | 'paymentLinkedMinor' | 'linkedReturns' | 'returnedGoods'
  > & { readonly setup: Rules },
) {
  const rules = around.setup.loyaltyRules;
  const takesLoyalty = loyaltyApplies(session.state, around.setup);
  const grandTotalMinor = totals.ok ? rupeesToPaise(totals.grandTotal) : 0n;
  const pointsC = takesLoyalty ? loyaltyPointsOf(session.state) : 0n;
  const kept = keptPointsOf(session.state);
  const pointsMinor = Loyalty.worthMinor(rules, pointsC, kept);
  const payableMinor = grandTotalMinor - pointsMinor;
  const typed = withoutUnusedMoney(session.state);
  const onBillMinor = rupeesToPaise(paidOnBill(typed));
  // While its amount is unchanged, a stored return keeps its set-offs as they are stored.
  const billLinks = session.linksFollow && session.stored?.payableMinor === payableMinor ? session.stored.links : null;
  const follows = session.linksFollow && totals.ok;
  const linked = billLinks
    ? { ...typed, billLinks }
    : follows
      ? withLinksUpTo(typed, payableMinor - onBillMinor)
      : typed;
  const { paymentLinkedMinor } = around;
  const isOnCredit = linked.paymentMode === 'credit';
  const settledMinor = isOnCredit ? paymentLinkedMinor + linkedOn(linked.billLinks) : 0n;
  // `excessMinor` is the amount by which payments and set-offs exceed the total. Linked payments and set-offs are
  // lowered by it. Money that the user enters now does not count, since it may be a linked payment that is entered a
  // second time. The form must then show an error, and keep the linked payment.
  const storedOnBillMinor = session.baseline ? rupeesToPaise(paidOnBill(session.baseline)) : 0n;
  const excessMinor =
    isOnCredit && totals.ok ? larger(smaller(onBillMinor, storedOnBillMinor) + settledMinor - payableMinor, 0n) : 0n;
  const unlinkedMinor = smaller(excessMinor, paymentLinkedMinor);
  const freed = withReturnsFreed(linked, around.linkedReturns, excessMinor - unlinkedMinor);
  // The loyalty programme may have been switched off while the form was open. The `Finalizer` would refuse the points.
  const state = freed.loyaltyUse && !takesLoyalty ? { ...freed, loyaltyUse: false } : freed;
  const linkedMinor = isOnCredit ? paymentLinkedMinor - unlinkedMinor + linkedOn(state.billLinks) : 0n;
  const leftMinor = payableMinor - onBillMinor - linkedMinor;
  const { agreedAdvance } = session;
  const agreedMinor = isOnCredit && agreedAdvance?.partyId === state.partyId ? agreedAdvance.maxMinor : 0n;
  const isCovered = leftMinor > 0n && leftMinor <= smaller(agreedMinor, around.advanceMinor);
  const countsPoints = takesLoyalty && totals.ok;
  const mostC =
    state.docType === 'credit_note'
      ? pointsC
      : larger(kept.pointsC, Loyalty.maxRedeemable(rules, grandTotalMinor, around.pointsBalance));
  return {
    /** The form as it is shown and saved: without payments, set-offs and points that are ruled out. */
    state,
    totals,
    takesLoyalty,
    grandTotalMinor,
    pointsC,
    pointsMinor,
    redeemableC: countsPoints ? mostC : 0n,
    earnedC: countsPoints ? earnedOn(state, rules, payableMinor) : 0n,
    /**
     * Whether a return comes to more than its bill has left. A stored return that already did so may stay as it is, or
     * be lowered.
     */
    aboveBillTotal:
      totals.ok &&
      !totals.empty &&
      isAboveBillTotal(state, totals.paiseSum) &&
      (session.stored === null || payableMinor > session.stored.payableMinor),
    payableMinor,
    /** Null while the totals cannot be computed. */
    payable: totals.ok ? paiseToRupees(payableMinor) : null,
    onBillMinor,
    linked: paiseToRupees(linkedMinor),
    /** What is still to be paid. Negative if too much was entered. */
    leftMinor,
    /** The unpaid amount of a new bill, if the save pays all of it from the party's advance. Otherwise 0. */
    fromAdvanceMinor: isCovered ? leftMinor : 0n,
    /** Amount of the payments and set-offs that the save unlinks, because the bill is now paid in full at once. */
    freedMinor: isOnCredit ? 0n : paymentLinkedMinor + linkedOn(session.stored?.links ?? []),
    /**
     * Amount that the save gives back to the party's advance, because payments and returns settle more than the total.
     */
    toAdvanceMinor: settledMinor - linkedMinor,
    /** The most that linked payments may still settle after the save. Null if no linked payment has to be lowered. */
    paidUpToMinor: unlinkedMinor > 0n ? paymentLinkedMinor - unlinkedMinor : null,
    returnedGoods: around.returnedGoods,
    /** The lines that the form was opened with, e.g. those of a stored bill or an order. */
    openedLines: session.baseline?.lines ?? [],
    /**
     * The quantities that the stored document took from the godown whose stock counts for the form. If godowns are
     * switched off, all of them count. Null if there is no stored document, or if it took the goods from another
     * godown.
     */
    taken: takenFrom(stockGodownOf(state, around.setup), session.stored),
  };
}

/**
 * Whether the order's advance should stay as it is, e.g. because the order is in a locked period. The error message
 * then does not tell the user to lower it.
 */
function advanceStaysOnOrder(state: EditorState, lockBefore: string): boolean {
  const [order] = state.conversion?.sources ?? [];
  if (!order) return false;
  if (state.conversion?.chequeHolds || order.docDate < lockBefore) return true;
  return order.docDate.slice(0, 7) < state.docDate.slice(0, 7) && !conversionReduced(state);
}

/**
 * Finds the errors that keep a document from being saved: errors in the form itself, and values that the company's
 * rules forbid, such as a date in a locked period.
 */
export function editorChecks(figures: EditorFigures, setup: Rules & Pick<EditorSetup, 'units'>): EditorCheck {
  const { settings } = setup;
  const { totals, payable, linked } = figures;
  const state = withQuickLine(figures.state);
  const spec = DocTypeSpecs.of(state.docType);
  const totalsErrorId = totals.ok ? undefined : totals.errorId;
  const errors = { ...validateEditor(state, spec, { grandTotal: payable, linked, totalsErrorId }).errors };
  if (errors.received === 'src_err_advanceAboveTotal' && advanceStaysOnOrder(state, settings.lockBefore)) {
    errors.received = state.conversion?.chequeHolds ? 'src_err_advanceAtBank' : 'src_err_advanceOfPast';
  }
  if (totals.ok && !totals.empty && toPaise(typedRoundOff(state, totals.paiseSum)) === 'invalid') {
    errors.roundOff = 'err_numberInvalid';
  }
  if (figures.pointsC > figures.redeemableC || figures.payableMinor < 0n) errors.loyalty = 'loyalty_err_max';
  if (state.docType === 'credit_note' && figures.payableMinor < 0n) errors.loyalty = 'ret_err_pointsAboveTotal';
  if (state.docDate && state.docDate < settings.lockBefore) errors.docDate = 'sales_err_locked';
  if (settings.blockNegativeStock && settings.stock && spec.stockSign < 0) {
    for (const { key } of linesBeyondStock(state, settings.freeQty, figures.taken))
      errors[`line:${key}:qty`] = 'sales_err_negativeStock';
  }
  for (const { key } of linesWithSpareDecimals(state.lines, figures.openedLines, setup)) {
    errors[`line:${key}:qty`] ??= 'xferStock_err_decimals';
  }
  for (const { key } of linesBeyondTheirPrice(state)) errors[`line:${key}:qty`] = 'ret_err_abovePrice';
  for (const { key } of linesAboveBilled(state)) errors[`line:${key}:qty`] = 'ret_err_aboveBilled';
  for (const { key } of linesNotBilled(state)) errors[`line:${key}:name`] = 'ret_err_notBilled';
  if (figures.aboveBillTotal) {
    // Shows the error at the line whose price was typed. If no price was typed, something else is the reason, e.g. the
    // discount or a charge.
    const [typed] = state.lines.filter(({ kind, priceAuto }) => kind === 'item' && priceAuto === false);
    errors[typed ? (`line:${typed.key}:price` as const) : 'lines'] ??= 'ret_err_aboveTotal';
  }
  for (const { line } of linesBelowReturned(state, figures.returnedGoods)) {
    const { key } = line;
    const isRemoved = state.lines.every((line) => line.key !== key);
    errors[isRemoved ? 'lines' : (`line:${key}:qty` as const)] = 'ret_err_billedBelow';
  }
  for (const line of state.lines.filter(({ serialNos }) => serialNos.length > 0)) {
    const { qty, freeQty, unitFactor } = lineNumbers(line);
    const free = settings.freeQty ? freeQty.toFixed() : '';
    const { fits } = serialCount(qty.toFixed(), free, line.serialNos.length, unitFactor.toFixed(), line.serialFactor);
    if (!fits) errors[`line:${line.key}:qty`] = 'bs_err_serialsAboveQty';
  }
  return editorCheckOf(errors);
}
