import { changeControl } from '@/core/forms/controlChanges';
import { stoppableQuestions } from '@/core/preferences/stoppedQuestions';
import type { Party } from '@/data/parties/partyList';
import { Perm } from '@/domain/company/permissions';
import { afterCommit } from '../../../shared/editing/afterCommit';
import { silentRefusal } from '../../../shared/editing/saveResult';
import { createSave } from '../../../shared/editing/useSave';
import { saleEditorTabs } from '../../../shared/editorTabs/appEditorTabs';
import { followClock } from '../loading/followClock';
import { newDocument } from '../loading/newDocument';
import { type OpenEditor, openDocument, openedAs } from '../model/editorSession';
import { issuingFirm } from '../model/issuingFirm';
import { noScans } from '../model/scanResults';
import type { EditorSetup } from '../model/useEditorSetup';
import { reduceEditor } from '../reducer/reduceEditor';
import type { EditorState } from '../state/editorState';
import { switchedGst } from '../state/switchedGst';
import { doubtfulSerials } from './doubtfulSerials';
import type { EditorSaveResult, SaveAnswers, SaveQuestion } from './editorSaveResult';
import { nameBatches } from './nameBatches';
import { persist } from './persist';
import { silenceLowStock } from './saveQuestions';

/**
 * Switches a setting of the company from within the editor. Returns false if the user may not change settings. A failed
 * write is ignored.
 */
export function switchSetting({ company, can }: EditorSetup, key: string, value: boolean): boolean {
  if (!can(Perm.settingsManage)) return false;
  const { orgId, companyId, repos } = company;
  repos.settings.set({ orgId, companyId, key, value }).catch(() => {});
  return true;
}

export function saveActions(editor: OpenEditor) {
  const { store, queue, around } = editor;
  let save = createSave();
  /** Number of saves that are running or waiting in the queue. */
  let runningSaves = 0;
  /** Whether the last save has succeeded. */
  let isLastSaved = false;
  /** The supplier of an expense with GST. Kept in case GST is switched off and on again. */
  let supplier: Party | null = null;

  function startBlank(expenseGst: boolean) {
    const { docType, branchId } = store.getState().state;
    openDocument(editor, openedAs(newDocument(docType, around().setup, { branchId, expenseGst })));
  }

  function finish(id: string, number: string) {
    const { docType } = store.getState().state;
    const { exit, options } = around();
    const { tabKey, onSaved } = options;
    if (!tabKey) {
      if (!onSaved) return;
      store.setState({ isClosing: true });
      return exit.leave(() => onSaved(id, number));
    }
    if (docType !== 'expense') saleEditorTabs.saved(tabKey, id, docType, number);
    onSaved?.(id, number);
    if (docType === 'expense') exit.leave();
  }

  /**
   * Saves the bill once all codes that were scanned before are added to it. Codes that are scanned meanwhile wait until
   * the save is done.
   */
  async function run(answers: SaveAnswers, isContinued = false): Promise<EditorSaveResult> {
    const { nextBill, state } = store.getState();
    // Whether goods for the next bill were scanned while the last bill was being saved. This save is then meant for the
    // next bill. If it were ignored, the goods of two customers would be on one bill.
    const isForNextBill = !isContinued && nextBill === 'scanned';
    if (isForNextBill) save = createSave();
    else if (!isContinued && nextBill === 'awaited') return silentRefusal;
    const write = async () => {
      if (isForNextBill && !isLastSaved) return silentRefusal;
      isLastSaved = false;
      // Updates the date and time that the form filled in, since the device's clock may have been corrected meanwhile.
      followClock(editor);
      const batchRefusal = await nameBatches(editor);
      // Keeps these answers from the last attempt to save, so that the same questions are not asked again.
      const { unpriced, expired, serials } = store.getState().answers;
      const result =
        batchRefusal ??
        (await persist(editor, { unpriced, expired, serials, ...answers }, await doubtfulSerials(editor)));
      if (!result.ok) return result;
      await afterCommit({ next: () => (answers.andNew ? startBlank(false) : finish(result.id, result.number)) });
      isLastSaved = true;
      return result;
    };
    if (!isContinued || nextBill === 'none') store.setState({ nextBill: answers.andNew ? 'awaited' : 'none' });
    runningSaves += 1;
    // A save that continues after a question must not join the queue again: the scans in the queue wait for this save.
    const saved = isContinued
      ? createSave().run(state.invoiceId, { write })
      : save.run(state.invoiceId, { write: () => queue.run(write) });
    const result = await saved;
    runningSaves -= 1;
    if (runningSaves === 0) store.setState({ nextBill: 'none' });
    return result;
  }

  async function continueSave(answer: SaveAnswers = {}): Promise<EditorSaveResult> {
    if (store.getState().isContinuing) return silentRefusal;
    store.setState({ isContinuing: true });
    try {
      return await run({ ...store.getState().answers, ...answer }, true);
    } finally {
      store.setState({ isContinuing: false });
    }
  }
  const dismiss = () => store.setState({ question: null });
  /** Closes the question without saving. Goods scanned while it was open are added to this bill, not to the next. */
  const returnToBill = () => store.setState({ question: null, ...(runningSaves === 0 && { nextBill: 'none' }) });

  async function answer(kind: SaveQuestion['kind'], isConfirmed: boolean) {
    const { question, answers } = store.getState();
    if (question?.kind !== kind) return null;
    (isConfirmed ? dismiss : returnToBill)();
    if (!isConfirmed) return null;
    if (question.kind !== 'serials') return continueSave({ [kind]: true });
    return continueSave({ serials: [...(answers.serials ?? []), ...question.items.map(({ id }) => id)] });
  }

  return {
    persist: (keepOpen?: boolean) => run({ keepOpen }),
    save: () => run({}),
    saveAndNew: () => run({ andNew: true }),
    startNew: () => startBlank(false),
    setExpenseGst(on: boolean) {
      const { state, saving, controlChanges, party } = store.getState();
      if (state.docType !== 'expense' || state.invoiceId || saving || on === state.expenseGst) return;
      startBlank(on);
      const { defaultPlace: placeOfSupply } = issuingFirm(state, around().setup);
      // The blank expense stays the baseline, so that only what the user has typed counts as unsaved.
      const { state: blank } = store.getState();
      const change = (typed: EditorState) => switchedGst(typed, { ...blank, placeOfSupply });
      const next = changeControl(controlChanges, state, 'expenseGst', change);
      const companyState = issuingFirm(next.form, around().setup).supplierState;
      if (party) supplier = party;
      store.setState({
        state: reduceEditor(next.form, { type: 'remapTax', companyState }),
        controlChanges: next.controlChanges,
        party: next.form.partyId === supplier?.id ? supplier : null,
      });
    },
    answerScans(isConfirmed: boolean) {
      // The user leaves these goods off the bill, so neither the form nor the next save mentions them again.
      if (isConfirmed) store.setState({ scans: noScans });
      return answer('scans', isConfirmed);
    },
    answerClock: (isConfirmed: boolean) => answer('clock', isConfirmed),
    answerUnpriced(isConfirmed: boolean, dontAskAgain = false) {
      if (dontAskAgain) around().dismissHint(stoppableQuestions.unpriced);
      return answer('unpriced', isConfirmed);
    },
    answerExpired(isConfirmed: boolean, dontAskAgain = false) {
      if (dontAskAgain) around().dismissHint(stoppableQuestions.expiredBatch);
      return answer('expired', isConfirmed);
    },
    answerSerials: (isConfirmed: boolean) => answer('serials', isConfirmed),
    answerLowStock(isConfirmed: boolean, dontShowAgain = false) {
      const { setup } = around();
      if (dontShowAgain && !switchSetting(setup, 'item.low_stock_dialog', false))
        silenceLowStock(setup.company.companyId);
      return answer('lowStock', isConfirmed);
    },
    answerPartial(keepOpen: boolean) {
      dismiss();
      return continueSave({ keepOpen });
    },
    dismissPartial: returnToBill,
    answerGap(isConfirmed: boolean) {
      const { continueGap, cancelGap } = around().numbering;
      (isConfirmed ? continueGap : cancelGap)();
      return answer('gap', isConfirmed);
    },
    keepTyped: () => store.setState({ overtaken: false }),
    /** Loads the stored document again, and discards what was typed. */
    async openAfresh() {
      store.setState({ overtaken: false, load: 'loading' });
    },
    requestClose: () => around().exit.back(),
    keepEditing: () => around().exit.keepEditing(),
    discard: () => around().exit.leave(),
    saveUnsaved() {
      around().exit.keepEditing();
      return run({});
    },
  };
}
