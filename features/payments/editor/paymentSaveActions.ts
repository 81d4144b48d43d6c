import { toUserError } from '@/core/api/userError';
import { todayIso } from '@/core/calendar/calendar';
import { assertVersion, isOvertaken } from '@/data/finalizer/filledFrom';
import { paymentKinds } from '@/data/finalizer/kinds';
import type { PaymentResult } from '@/data/finalizer/records';
import { mapOpenBills, type OpenBillRow } from '@/data/payments/allocations';
import { paymentQuery } from '@/data/payments/payment';
import { readQuery } from '@/data/store/readQuery';
import type { EditorSaveResult } from '../../documents/editor/saving/editorSaveResult';
import { afterCommit } from '../../shared/editing/afterCommit';
import { messageOfRefusal, overtaken, type SaveRefusal, type UserMessage } from '../../shared/editing/saveResult';
import { createSave } from '../../shared/editing/useSave';
import { paymentEditorTabs } from '../../shared/editorTabs/appEditorTabs';
import { readPaymentForm } from './paymentForm';
import {
  billsAtHand,
  fillPayment,
  followBills,
  followDay,
  type OpenPayment,
  paymentBillsQuery,
  paymentChanged,
} from './paymentSession';
import { blankPayment, fixedLinks, type PaymentEditorState } from './paymentState';
import { paymentLinksInput, toPaymentInput } from './toPaymentInput';
import { validatePayment } from './validatePayment';

/** What follows a save: "saved" calls `onSaved`, "close" also closes the editor, and "new" starts the next payment. */
type AfterSave = 'saved' | 'new' | 'close';

function refused({ store }: OpenPayment, saveError: UserMessage): SaveRefusal {
  store.setState({ saveError });
  return { ...saveError, ok: false };
}

/**
 * Reads the open bills and updates the automatic links. Needed if the user saves right after picking the party, before
 * its bills are on the screen.
 */
async function awaitBills(editor: OpenPayment): Promise<readonly OpenBillRow[]> {
  const { db, companyId } = editor.around().company;
  const query = paymentBillsQuery(companyId, editor.store.getState().state);
  const bills = query ? await readQuery(db, query, mapOpenBills) : [];
  followBills(editor, bills);
  return bills;
}

async function applyResult(
  editor: OpenPayment,
  state: PaymentEditorState,
  { paymentId, number, version }: PaymentResult,
) {
  const { numbering, lastType } = editor.around();
  // Store the id before anything else can run. Otherwise the next save would add the payment a second time.
  const saved = { ...state, paymentId, number, version, revision: state.revision + 1, asked: '', ...fixedLinks };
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
  const { baseline, state: typed } = store.getState();
  const { paymentId, number, version } = typed;
  if (isNew && paymentId && !paymentChanged(store.getState())) return { ok: true, id: paymentId, number: number ?? '' };
  if (!(isNew && !paymentId ? access.canCreate : access.canAmend)) return { ok: false, message: 'err_noPermission' };

  const bills = billsAtHand(editor) ?? (await awaitBills(editor));
  const { state } = store.getState();
  const { first } = validatePayment(state, bills, access);
  if (first) return { ok: false, message: first };
  if (notEditable) return { ok: false, message: 'pay_err_notEditable' };

  const { db, finalizer } = company;
  const filledFrom = { version, links: paymentLinksInput(baseline) };
  const { docType } = paymentKinds[state.kind];
  const numberResult = await numbering.take(
    { firmId: state.firmId, docType, docDate: state.payDate, recordId: paymentId },
    async () =>
      paymentId && readQuery(db, paymentQuery(paymentId), ([payment = {}]) => assertVersion(payment, filledFrom)),
  );
  if (numberResult.kind === 'gap') return { ok: false, message: 'num_gapTitle', silent: true };
  if (numberResult.kind === 'refuse') {
    const { message, detail = null, values = {} } = numberResult;
    return refused(editor, { message, detail, values });
  }
  const issue = numberResult.kind === 'issue' ? numberResult.issue : undefined;
  const input = { ...toPaymentInput(state, company), issue };
  const result = paymentId
    ? await finalizer.amendPayment(paymentId, input, { filledFrom })
    : await finalizer.finalizePayment(input);
  return applyResult(editor, state, result);
}

function failed(editor: OpenPayment, error: unknown): SaveRefusal {
  if (isOvertaken(error)) {
    editor.store.setState({ overtaken: true });
    return overtaken;
  }
  const refusal = messageOfRefusal(error) ?? { message: 'pay_saveFailed' as const, detail: toUserError(error).detail };
  return refused(editor, { detail: null, ...refusal });
}

/** The functions that save and close the form. A refused save keeps all typed values. */
export function paymentSaveActions(editor: OpenPayment) {
  const { store, around } = editor;
  const form = createSave((saving) => store.setState({ saving }));
  let lastAfterSave: AfterSave = 'saved';

  function startNew() {
    const { state, preset } = store.getState();
    const { kind, branchId, mode, bankAccountId } = state;
    // The next payment keeps the firm, unless Multi Firm is off or the firm was filled in for the party's bills. It then
    // gets the default firm from `usePaymentSeeding`.
    const firmId = around().multiFirm && state.firmId !== preset.firmId ? state.firmId : '';
    const blank = blankPayment({ kind, branchId, firmId, mode, bankAccountId, today: todayIso() });
    fillPayment(editor, blank);
  }

  function continueAfter(afterSave: AfterSave, id: string, number: string) {
    if (afterSave === 'new') return startNew();
    const { exit, options } = around();
    const { tabKey, onSaved } = options;
    const tell = () => onSaved?.(id, number, store.getState().state.kind);
    if (tabKey) {
      paymentEditorTabs.saved(tabKey, id, number);
      tell();
    } else if (onSaved) exit.leave(tell);
    if (afterSave === 'close') exit.leave();
  }

  function save(afterSave: AfterSave): Promise<EditorSaveResult> {
    followDay(editor);
    return form.run(store.getState().state.paymentId, {
      write() {
        lastAfterSave = afterSave;
        store.setState({ judged: true, saveError: null });
        return persist(editor);
      },
      after: ({ id, number }) => continueAfter(afterSave, id, number),
      failed: (error) => failed(editor, error),
    });
  }

  return {
    save: () => save('saved'),
    saveAndNew: () => save('new'),
    startNew,
    overtaken: {
      keepTyped: () => store.setState({ overtaken: false }),
      async openAfresh() {
        const state = await readPaymentForm(around().company.db, `${store.getState().state.paymentId}`);
        if (state) fillPayment(editor, state);
        else store.setState({ overtaken: false });
      },
    },
    requestClose: () => around().exit.back(),
    async answerGap(go: boolean) {
      const { continueGap, cancelGap } = around().numbering;
      (go ? continueGap : cancelGap)();
      return go ? save(lastAfterSave) : null;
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
