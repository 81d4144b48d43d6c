import { useMemo, useRef } from 'react';
import { useStore } from 'zustand';
import { usePrefs } from '@/core/app/accessors';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms, useMultiFirm } from '@/core/company/firms';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import { ChequeRepository } from '@/data/cashbank/chequeRepository';
import { paymentKinds } from '@/data/finalizer/kinds';
import { discountsInCreditQuery, mapDiscounts } from '@/data/payments/discounts';
import { offsetMinor, owesOldBalance } from '@/domain/payments/partyAccount';
import { useLastPaymentType } from '../../cashbank/banks/lastPaymentType';
import { useBankAccounts } from '../../cashbank/banks/useBankAccounts';
import { usePostDatedCheques } from '../../cashbank/cheques/postDatedCheques';
import { useBillNumbering } from '../../documents/numbering/useBillNumbering';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useLockedDay } from '../../shared/editing/lockedDay';
import { useEditorExit } from '../../shared/editing/useEditorExit';
import { tabModeFor } from '../../shared/editorTabs/editorTabRules';
import { usePartySearch } from '../../shared/parties/usePartySearch';
import { addedLater } from '../../shared/payments/addedLater';
import { receiptModeOption, receiptModeOptions } from '../../shared/payments/paymentModes';
import { amountView } from '../../shared/values/amounts';
import { useBranches } from '../../stock/godowns/useBranches';
import { usePaymentAccess } from '../usePaymentAccess';
import { aboveOwed, billsElsewhere, isOpenElsewhere, owedView } from './owedView';
import { receivedMinor, summarizePayment } from './paymentAmounts';
import { paymentFormActions } from './paymentFormActions';
import { paymentSaveActions } from './paymentSaveActions';
import { openPayment, type PaymentEditorOptions, type PaymentSurroundings, paymentChanged } from './paymentSession';
import { blankPayment, type PaymentEditorTarget, paymentChequeLock, paymentFirm, paymentTitle } from './paymentState';
import { usePaymentBills, usePaymentLoading, usePaymentSeeding } from './usePaymentSeeding';
import { type PaymentErrorKey, type PaymentRowField, validatePayment } from './validatePayment';

export const paymentEditorShortcuts = [
  'doc.finalize',
  'record.save',
  'payment.autoLink',
  'doc.firm',
  'editorTabs.fullscreen',
] as const;

export type PaymentEditorModel = ReturnType<typeof usePaymentEditor>;

const none: never[] = [];

/**
 * Creates the editor of a payment. Another target gets a new editor, so that nothing of the previous payment remains.
 */
function useOpenPayment({ id, kind = 'in', partyId, invoiceId }: PaymentEditorTarget) {
  const around = useRef<PaymentSurroundings | null>(null);
  const { initial } = useLastPaymentType(paymentKinds[kind].docType);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the remembered way of paying counts only at the start
  return useMemo(() => {
    const state = blankPayment({ kind, branchId: '', today: todayIso(), ...initial });
    const editor = openPayment({ id, partyId, invoiceId }, state, () => around.current as PaymentSurroundings);
    return { editor, around, form: paymentFormActions(editor), saves: paymentSaveActions(editor) };
  }, [id, kind, partyId, invoiceId]);
}

/**
 * The editor for payments received and made. Its actions are the same functions in every render, so that a keystroke
 * redraws only what it changes.
 */
export function usePaymentEditor(target: PaymentEditorTarget, options: PaymentEditorOptions) {
  const t = useT();
  const company = useCompanyData();
  const { editor, around, form, saves } = useOpenPayment(target);
  const session = useStore(editor.store);
  const { state, baseline, judged } = session;
  const { kind, firmId, paymentId } = state;
  const { docType } = paymentKinds[kind];
  const { isNew } = editor;
  const unsaved = isNew && paymentId === null;
  const ready = isNew || paymentId !== null;

  const access = usePaymentAccess(kind);
  const { firms, inEffect } = useFirms();
  const multiFirm = useMultiFirm();
  const { godowns, linkPayments } = useSaleSettings();
  const branches = useBranches();
  const banks = useBankAccounts();
  const lastType = useLastPaymentType(docType);
  const { notFound, notEditable, storedDate, ...loading } = usePaymentLoading(editor, target.id, ready);
  const seeding = usePaymentSeeding(editor, target, session, {
    branchId: (branches.all.find(({ isDefault }) => isDefault) ?? branches.all[0])?.id,
    bankAccountId: lastType.defaultBankId,
  });
  const open = usePaymentBills(editor, session);
  const discounts = useRecordQuery(
    state.partyId && open.standing.owedMinor > 0n
      ? discountsInCreditQuery(state.partyId, kind === 'in' ? 'out' : 'in')
      : null,
    mapDiscounts,
  );
  const closed = useRecordQuery(paymentId ? ChequeRepository.closedQuery(paymentId) : null, ChequeRepository.mapClosed);
  const parties = usePartySearch(session.partySearch, kind === 'out' ? 'supplier' : null);
  const numbering = useBillNumbering({ active: ready, firmId, docType, docDate: state.payDate, recordId: paymentId });
  const lockedDay = useLockedDay()(storedDate);
  const isDirty = paymentChanged({ state, baseline });
  const exit = useEditorExit(isDirty, options.onClose);
  const ofOtherFirm = (firmId !== '' && firmId !== inEffect?.id) || isOpenElsewhere(open.account.data, inEffect?.id);
  const firm = paymentFirm({
    // Money of another firm could otherwise not be settled while Multi Firm is off.
    multiFirm: multiFirm || ofOtherFirm,
    firms: firms.length,
    isNew: unsaved,
    fromBill: seeding.fromBill,
  });
  around.current = {
    company,
    access,
    firms,
    firmLocked: firm.locked,
    multiFirm,
    lastType,
    open: open.bills && { of: state, bills: open.bills },
    notEditable,
    numbering,
    exit,
    options,
  };

  const bills = open.bills ?? none;
  const summary = useMemo(() => summarizePayment(state, bills), [state, bills]);
  const check = useMemo(() => (judged ? validatePayment(state, bills, access) : null), [judged, state, bills, access]);
  const error = (key: PaymentErrorKey) => check?.errors[key] ?? null;
  const title = paymentTitle(state, t);
  const { error: loadError, retry } = allReads(loading.read, seeding.read, branches, banks, open.account, discounts);
  const { box, notice, settled, online, gap } = numbering;
  const { answerGap, confirm, overtaken, ...saveActions } = saves;
  const mayOpen = isNew ? access.canCreate : access.canAmend;

  return {
    kind,
    direction: kind === 'out' ? ('paid' as const) : ('received' as const),
    isNew,
    ready,
    notFound,
    notEditable,
    /**
     * Whether to show the payment's page instead of the form, because the payment is in a locked period. False once the
     * user has changed something, since the changes would disappear.
     */
    lockedDay: !isDirty && lockedDay !== null,
    loadError,
    retry,
    /**
     * Whether the user may not open this form. False until the kind of payment is known, since the rights depend on it.
     */
    forbidden: ready && !seeding.pending && !mayOpen,
    title,
    revision: session.revision,
    state,
    takesNumber: numbering.takes,
    number: numbering.takes ? numbering.number : state.number,
    numbering: { box, notice, settled, online, gap, answerGap },
    firm: { id: firmId, current: firms.find(({ id }) => id === firmId) ?? null, options: firms, ...firm },
    branches: godowns && branches.all.length > 1 ? branches.all : none,
    chequeLock: paymentChequeLock(state, closed.data),

    partySearchOpen: session.partySearch !== null,
    partySearch: session.partySearch ?? '',
    partyRows: parties.data,
    partyFetching: parties.isFetching,
    partyError: parties.error,
    retryParties: parties.retry,

    modes: receiptModeOptions,
    mode: receiptModeOption(state.mode),
    bankAccounts: banks.accounts,
    bankAccountsLoading: banks.isLoading,
    bankAccount: banks.accounts.find(({ id }) => id === state.bankAccountId) ?? null,
    moreRows: state.moreRows,
    postDated: usePostDatedCheques().on,

    bills,
    billsLoading: open.read.isLoading,
    billsError: open.read.error,
    retryBills: open.read.retry,
    rows: summary.rows,
    totals: {
      amount: amountView(summary.amountMinor ?? 0n),
      discount: amountView(summary.discountMinor),
      total: amountView(summary.totalMinor),
      linked: amountView(summary.linkedMinor),
      unused: amountView(summary.unusedMinor),
      toReceive: amountView(summary.toReceiveMinor),
    },
    owed: owedView(open.standing),
    /** Whether the party's credit could be set off against its bills if the settings allowed it. */
    needsSetOff: !linkPayments && offsetMinor(open.account.data, kind) > 0n,
    /** Discounts that the owed amount may contain, although nobody paid them. */
    discounts: discounts.data.map(({ number, discountMinor }) => ({ number, amount: amountView(discountMinor).text })),
    aboveOwed: aboveOwed(open.standing, summary.totalMinor),
    owesOldBalance: owesOldBalance(open.account.data, kind),
    otherFirms: billsElsewhere(open.account.data, kind, firmId, firms),
    addedOn: paymentId && addedLater(state.payDate, receivedMinor(baseline) ?? 0n, receivedMinor(state) ?? 0n),
    amountOf: amountView,

    error,
    payRowError: (key: string, field: PaymentRowField) => error(`pay:${key}:${field}`),
    rowError: (invoiceId: string) => error(`row:${invoiceId}`),
    hasVisibleErrors: check?.blocking ?? false,
    isDirty,
    canSave: paymentId && isDirty ? access.canAmend : mayOpen,
    saving: session.saving,
    saveError: session.saveError,
    overtaken: session.overtaken ? overtaken : null,
    confirm: { open: exit.asking, name: title, ...confirm },

    presentation: useLayoutClass() === 'compact' ? ('page' as const) : ('tab' as const),
    tabMode: usePrefs((prefs) => tabModeFor('payment', prefs.editorTabModes)),
    shortcutIds: paymentEditorShortcuts,

    ...form,
    ...saveActions,
  };
}
