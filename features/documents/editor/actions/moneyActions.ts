import { Decimal, zero } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { Loyalty, pointsText } from '@/domain/parties/loyalty';
import { lastBanks } from '../../../shared/payments/lastBanks';
import { countedPaise, toPaise } from '../../../shared/values/paiseText';
import { amountFieldText } from '../../../shared/values/parseAmount';
import { dispatchEdit } from '../model/editorDispatch';
import { keptPointsOf } from '../model/editorFigures';
import type { OpenEditor } from '../model/editorSession';
import type { EditorAction } from '../reducer/editorAction';
import { figuresOf } from '../saving/persist';
import type { EditorState } from '../state/editorState';
import { twoPlaces } from '../state/numberTexts';
import type { PaidRow } from '../state/paidRow';
import { movedRoundOff } from '../totals/computeTotals';
import { fieldSetter } from './headerActions';

/** The payments before and after `receiveAll` filled in an amount. */
interface FilledRows {
  readonly before: readonly PaidRow[];
  readonly filled: readonly PaidRow[];
}

/** Returns the payments with their amounts from before `receiveAll`. Returns null if an amount was changed since. */
function rowsBefore({ before, filled }: FilledRows, rows: readonly PaidRow[]): readonly PaidRow[] | null {
  const isUnchanged =
    rows.length === filled.length &&
    rows.every(({ key, amount }, at) => key === filled[at]?.key && amount === filled[at].amount);
  if (!isUnchanged) return null;
  return rows.flatMap((row) => {
    const former = before.find(({ key }) => key === row.key);
    return former ? { ...row, amount: former.amount } : [];
  });
}

function receivedActions(editor: OpenEditor) {
  const send = (action: EditorAction) => dispatchEdit(editor, action);
  const rows = () => editor.store.getState().state.receivedRows;
  const defaultBank = () => editor.around().setup.lastPayment.defaultBankId;
  const bankOf = lastBanks();
  let lastFull: FilledRows | null = null;
  const patchRow = (key: string, patch: Partial<PaidRow>) => send({ type: 'setPaidRow', key, patch });
  const agree = (maxMinor: bigint) =>
    editor.store.setState(({ state }) => ({ agreedAdvance: { partyId: state.partyId, maxMinor } }));
  /**
   * A typed amount uses the party's advance only if it is the amount that `receiveAll` fills in. Any other amount is a
   * part payment: the advance may be kept for another bill.
   */
  function agreeIfInFull(amount: string) {
    const { advanceMinor } = editor.around();
    const { keepsAdvance, agreedAdvance } = editor.store.getState();
    const mayUseAdvance = advanceMinor > 0n && !keepsAdvance && countedPaise(amount) > 0n;
    // Computes the totals only if there is an advance, since this runs on every key press.
    if (mayUseAdvance && figuresOf(editor).leftMinor === advanceMinor) agree(advanceMinor);
    else if (agreedAdvance) editor.store.setState({ agreedAdvance: null });
  }
  return {
    setRowAmount(key: string, amount: string) {
      patchRow(key, { amount });
      agreeIfInFull(amount);
    },
    setRowBankAccount: (key: string, bankAccountId: string | null) => patchRow(key, { bankAccountId }),
    setRowReference: (key: string, reference: string) => patchRow(key, { reference }),
    setRowChequeDate: (key: string, chequeDate: string) => patchRow(key, { chequeDate }),
    setRowMode(key: string, mode: string) {
      const row = rows().find((each) => each.key === key);
      patchRow(key, { mode, bankAccountId: bankOf(key, row?.bankAccountId, defaultBank()) });
    },
    setReference(reference: string) {
      for (const { key } of rows()) patchRow(key, { reference });
    },
    addRow: () => send({ type: 'addPaidRow', bankAccountId: defaultBank() }),
    removeRow: (key: string) => send({ type: 'removePaidRow', key }),
    /**
     * Fills in the amount that is left to pay after the party's advance. If the advance covers the whole unpaid amount,
     * the typed amounts stay. On a return, leaves out the discount that nobody paid on the bill.
     */
    receiveAll() {
      const { payable, linked, leftMinor } = figuresOf(editor);
      const { advanceMinor, discountMinor } = editor.around();
      const before = rows();
      const isCovered = leftMinor > 0n && leftMinor <= advanceMinor;
      if (payable && !isCovered) {
        const remaining = payable.minus(linked).minus(paiseToRupees(advanceMinor + discountMinor));
        send({ type: 'receiveAll', remaining: twoPlaces(Decimal.max(remaining, zero)) });
      }
      lastFull = { before, filled: rows() };
      editor.store.setState({ keepsAdvance: false });
      agree(figuresOf(editor).leftMinor);
    },
    /**
     * Switches "received in full" off. Takes back what `receiveAll` filled in, unless it was changed since. Keeps typed
     * amounts if the party's advance paid the rest. Otherwise clears the amounts, since they pay the whole bill.
     */
    clear() {
      const isPaidByAdvance = figuresOf(editor).fromAdvanceMinor > 0n;
      const formerRows = lastFull && rowsBefore(lastFull, rows());
      lastFull = null;
      editor.store.setState({ agreedAdvance: null, keepsAdvance: true });
      if (formerRows) send({ type: 'set', field: 'receivedRows', value: formerRows });
      else if (!isPaidByAdvance) send({ type: 'clearPaid' });
    },
  };
}

function loyaltyActions(editor: OpenEditor) {
  const setPoints = fieldSetter(editor, 'loyaltyPoints');
  return {
    setPoints,
    toggle(on: boolean) {
      const { docType, loyaltyPoints: points } = editor.store.getState().state;
      const { redeemableC } = figuresOf(editor);
      const maxPoints = redeemableC > 0n ? pointsText(redeemableC) : '';
      // Switching the points on fills in as many points as possible, unless the field has a number already. Switching
      // them off clears the field only if it has this highest number. On a return, the field never changes.
      const offeredPoints = on ? points || maxPoints : points === maxPoints ? '' : points;
      dispatchEdit(editor, { type: 'setLoyalty', on, points: docType === 'credit_note' ? points : offeredPoints });
    },
    /** Takes an amount in rupees, and sets the points that are worth it. */
    setValue(text: string) {
      const paise = toPaise(text) ?? 0n;
      // Text that is no amount is entered as the points, so that the form refuses it. It must not count as 0.
      if (paise === 'invalid' || paise < 0n) return setPoints(text);
      const kept = keptPointsOf(editor.store.getState().state);
      const pointsC = Loyalty.pointsWorth(editor.around().setup.loyaltyRules, paise, kept);
      setPoints(pointsC > 0n ? pointsText(pointsC) : '');
    },
  };
}

/**
 * Sets the discount on the whole bill, in percent or in rupees. The form also shows it in the other unit, rounded. If
 * the user types that rounded value, the exact discount stays.
 */
export function discountAction(editor: OpenEditor) {
  let beforeSwitch: { readonly shown: string; readonly subTotal: Decimal; readonly state: EditorState } | null = null;
  return function setDocDiscount(entry: EditorState['docDiscountEntry'], value: string) {
    const { state } = editor.store.getState();
    const { totals } = figuresOf(editor);
    const boxes = totals.ok && !totals.empty ? totals : null;
    if (entry !== state.docDiscountEntry) {
      const shown =
        entry === 'pct' ? amountFieldText(boxes?.docDiscountPct ?? null) : twoPlaces(boxes?.docDiscount ?? zero);
      beforeSwitch = boxes && { shown, subTotal: boxes.calc.subTotal, state };
    }
    // Whether the typed value is the one that this field showed before the user switched between percent and rupees. If
    // the subtotal has changed since, the same value means another discount.
    const isShownAgain =
      beforeSwitch?.shown === value &&
      beforeSwitch.state.docDiscountEntry !== entry &&
      boxes?.calc.subTotal.eq(beforeSwitch.subTotal);
    if (beforeSwitch && isShownAgain) {
      const { docDiscount, docDiscountPct, docDiscountEntry } = beforeSwitch.state;
      dispatchEdit(editor, { type: 'restore', state: { ...state, docDiscount, docDiscountPct, docDiscountEntry } });
    } else dispatchEdit(editor, { type: entry === 'pct' ? 'setDocDiscountPct' : 'setDocDiscount', value });
  };
}

export function moneyActions(editor: OpenEditor) {
  return {
    received: receivedActions(editor),
    loyalty: loyaltyActions(editor),
    setRoundOffAmount(amount: string) {
      const { totals } = figuresOf(editor);
      if (!totals.ok || totals.empty) return;
      const { paiseSum, linesRest } = totals;
      // The form shows the round-off together with `linesRest`, and the document stores it without.
      const stored = movedRoundOff(amount, linesRest.negated());
      dispatchEdit(editor, { type: 'setRoundOffAmount', amount: stored, sum: paiseSum });
    },
  };
}
