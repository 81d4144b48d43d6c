import { Decimal, zero } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { Loyalty, pointsText } from '@/domain/parties/loyalty';
import { lastBanks } from '../../../shared/payments/lastBanks';
import { countedPaise } from '../../../shared/values/paiseText';
import { amountFieldText } from '../../../shared/values/parseAmount';
import { dispatchEdit } from '../model/editorDispatch';
import { keptPointsOf } from '../model/editorFigures';
import type { OpenEditor } from '../model/editorSession';
import type { EditorAction } from '../reducer/editorAction';
import { figuresOf } from '../saving/persist';
import type { EditorState } from '../state/editorState';
import { twoPlaces } from '../state/numberTexts';
import type { PaidRow } from '../state/paidRow';
import { fieldSetter } from './headerActions';

function receivedActions(editor: OpenEditor) {
  const send = (action: EditorAction) => dispatchEdit(editor, action);
  const rows = () => editor.store.getState().state.receivedRows;
  const defaultBank = () => editor.around().setup.lastPayment.defaultBankId;
  const bankOf = lastBanks();
  let lastFull: { readonly before: readonly PaidRow[]; readonly filled: readonly PaidRow[] } | null = null;
  const patchRow = (key: string, patch: Partial<PaidRow>) => send({ type: 'setPaidRow', key, patch });
  /**
   * Remembers how much of the bill the form now shows as paid from the party's advance. Call it after the user has
   * entered money.
   */
  function agreeToAdvance() {
    const { leftMinor, state } = figuresOf(editor);
    const isCovered = leftMinor <= editor.around().advanceMinor;
    editor.store.setState({ agreedAdvance: isCovered ? { partyId: state.partyId, maxMinor: leftMinor } : null });
  }
  return {
    setRowAmount(key: string, amount: string) {
      patchRow(key, { amount });
      if (amount.trim()) agreeToAdvance();
      else editor.store.setState({ agreedAdvance: null });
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
     * the typed amounts stay.
     */
    receiveAll() {
      const { payable, linked, leftMinor } = figuresOf(editor);
      const { advanceMinor } = editor.around();
      const before = rows();
      const isCovered = leftMinor > 0n && leftMinor <= advanceMinor;
      if (payable && !isCovered) {
        const remaining = payable.minus(linked).minus(paiseToRupees(advanceMinor));
        send({ type: 'receiveAll', remaining: twoPlaces(Decimal.max(remaining, zero)) });
      }
      lastFull = { before, filled: rows() };
      agreeToAdvance();
    },
    /**
     * Switches "received in full" off. Restores the amounts from before `receiveAll`, if they are known and the
     * payments were not changed since. Otherwise clears the amounts.
     */
    clear() {
      const formerRows = lastFull?.filled === rows() ? lastFull.before : null;
      lastFull = null;
      editor.store.setState({ agreedAdvance: null });
      if (formerRows) send({ type: 'set', field: 'receivedRows', value: formerRows });
      else send({ type: 'clearPaid' });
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
      const kept = keptPointsOf(editor.store.getState().state);
      const pointsC = Loyalty.pointsWorth(editor.around().setup.loyaltyRules, countedPaise(text), kept);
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
      if (totals.ok && !totals.empty) dispatchEdit(editor, { type: 'setRoundOffAmount', amount, sum: totals.paiseSum });
    },
  };
}
