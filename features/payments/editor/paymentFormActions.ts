import type { PaidRow } from '../../documents/editor/state/paidRow';
import type { ActionResult } from '../../shared/editing/useAction';
import { lastBanks } from '../../shared/payments/lastBanks';
import type { ReceiptMode } from '../../shared/payments/paymentModes';
import { countedPaise } from '../../shared/values/paiseText';
import { linkedTotalMinor, settlesMinor } from './paymentAmounts';
import { billsAtHand, type OpenPayment } from './paymentSession';
import type { PaymentEditorState } from './paymentState';
import { type PaymentEditorAction, reducePayment } from './reducePayment';

/** The functions that change the payment form. Each works with the editor's state at the time of the call. */
export function paymentFormActions(editor: OpenPayment) {
  const { store, around } = editor;
  const now = () => store.getState().state;
  const bills = () => billsAtHand(editor) ?? [];
  const defaultBankId = () => around().lastType.defaultBankId;
  const bankOf = lastBanks();

  const ownerOf = ({ kind, partyId, firmId }: PaymentEditorState) => [kind, partyId, firmId].join();

  function dispatch(action: PaymentEditorAction) {
    const { saving, state: before, byHand } = store.getState();
    // After the save, the form gets the saved state. A change made meanwhile would be lost without notice.
    if (saving) return;
    const state = reducePayment(before, action);
    const [last, owner] = [ownerOf(before), ownerOf(state)];
    if (owner === last) return store.setState({ state, saveError: null });
    const { links, auto, forBillId } = before;
    const made = new Map(byHand).set(last, { links, auto, forBillId });
    if (auto) made.delete(last);
    store.setState({ state: { ...state, ...made.get(owner) }, byHand: made, saveError: null });
  }
  let lastTick: { readonly invoiceId: string; readonly before: PaymentEditorState; after: PaymentEditorState } | null =
    null;
  /**
   * The link that a bill had before the user removed it, and how much of the payment was then left to link. By form and
   * bill.
   */
  const unticked = new Map<string, { readonly value: string; readonly room: bigint }>();
  /**
   * Links or unlinks a bill. Linking can fill in the payment's amount, and unlinking removes a typed amount, so a
   * second tap restores the state before the first.
   */
  function toggleBill(invoiceId: string) {
    const before = now();
    const undone = lastTick?.invoiceId === invoiceId && lastTick.after === before ? lastTick.before : null;
    dispatch(undone ? { type: 'restore', state: undone } : { type: 'toggleBill', invoiceId, bills: bills() });
    const bill = `${store.getState().revision} ${invoiceId}`;
    const [had, got] = [before.links.get(invoiceId), now().links.get(invoiceId)];
    const without = had === undefined ? before : now();
    const room = settlesMinor(without) - linkedTotalMinor(without.links);
    if (had !== undefined) unticked.set(bill, { value: had, room });
    // Other changes were made since the bill was unlinked. If the same amount is left to link, the bill gets its former
    // amount again instead of a higher one.
    const last = unticked.get(bill);
    const isLess = !undone && last?.room === room && got && countedPaise(last.value) < countedPaise(got);
    if (isLess) dispatch({ type: 'setLink', invoiceId, value: last.value });
    if (now() !== before) lastTick = undone ? null : { invoiceId, before, after: now() };
  }
  const setter = (field: 'payDate' | 'reference' | 'chequeDate' | 'notes') => (value: string) =>
    dispatch({ type: 'set', field, value });
  const setRow = (key: string, patch: Partial<PaidRow>) => dispatch({ type: 'setRow', key, patch, bills: bills() });

  return {
    dispatch,
    setFirm(firmId: string): ActionResult {
      const { firms, firmLocked } = around();
      if (firmId === now().firmId || !firms.some(({ id }) => id === firmId)) return { ok: true };
      if (firmLocked) return { ok: false, message: 'firm_err_paymentKeeps' };
      dispatch({ type: 'setFirm', firmId });
      return { ok: true };
    },
    setPartySearch: (partySearch: string) => store.setState({ partySearch }),
    /** Opens or closes the party search. Parties are read only while it is open. */
    setPartySearchOpen: (open: boolean) => store.setState({ partySearch: open ? '' : null }),
    pickParty: (party: { readonly id: string; readonly name: string } | null) => dispatch({ type: 'setParty', party }),
    setDate: setter('payDate'),
    setReference: setter('reference'),
    setChequeDate: setter('chequeDate'),
    setNotes: setter('notes'),

    setAmount: (value: string) => dispatch({ type: 'setAmount', value, bills: bills() }),
    setDiscount: (value: string) => dispatch({ type: 'setDiscount', value, bills: bills() }),
    setMode: (mode: ReceiptMode) =>
      dispatch({ type: 'setMode', mode, bankAccountId: bankOf('head', now().bankAccountId, defaultBankId()) }),
    setBankAccount: (id: string | null) => dispatch({ type: 'setBankAccount', id }),

    addRow: () => dispatch({ type: 'addRow', bankAccountId: defaultBankId() }),
    removeRow: (key: string) => dispatch({ type: 'removeRow', key, bills: bills() }),
    setRowAmount: (key: string, amount: string) => setRow(key, { amount }),
    setRowMode(key: string, mode: string) {
      const row = now().moreRows.find((one) => one.key === key);
      setRow(key, { mode, bankAccountId: bankOf(key, row?.bankAccountId, defaultBankId()) });
    },
    setRowBankAccount: (key: string, bankAccountId: string | null) => setRow(key, { bankAccountId }),
    setRowReference: (key: string, reference: string) => setRow(key, { reference }),
    setRowChequeDate: (key: string, chequeDate: string) => setRow(key, { chequeDate }),

    setLink: (invoiceId: string, value: string) => dispatch({ type: 'setLink', invoiceId, value }),
    toggleBill,
    autoFill: () => dispatch({ type: 'autoFill', bills: bills() }),
    clearLinks: () => dispatch({ type: 'clearLinks' }),
  };
}
