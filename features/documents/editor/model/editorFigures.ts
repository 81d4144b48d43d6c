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
import { linesBelowReturned } from '../returns/cameBack';
import { isAboveBillTotal, linesAboveBilled, linesBeyondTheirPrice, linesNotBilled } from '../returns/leftOfBill';
import { isAdvanceRow, loyaltyPointsOf, paidOnBill, takesPoints, withoutUnusedMoney } from '../state/editorRules';
import type { EditorState } from '../state/editorState';
import { lineNumbers, withQuickLine } from '../state/lineNumbers';
import { linesBeyondStock } from '../totals/billedStock';
import type { EditorTotals } from '../totals/computeTotals';
import { typedRoundOff } from '../totals/computeTotals';
import { type EditorCheck, editorCheckOf, validateEditor } from '../totals/validateEditor';
import type { EditorSession, EditorSurroundings } from './editorSession';
import type { EditorSetup } from './useEditorSetup';

type Rules = Pick<EditorSetup, 'settings' | 'loyaltyRules'>;

export const loyaltyApplies = (state: EditorState, { settings }: Rules): boolean =>
  settings.loyaltyOn && takesPoints(state) && state.partyId !== null;

/** A return of three pieces of ten can settle no more than those three are worth. */
function withLinksUpTo(state: EditorState, roomMinor: bigint): EditorState {
  const [link] = state.billLinks;
  if (!link || BigInt(link.amountMinor) <= roomMinor) return state;
  return { ...state, billLinks: roomMinor > 0n ? [{ ...link, amountMinor: String(roomMinor) }] : [] };
}

export const linkedOn = (links: EditorState['billLinks']): bigint =>
  links.reduce((all, { amountMinor }) => all + BigInt(amountMinor), 0n);

/** What the points on the document, or on the bill that it returns, were worth. */
export const keptPointsOf = ({ billedPoints }: EditorState): KeptPoints =>
  billedPoints ? { pointsC: BigInt(billedPoints.used), valueMinor: BigInt(billedPoints.worthMinor) } : noPointsKept;

/** Earned points stay while the amount that earns them does; a return takes back its share of them. */
function earnedOn({ billedPoints, docType }: EditorState, rules: LoyaltyRules, payableMinor: bigint): bigint {
  const paidMinor = BigInt(billedPoints?.paidMinor ?? 0);
  if (!billedPoints || (docType === 'sale' && payableMinor !== paidMinor)) {
    return Loyalty.pointsEarned(rules, payableMinor);
  }
  return Loyalty.earnedBack(BigInt(billedPoints.earned), paidMinor, payableMinor);
}

export type EditorFigures = ReturnType<typeof editorFigures>;

/** What follows from the totals: points, what is left to pay, and what settles it. Points are in hundredths. */
export function editorFigures(
  session: Pick<EditorSession, 'state' | 'baseline' | 'linksFollow' | 'stored'>,
  totals: EditorTotals,
  around: Pick<EditorSurroundings, 'pointsBalance' | 'advanceMinor' | 'paymentLinkedMinor' | 'cameBack'> & {
    readonly setup: Rules;
  },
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
  // A note on a stored return leaves alone what it settles.
  const billLinks = session.linksFollow && session.stored?.payableMinor === payableMinor ? session.stored.links : null;
  const follows = session.linksFollow && totals.ok;
  const state = billLinks
    ? { ...typed, billLinks }
    : follows
      ? withLinksUpTo(typed, payableMinor - onBillMinor)
      : typed;
  const { paymentLinkedMinor: paidMinor } = around;
  // Paid in cash as a whole, it gives back what had settled it: payments, and goods that came back.
  const [freedMinor, settledMinor] =
    state.paymentMode === 'cash'
      ? [paidMinor + linkedOn(session.stored?.links ?? []), 0n]
      : [0n, paidMinor + linkedOn(state.billLinks)];
  // Money that is typed here may be that of a payment once more, and frees nothing of it.
  const handedOverMinor = session.baseline ? rupeesToPaise(paidOnBill(session.baseline)) : 0n;
  const aboveMinor = totals.ok ? smaller(onBillMinor, handedOverMinor) + settledMinor - payableMinor : 0n;
  const toAdvanceMinor = larger(smaller(aboveMinor, paidMinor), 0n);
  const linkedMinor = settledMinor - toAdvanceMinor;
  const leftMinor = payableMinor - onBillMinor - linkedMinor;
  const isEntered = state.receivedRows.some((row) => !isAdvanceRow(row) && row.amount.trim() !== '');
  const counts = takesLoyalty && totals.ok;
  const mostC =
    state.docType === 'credit_note'
      ? pointsC
      : larger(kept.pointsC, Loyalty.maxRedeemable(rules, grandTotalMinor, around.pointsBalance));
  return {
    /** As it is shown and saved. */
    state,
    totals,
    takesLoyalty,
    grandTotalMinor,
    pointsC,
    pointsMinor,
    redeemableC: counts ? mostC : 0n,
    earnedC: counts ? earnedOn(state, rules, payableMinor) : 0n,
    /** An older return that gave back too much may stay as it is, and be lowered. */
    aboveBillTotal:
      totals.ok &&
      !totals.empty &&
      isAboveBillTotal(state, totals.paiseSum) &&
      (session.stored === null || payableMinor > session.stored.payableMinor),
    payableMinor,
    /** Null while the totals cannot be worked out. */
    payable: totals.ok ? paiseToRupees(payableMinor) : null,
    onBillMinor,
    linked: paiseToRupees(linkedMinor),
    /** The rest of a new bill on which money was entered, if the party's advance covers all of it: the save uses that. */
    fromAdvanceMinor: isEntered && leftMinor > 0n && leftMinor <= around.advanceMinor ? leftMinor : 0n,
    freedMinor,
    /** What payments hold beyond the total: the save leaves them the rest. */
    toAdvanceMinor,
    paidUpToMinor: toAdvanceMinor > 0n ? paidMinor - toAdvanceMinor : null,
    cameBack: around.cameBack,
    /** What the stored document took from the stock that it takes from now. */
    taken: takenFrom(stockGodownOf(state, around.setup), session.stored),
  };
}

/** Lowered on the order, its advance would leave the cash of a month that is over, or be refused. */
function advanceStaysOnOrder(state: EditorState, lockBefore: string): boolean {
  const [order] = state.conversion?.sources ?? [];
  if (!order) return false;
  const isTied = state.conversion?.chequeHolds || order.docDate.slice(0, 7) < state.docDate.slice(0, 7);
  return order.docDate < lockBefore || (isTied && !conversionReduced(state));
}

/** All that keeps a document from being saved: what it says itself, and what the company's rules make of it. */
export function editorChecks(figures: EditorFigures, { settings }: Rules): EditorCheck {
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
  for (const { key } of linesBeyondTheirPrice(state)) errors[`line:${key}:qty`] = 'ret_err_abovePrice';
  for (const { key } of linesAboveBilled(state)) errors[`line:${key}:qty`] = 'ret_err_aboveBilled';
  for (const { key } of linesNotBilled(state)) errors[`line:${key}:name`] = 'ret_err_notBilled';
  if (figures.aboveBillTotal) {
    // Where nobody typed a price, it is the discount or a charge.
    const [typed] = state.lines.filter(({ kind, priceAuto }) => kind === 'item' && priceAuto === false);
    errors[typed ? (`line:${typed.key}:price` as const) : 'lines'] ??= 'ret_err_aboveTotal';
  }
  for (const { line } of linesBelowReturned(state, figures.cameBack)) {
    const { key } = line;
    const isTakenOff = state.lines.every((line) => line.key !== key);
    errors[isTakenOff ? 'lines' : (`line:${key}:qty` as const)] = 'ret_err_billedBelow';
  }
  for (const line of state.lines.filter(({ serialNos }) => serialNos.length > 0)) {
    const { qty, freeQty, unitFactor } = lineNumbers(line);
    const free = settings.freeQty ? freeQty.toFixed() : '';
    const { fits } = serialCount(qty.toFixed(), free, line.serialNos.length, unitFactor.toFixed(), line.serialFactor);
    if (!fits) errors[`line:${line.key}:qty`] = 'bs_err_serialsAboveQty';
  }
  return editorCheckOf(errors);
}
