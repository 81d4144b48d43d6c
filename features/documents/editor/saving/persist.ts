import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { assertVersion, type FilledFrom, isOvertaken } from '@/data/finalizer/filledFrom';
import { readQuery } from '@/data/store/readQuery';
import { Gst } from '@/domain/gst/gst';
import { overtaken, type SaveRefusal, type UserMessage } from '../../../shared/editing/saveResult';
import { batchGap, serialGap } from '../../../stock/tracking/missingSerials';
import { withUsedDetails } from '../loading/itemPickFor';
import { storedDocumentOf } from '../loading/storedDocument';
import { type EditorFigures, editorChecks, editorFigures } from '../model/editorFigures';
import type { OpenEditor } from '../model/editorSession';
import { atListPrices, termsInEffect, totalsSettingsOf } from '../model/issuingFirm';
import { paymentsAgain } from '../model/paymentsAgain';
import type { EditorSetup } from '../model/useEditorSetup';
import { reduceEditor } from '../reducer/reduceEditor';
import type { EditorState } from '../state/editorState';
import { withQuickLine } from '../state/lineNumbers';
import { sameEditor } from '../state/sameEditor';
import { type ComputedTotals, computeTotals } from '../totals/computeTotals';
import { billLinksInput, toDocumentInput } from '../totals/toDocumentInput';
import type { DoubtfulSerial } from './doubtfulSerials';
import { type EditorSaveResult, type SaveAnswers, saveErrorOf } from './editorSaveResult';
import { runFollowUps } from './followUps';
import { cannotSaveReason, nextSaveQuestion, saveQuestionTitles } from './saveQuestions';

export const mergesSameItem = ({ docType }: EditorState, { settings }: EditorSetup): boolean =>
  settings.mergeSameItem[Gst.supplierIssued(docType) ? 'purchases' : 'sales'];

/**
 * Computes totals, loyalty points and open amount of `state`, with the current settings and records. By default,
 * `state` is the form as it is now.
 */
export function figuresOf({ store, around }: OpenEditor, state = store.getState().state): EditorFigures {
  const { setup } = around();
  const totals = computeTotals(withQuickLine(state), totalsSettingsOf(state, setup));
  return editorFigures({ ...store.getState(), state }, totals, around());
}

function refused({ store }: OpenEditor, saveError: UserMessage): SaveRefusal {
  store.setState({ saveError });
  return { ...saveError, ok: false };
}

const changedLinksOnly = (state: EditorState, baseline: EditorState | null) =>
  baseline !== null &&
  !sameEditor(state, baseline) &&
  sameEditor({ ...state, billLinks: baseline.billLinks }, baseline);

const assertNotOvertaken = (id: string, filledFrom: FilledFrom | undefined, { company }: EditorSetup) =>
  readQuery(company.db, InvoiceRepository.invoiceQuery(id), ([stored = {}]) => assertVersion(stored, filledFrom));

async function write(editor: OpenEditor, figures: EditorFigures, totals: ComputedTotals, answers: SaveAnswers) {
  const { store } = editor;
  const { stored, baseline, copiedId, linksFollow, state: typed } = store.getState();
  const { setup, numbering, placeMove } = editor.around();
  const { orgId, companyId, finalizer } = setup.company;
  const { baseCurrency, freeQty } = setup.settings;
  const { state } = figures;
  const terms = termsInEffect(state, setup);
  let input = toDocumentInput(state, {
    orgId,
    companyId,
    baseCurrency,
    freeQty,
    grandTotal: totals.grandTotal,
    docDiscount: totals.docDiscount,
    rounding: terms.rounding,
    shipping: setup.shipping,
    taxChoices: setup.taxChoices,
    roundOffAmount: totals.calc.roundOff,
    keepOpen: answers.keepOpen,
  });

  const options = stored &&
    baseline && { filledFrom: { version: stored.version, links: billLinksInput({ billLinks: stored.links }) } };
  // If linked payments and set-offs exceed the total, only an amendment unlinks the excess payments.
  const hasExcess = figures.paidUpToMinor !== null;
  if (state.invoiceId && !hasExcess && changedLinksOnly(typed, baseline)) {
    await finalizer.setBillLinks(state.invoiceId, input.billLinks ?? [], options ?? {});
    store.setState({ baseline: typed, stored: stored && { ...stored, links: state.billLinks } });
    return { ok: true, id: state.invoiceId, number: state.number ?? '' } as const;
  }

  if (state.docType !== 'expense') {
    const { invoiceId: recordId } = state;
    const taken = await numbering.take(
      { ...state, recordId },
      async () => recordId && assertNotOvertaken(recordId, options?.filledFrom, setup),
    );
    if (taken.kind === 'gap') {
      store.setState({ answers, question: { kind: 'gap' } });
      return { ok: false, message: saveQuestionTitles.gap, silent: true } as const;
    }
    if (taken.kind === 'refuse') {
      const { message, detail = null, values = {} } = taken;
      return refused(editor, { message, detail, values });
    }
    if (taken.kind === 'issue') input = { ...input, issue: taken.issue };
  }

  const {
    invoiceId: id,
    number,
    version,
    soldStays,
  } = state.invoiceId
    ? await finalizer.amendInvoice(
        state.invoiceId,
        { ...input, paidUpToMinor: figures.paidUpToMinor, placeConfirmed: placeMove?.stays === false },
        options ?? {},
      )
    : await finalizer.finalizeNew({
        ...input,
        payments: paymentsAgain(store.getState()),
        usesAdvance: figures.fromAdvanceMinor > 0n,
      });
  // Nothing that can fail may run between the write and `store.setState`, which gives the form the id of the stored
  // document. Otherwise, the next save would store a new document a second time.
  const billedPoints = {
    used: String(figures.pointsC),
    worthMinor: String(figures.pointsMinor),
    paidMinor: String(figures.payableMinor),
    earned: String(figures.earnedC),
  };
  // A return's set-off is saved only up to the return's total. The form keeps the full amount, since the next edit may
  // return more.
  const fieldsForNextEdit = state.returning ? { billLinks: typed.billLinks } : { billedPoints };
  const saved = { ...state, invoiceId: id, number, revision: state.revision + 1, terms, ...fieldsForNextEdit };
  const booked = {
    version,
    converted: stored?.converted ?? state.conversion !== null,
    payableMinor: figures.payableMinor,
    links: state.billLinks,
  };
  const nowStored = storedDocumentOf(saved, booked);
  store.setState({
    state: saved,
    baseline: saved,
    stored: nowStored,
    copiedId: null,
    settledAgain: null,
    linksFollow: linksFollow && state.returning !== null,
  });
  numbering.saved();

  const storedCustom = (stored && baseline?.custom) ?? {};
  const failed = await runFollowUps({ id, state, mode: totals.mode, storedCustom, copiedId }, setup);
  const serialNote = serialGap(state.lines, freeQty);
  const result = { ok: true, id, number, serialNote, batchNote: batchGap(state, setup.tracking.batch) } as const;
  if (!failed.includes('customValues')) return soldStays ? ({ ...result, warning: 'bs_soldStays' } as const) : result;
  // The custom values could not be written. They count as unsaved, so that the next save writes them again.
  store.setState({ baseline: { ...saved, custom: storedCustom } });
  return { ...result, warning: 'sales_savedWithoutExtras' } as const;
}

/**
 * Checks the document, asks the questions that are still open, and saves it. If it is refused, everything that was
 * typed stays in the form.
 */
export async function persist(
  editor: OpenEditor,
  answers: SaveAnswers,
  doubtful: readonly DoubtfulSerial[],
): Promise<EditorSaveResult> {
  const { store } = editor;
  const { state, attempts, scans } = store.getState();
  const around = editor.around();
  const { setup } = around;
  if (!around.ready) return { ok: false, message: 'sales_saveFailed' };
  store.setState({ attempts: attempts + 1, question: null, answers });

  const shownFigures = figuresOf(editor);
  const { first } = editorChecks(shownFigures, setup);
  // Totals are computed again after the entered line was merged into another one, because the rounding may differ by a
  // paisa.
  const withEnteredLine = reduceEditor(state, { type: 'commitQuick', merge: mergesSameItem(state, setup) });
  // If MRPs were switched off while this new document was open, its lines still have them, but no longer show them.
  const isNewBill = !state.invoiceId && !state.returning;
  const committed = atListPrices(isNewBill ? withUsedDetails(withEnteredLine, setup) : withEnteredLine, setup);
  const figures = committed === state ? shownFigures : figuresOf(editor, committed);
  const { totals } = figures;

  if (cannotSaveReason(state, setup)) return { ok: false, message: 'err_noPermission' };
  const question = first || !totals.ok ? null : nextSaveQuestion(committed, answers, around, doubtful, scans);
  if (question) {
    store.setState({ question });
    return { ok: false, message: saveQuestionTitles[question.kind], silent: true };
  }
  if (first) return { ok: false, message: first };
  if (!totals.ok) return { ok: false, message: totals.message };
  if (totals.empty) return { ok: false, message: 'sales_err_noLines' };
  if (around.notEditable) return { ok: false, message: 'sales_err_notEditable' };

  store.setState({ saving: true, saveError: null, answers: {} });
  try {
    return await write(editor, figures, totals, answers);
  } catch (error) {
    if (!isOvertaken(error)) return refused(editor, saveErrorOf(error, state.docType, state.paymentMode));
    store.setState({ overtaken: true });
    return overtaken;
  } finally {
    store.setState({ saving: false });
  }
}
