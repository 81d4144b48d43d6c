import { useMemo, useRef } from 'react';
import { useStore } from 'zustand';
import { usePrefs } from '@/core/app/accessors';
import { allReads } from '@/core/company/useRepoQuery';
import { type MessageId, type T, useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { snackbar } from '@/ui/sheets/snackbar';
import { maySeePrices } from '../../shared/documents/docFamily';
import { termForDueDate } from '../../shared/documents/paymentTerms';
import { useLockedDay } from '../../shared/editing/lockedDay';
import { useEditorExit } from '../../shared/editing/useEditorExit';
import { tabModeFor } from '../../shared/editorTabs/editorTabRules';
import { amountIfAny } from '../../shared/values/amounts';
import { useLinkPayment } from '../links/useLinkPayment';
import { useBillNumbering } from '../numbering/useBillNumbering';
import { editorActions } from './actions/editorActions';
import type { EditorOptions, EditorTarget } from './editorTarget';
import { useLoading } from './loading/useLoading';
import { modeLockReason, partyLockReason } from './model/editorDispatch';
import { createOpenEditor, type EditorSurroundings } from './model/editorSession';
import { withKeptFields } from './model/keptFields';
import { usePlaceMove } from './model/placeMove';
import { unlinkedDiscounts } from './model/unlinkedDiscounts';
import { useEditorSetup } from './model/useEditorSetup';
import { cannotSaveReason } from './saving/saveQuestions';
import { editorTitle, takesReceived } from './state/editorRules';
import type { EditorState } from './state/editorState';
import { isLiveLine } from './state/lineNumbers';
import { sameEditor } from './state/sameEditor';
import { formGroups } from './view/formGroups';
import {
  chargeRows,
  creditWarningOf,
  lacksGstin,
  loyaltyGroup,
  moneyDates,
  receivedGroup,
  roundOffGroup,
  summaryGroup,
} from './view/moneyGroups';
import { useEditorFigures } from './view/useEditorFigures';
import { useEditorRecords } from './view/useEditorRecords';
import { useEditorSearches } from './view/useEditorSearches';
import { useBatchSerial, useLineChoices } from './view/useLineChoices';
import { useNamesakes } from './view/useNamesakes';
import { useUnchanged } from './view/useUnchanged';

export const documentEditorShortcuts = [
  'doc.finalize',
  'record.save',
  'sale.focusItem',
  'sale.addRow',
  'doc.firm',
  'editorTabs.fullscreen',
] as const;

export type DocumentEditor = ReturnType<typeof useDocumentEditor>;

function titlesOf(state: EditorState, isNew: boolean, t: T) {
  const textOf = (id: MessageId) => t(id, {});
  const name = editorTitle(state, textOf);
  const nameless = isNew && !state.partyName.trim() && !state.billingName.trim();
  const type = textOf(DocTypeSpecs.of(state.docType).titleId as MessageId);
  return { name, title: nameless ? t('sales_new', { type }) : name };
}

/** Creates a new editor for each target, so that nothing of the former document is left. */
function useOpenEditor({ edit: _, ...target }: EditorTarget) {
  const around = useRef<EditorSurroundings | null>(null);
  const opened = useUnchanged(target);
  return useMemo(() => {
    const editor = createOpenEditor(opened.docType, () => around.current as EditorSurroundings);
    return { editor, actions: editorActions(editor), around };
  }, [opened]);
}

/**
 * The editor for all sales, purchase and expense documents. Groups of fields that did not change stay the same objects,
 * so that memoized components are not rendered again after each key press.
 */
export function useDocumentEditor(target: EditorTarget, options: EditorOptions) {
  const t = useT();
  const { editor, actions, around } = useOpenEditor(target);
  const session = useStore(editor.store);
  const { docType, firmId, docDate, invoiceId } = session.state;
  const { setup: company, read } = useEditorSetup(docType);
  const setup = withKeptFields(company, session);
  const records = useEditorRecords(session, setup);
  const { pointsBalance, advanceMinor, paymentLinkedMinor, linkedReturns, notEditable, rules, returnedGoods } = records;
  const lockedDay = useLockedDay()(records.storedDate);
  const loading = useLoading(editor, target, session, { setup, read: allReads(read, records.read) });
  const placeMove = usePlaceMove(editor, session, records);
  const { lineViews, ...computed } = useEditorFigures(session, setup, records);
  const { figures, checks, errors, show, lineTotal } = computed;
  const { state } = figures;

  const loaded = session.load === 'loaded';
  const isNew = loaded ? invoiceId === null : !target.id;
  const numbered = loaded && docType !== 'expense';
  const numbering = useBillNumbering({ active: numbered, firmId, docType, docDate, recordId: invoiceId });
  const isDirty = session.baseline !== null && !sameEditor(session.state, session.baseline);
  const exit = useEditorExit(isDirty, options.onClose);
  const dismissedHints = usePrefs((prefs) => prefs.dismissedHints);
  const dismissHint = usePrefs((prefs) => prefs.dismissHint);
  const presentation = useLayoutClass() === 'compact' ? 'page' : 'tab';
  around.current = {
    ready: loading.ready,
    setup,
    pointsBalance,
    advanceMinor,
    discountMinor: records.discountMinor,
    rules,
    returnedGoods,
    paymentLinkedMinor,
    linkedReturns,
    notEditable,
    serviceMs: records.serviceMs,
    dismissedHints,
    dismissHint,
    numbering,
    placeMove,
    exit,
    options,
    presentation,
    tellTooLate: (names) =>
      snackbar.show(t('sales_scannedTooLate', { names: names.join(', ') }), { tone: 'danger', stays: true }),
  };

  const linkPayment = useLinkPayment({
    enabled:
      (setup.settings.linkPayments || session.state.billLinks.length > 0) && takesReceived(state) && !notEditable,
    billId: invoiceId,
    isNew,
    docType,
    partyId: state.partyId,
    partyName: state.partyName,
    firmId,
    totalMinor: figures.payable ? figures.payableMinor : 0n,
    onBillMinor: figures.onBillMinor,
    paymentLinkedMinor,
    links: state.billLinks,
    onDone: actions.setBillLinks,
  });

  const drawing = { session, setup, records, actions, ...computed };
  const { expenseRows, ...searches } = useEditorSearches(session, setup);
  const { name, title } = titlesOf(state, isNew, t);
  const { box, notice, settled, online, gap } = numbering;
  const groups = useUnchanged({
    ...formGroups(drawing),
    summary: summaryGroup(drawing),
    roundOffBox: roundOffGroup(drawing),
    loyalty: loyaltyGroup(drawing),
    creditWarning: creditWarningOf(drawing),
    lacksGstin: lacksGstin(drawing),
    /** The party's advance, which a new bill can use. */
    advance: amountIfAny(records.advanceMinor),
    received: receivedGroup(drawing),
    moneyDates: moneyDates(drawing),
    freed: unlinkedDiscounts(records.receipts, 0n).length > 0 ? null : amountIfAny(figures.freedMinor),
    charges: chargeRows(drawing),
    expenseItems: { rows: expenseRows, pick: actions.pickExpenseItem },
    numbering: { box, notice, settled, online, gap, answerGap: actions.answerGap },
    confirm: {
      open: exit.asking,
      name,
      cancel: actions.keepEditing,
      discard: actions.discard,
      save: actions.saveUnsaved,
    },
  });
  const { question, attempts } = session;
  const lockReason = partyLockReason(session, records);
  const takesParty = isNew && show.billingName && !lockReason;
  const namesakes = useNamesakes(setup.company.companyId, takesParty ? state.billingName : '');
  const shownFromBooks = Boolean(target.id || target.from || target.returnOf || target.copyOf);
  const hidesPrices = shownFromBooks && !maySeePrices(setup.can, docType);
  const cannotSave = loaded ? (hidesPrices ? 'err_noPermission' : cannotSaveReason(state, setup)) : null;
  const { paymentTerms } = setup.settings;
  // Only a document that was opened from the database waits for its stored record. After the first save of a new
  // document, the form must stay visible while the record is read.
  const ready = loading.ready && !(records.storedLoading && target.id);

  return {
    ...groups,
    ...searches,
    ...useLineChoices(drawing),
    ...loading,
    ready,
    spec: DocTypeSpecs.of(docType),
    isNew,
    isCopy: isNew && (loaded ? session.copiedId !== null : Boolean(target.copyOf)),
    notFound: session.load === 'missing' || records.deleted,
    notEditable,
    /**
     * Whether to show the stored document instead of the form, because its date is in a locked period. False while the
     * form has unsaved changes, which would disappear with the form.
     */
    lockedDay: !isDirty && lockedDay !== null,
    revision: session.revision,
    title,
    state,
    isDirty,
    takesNumber: numbering.takes,
    number: numbering.takes ? (numbering.number ?? state.number) : state.number,
    numberUnavailable: false,
    conversion: state.conversion,
    show,
    totals: figures.totals,
    lineViews,
    lineTotal,
    quick: state.quick,
    quickIsLive: isLiveLine(state.quick),
    lineIsLive: isLiveLine,
    itemDisplay: session.itemDisplay,
    batchSerial: useBatchSerial(drawing),
    linkPayment,

    party: records.party,
    /** Set if the party's GSTIN was corrected to one of another state since the document was saved. */
    placeMove,
    namesakes,
    pointsBalance,
    partyLocked: lockReason !== null,
    partyLockReason: lockReason,
    /** Why the switch between cash and credit is disabled. Null if it is not. */
    modeLockReason: modeLockReason(state),
    branches: setup.branches,
    taxGroups: records.taxGroups,
    customDefs: setup.customDefs,
    termsChoices: records.termsChoices,
    paymentTerms,
    paymentTerm: termForDueDate(paymentTerms, docDate, state.dueDate),

    editorChecks: checks,
    error: errors.error,
    lineError: errors.lineError,
    hasVisibleErrors: attempts > 0 && checks.blocking,
    attempts,
    canSave: loading.ready && cannotSave === null,
    /** Why the user may not save. Null if they may, or while the document is loading. */
    cannotSave,
    saving: session.saving,
    /** Whether goods for the next bill were scanned already. The save buttons then save the next bill. */
    nextScanned: session.nextBill === 'scanned',
    saveError: session.saveError,
    scansPrompt: question?.kind === 'scans' ? question : null,
    clockPrompt: question?.kind === 'clock' ? question : null,
    unpricedPrompt: question?.kind === 'unpriced' ? question : null,
    serialsPrompt: question?.kind === 'serials' ? question : null,
    lowStockPrompt: question?.kind === 'lowStock' ? question : null,
    partialPrompt: question?.kind === 'partial',
    overtaken: session.overtaken ? actions.overtaken : null,

    presentation,
    tabMode: usePrefs((prefs) => tabModeFor('sale', prefs.editorTabModes)),
    shortcutIds: documentEditorShortcuts,

    ...actions.plain,
  };
}
