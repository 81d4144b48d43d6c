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
  const currentState = () => store.getState().state;
  const bills = () => billsAtHand(editor) ?? [];
  const defaultBankId = () => around().lastType.defaultBankId;
  const bankOf = lastBanks();

  const ownerOf = ({ kind, partyId, firmId }: PaymentEditorState) => [kind, partyId, firmId].join();

  function dispatch(action: PaymentEditorAction) {
    const { saving, state: before, byHand } = store.getState();
    // Ignores changes while a save is running. After the save, the form is filled with the saved state, so the changes
    // would be lost without notice.
    if (saving) return;
    const state = reducePayment(before, action);
    const [formerOwner, newOwner] = [ownerOf(before), ownerOf(state)];
    if (newOwner === formerOwner) return store.setState({ state, saveError: null });
    const { links, auto, forBillId } = before;
    const remembered = new Map(byHand).set(formerOwner, { links, auto, forBillId });
    if (auto) remembered.delete(formerOwner);
    store.setState({ state: { ...state, ...remembered.get(newOwner) }, byHand: remembered, saveError: null });
  }
  let lastToggle: {
    readonly invoiceId: string;
    readonly before: PaymentEditorState;
    after: PaymentEditorState;
  } | null = null;
  /**
   * For each bill that the user unlinked: the amount of its former link (`value`), and how much of the payment was not
   * linked at that time (`room`). The key is the form's revision with the bill's id.
   */
  const formerLinks = new Map<string, { readonly value: string; readonly room: bigint }>();
  /**
   * Links or unlinks a bill. A second tap right after the first restores the form as it was, including the payment's
   * amount.
   */
  function toggleBill(invoiceId: string) {
    const before = currentState();
    const restored = lastToggle?.invoiceId === invoiceId && lastToggle.after === before ? lastToggle.before : null;
    dispatch(restored ? { type: 'restore', state: restored } : { type: 'toggleBill', invoiceId, bills: bills() });
    const bill = `${store.getState().revision} ${invoiceId}`;
    const [linkBefore, linkNow] = [before.links.get(invoiceId), currentState().links.get(invoiceId)];
    const stateWithoutLink = linkBefore === undefined ? before : currentState();
    const room = settlesMinor(stateWithoutLink) - linkedTotalMinor(stateWithoutLink.links);
    if (linkBefore !== undefined) formerLinks.set(bill, { value: linkBefore, room });
    // A bill that is linked again gets its former amount, unless this no longer fits or the amount left to link
    // (`room`) has changed.
    const formerLink = formerLinks.get(bill);
    const isLess =
      !restored && formerLink?.room === room && linkNow && countedPaise(formerLink.value) < countedPaise(linkNow);
    if (isLess) dispatch({ type: 'setLink', invoiceId, value: formerLink.value });
    if (currentState() !== before) lastToggle = restored ? null : { invoiceId, before, after: currentState() };
  }
  const setter = (field: 'payDate' | 'reference' | 'chequeDate' | 'notes') => (value: string) =>
    dispatch({ type: 'set', field, value });
  const setRow = (key: string, patch: Partial<PaidRow>) => dispatch({ type: 'setRow', key, patch, bills: bills() });

  return {
    dispatch,
    setFirm(firmId: string): ActionResult {
      const { firms, firmLocked } = around();
      if (firmId === currentState().firmId || !firms.some(({ id }) => id === firmId)) return { ok: true };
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
      dispatch({ type: 'setMode', mode, bankAccountId: bankOf('head', currentState().bankAccountId, defaultBankId()) }),
    setBankAccount: (id: string | null) => dispatch({ type: 'setBankAccount', id }),

    addRow: () => dispatch({ type: 'addRow', bankAccountId: defaultBankId() }),
    removeRow: (key: string) => dispatch({ type: 'removeRow', key, bills: bills() }),
    setRowAmount: (key: string, amount: string) => setRow(key, { amount }),
    setRowMode(key: string, mode: string) {
      const row = currentState().moreRows.find((one) => one.key === key);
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
