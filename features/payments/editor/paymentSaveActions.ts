import { toUserError } from '@/core/api/userError';
import { todayIso } from '@/core/calendar/calendar';
import { paymentKinds } from '@/data/finalizer/kinds';
import type { PaymentResult } from '@/data/finalizer/records';
import { mapOpenBills, type OpenBillRow } from '@/data/payments/allocations';
import { readQuery } from '@/data/store/readQuery';
import type { EditorSaveError, EditorSaveResult } from '../../documents/editor/saving/editorSaveResult';
import { afterCommit } from '../../shared/editing/afterCommit';
import { toldRefusal } from '../../shared/editing/saveResult';
import { paymentEditorTabs } from '../../shared/editorTabs/appEditorTabs';
import {
  billsAtHand,
  followBills,
  freshPaymentSession,
  type OpenPayment,
  paymentBillsQuery,
  paymentChanged,
} from './paymentSession';
import { blankPayment, fixedLinks, type PaymentEditorState } from './paymentState';
import { toPaymentInput } from './toPaymentInput';
import { validatePayment } from './validatePayment';

/** What follows a save: the opener's way out, the next payment, or closing in any case. */
type Sequel = 'saved' | 'new' | 'close';

function refused({ store }: OpenPayment, saveError: EditorSaveError): EditorSaveResult {
  store.setState({ saveError });
  return { ok: false, ...saveError };
}

/** A save right after the party was picked must settle its bills too, though they are not on screen yet. */
async function awaitBills(editor: OpenPayment): Promise<readonly OpenBillRow[]> {
  const { db, companyId } = editor.around().company;
  const query = paymentBillsQuery(companyId, editor.store.getState().state);
  const bills = query ? await readQuery(db, query, mapOpenBills) : [];
  followBills(editor, bills);
  return bills;
}

async function stored(editor: OpenPayment, state: PaymentEditorState, { paymentId, number }: PaymentResult) {
  const { numbering, lastType } = editor.around();
  // At once: were anything to come between, the next save would book the money a second time.
  const saved = { ...state, paymentId, number, revision: state.revision + 1, ...fixedLinks };
  editor.store.setState({ state: saved, baseline: saved });
  await afterCommit({
    numbering: numbering.saved,
    paymentType: () => lastType.remember(state.mode, state.bankAccountId),
  });
  return { ok: true, id: paymentId, number } as const;
}

async function persist(editor: OpenPayment): Promise<EditorSaveResult> {
  const { store, isNew } = editor;
  const { company, access, numbering, notEditable } = editor.around();
  const { paymentId, number } = store.getState().state;
  if (isNew && paymentId && !paymentChanged(store.getState())) return { ok: true, id: paymentId, number: number ?? '' };
  if (!(isNew && !paymentId ? access.canCreate : access.canAmend)) return { ok: false, message: 'err_noPermission' };

  const bills = billsAtHand(editor) ?? (await awaitBills(editor));
  const { state } = store.getState();
  const { first } = validatePayment(state, bills, access);
  if (first) return { ok: false, message: first };
  if (notEditable) return { ok: false, message: 'pay_err_notEditable' };

  const input = toPaymentInput(state, company);
  if (paymentId) return stored(editor, state, await company.finalizer.amendPayment(paymentId, input));

  const { docType } = paymentKinds[state.kind];
  const taken = await numbering.take({ firmId: state.firmId, docType, docDate: state.payDate });
  if (taken.kind === 'gap') return { ok: false, message: 'num_gapTitle', silent: true };
  if (taken.kind === 'refuse') {
    const { message, detail = null, values } = taken;
    return refused(editor, { message, detail, ...(values && { values }) });
  }
  return stored(editor, state, await company.finalizer.finalizePayment({ ...input, issue: taken.issue }));
}

function saveErrorOf(error: unknown): EditorSaveError {
  const told = toldRefusal(error) ?? { message: 'pay_saveFailed', detail: toUserError(error).detail };
  return { detail: null, ...told };
}

/** Saving and leaving. A refused save leaves all that was typed. */
export function paymentSaveActions(editor: OpenPayment) {
  const { store, around } = editor;
  let lastSequel: Sequel = 'saved';

  function startNew() {
    const { state, revision } = store.getState();
    const { kind, branchId, firmId, mode, bankAccountId } = state;
    const blank = blankPayment({ kind, branchId, firmId, mode, bankAccountId, today: todayIso() });
    store.setState({ ...freshPaymentSession(blank), revision: revision + 1 });
  }

  function goOn(sequel: Sequel, id: string, number: string) {
    if (sequel === 'new') return startNew();
    const { exit, options } = around();
    const { tabKey, onSaved } = options;
    const tell = () => onSaved?.(id, number, store.getState().state.kind);
    if (tabKey) {
      paymentEditorTabs.saved(tabKey, id, number);
      tell();
    } else if (onSaved) exit.leave(tell);
    if (sequel === 'close') exit.leave();
  }

  async function save(sequel: Sequel): Promise<EditorSaveResult> {
    if (store.getState().saving) return { ok: false, message: 'pay_saveFailed', silent: true };
    lastSequel = sequel;
    store.setState({ judged: true, saving: true, saveError: null });
    const result = await persist(editor).catch((error) => refused(editor, saveErrorOf(error)));
    if (result.ok) await afterCommit({ next: () => goOn(sequel, result.id, result.number) });
    store.setState({ saving: false });
    return result;
  }

  return {
    save: () => save('saved'),
    saveAndNew: () => save('new'),
    startNew,
    requestClose: () => around().exit.back(),
    async answerGap(go: boolean) {
      const { continueGap, cancelGap } = around().numbering;
      (go ? continueGap : cancelGap)();
      return go ? save(lastSequel) : null;
    },
    confirm: {
      cancel: () => around().exit.keepEditing(),
      discard: () => around().exit.leave(),
      save() {
        around().exit.keepEditing();
        return save('close');
      },
    },
  };
}
