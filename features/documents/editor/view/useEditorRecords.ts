import { useMemo } from 'react';
import { allReads, useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { AccountRepository } from '@/data/cashbank/accountRepository';
import { ChequeRepository } from '@/data/cashbank/chequeRepository';
import { TaxRepository } from '@/data/company/taxRepository';
import { InvoiceRepository as Invoices } from '@/data/documents/invoiceRepository';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { PartyRateRepository } from '@/data/parties/partyRateRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { billDiscountsQuery, mapBillDiscounts } from '@/data/payments/discounts';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import { PaymentRepository } from '@/data/payments/paymentRepository';
import { mapServiceTime, serviceTimeQuery } from '@/data/store/serviceTime';
import { moneyWay } from '@/domain/documents/docTypeSets';
import { Numbering } from '@/domain/numbering/numbering';
import { Loyalty } from '@/domain/parties/loyalty';
import { discountLeftMinor, spareMinor } from '@/domain/payments/partyAccount';
import { isRealDay } from '@/domain/shared/dateShape';
import { expenseCategories } from '../../../cashbank/expenses/expenseCategories';
import { isReturn } from '../../../shared/documents/docFamily';
import { useSettled } from '../../../shared/lists/useSettled';
import { termsFor } from '../../settings/docTermRules';
import { useDocumentRules } from '../../useDocumentRules';
import { rateSideOf } from '../loading/partyRates';
import { linkedOn, loyaltyApplies } from '../model/editorFigures';
import type { EditorSession } from '../model/editorSession';
import { mayLinkPayments, paymentsAgain } from '../model/paymentsAgain';
import type { EditorSetup } from '../model/useEditorSetup';
import { linesWithReturns } from '../returns/returnedGoods';
import type { EditorState } from '../state/editorState';

/**
 * Reads the stored document and the records that refer to it, and keeps them up to date: other devices and screens may
 * change them while the document is open here.
 */
function useStoredRecords(id: string | null) {
  const invoice = useRecordQuery(id ? Invoices.invoiceQuery(id) : null, Invoices.mapInvoiceOrNull);
  const receipts = useRecordQuery(
    id ? PaymentRepository.billReceiptsQuery(id) : null,
    PaymentRepository.mapBillReceipts,
  );
  const links = useRecordQuery(id ? Invoices.billLinksQuery(id) : null, Invoices.mapBillLinks);
  const cheques = useRecordQuery(id ? ChequeRepository.closedQuery(id) : null, ChequeRepository.mapClosed);
  const rules = useDocumentRules(id);
  const linkedReturns = useMemo(
    () => new Set(links.data.flatMap(({ invoiceId, docType }) => (isReturn(docType) ? invoiceId : []))),
    [links.data],
  );
  return {
    rules,
    invoice: invoice.data,
    read: allReads(invoice, receipts, links, cheques, rules.read),
    storedLoading: invoice.isLoading || receipts.isLoading || cheques.isLoading || rules.read.isLoading,
    deleted: id !== null && !invoice.isLoading && !invoice.error && !invoice.data,
    notEditable: invoice.data !== null && !rules.read.isLoading && !rules.editable,
    storedDate: invoice.data?.docDate ?? null,
    receipts: receipts.data,
    paymentLinkedMinor: linkedOn(receipts.data),
    linkedReturns,
    hasHistory: receipts.data.length > 0 || links.data.length > 0,
    closedCheques: cheques.data,
  };
}

/** The party's advance that a new bill can use. A stored bill has "Use Advance" on its own page. */
function useAdvance(session: EditorSession, setup: EditorSetup) {
  const { invoiceId, partyId, docType, firmId, billLinks } = session.state;
  const way = moneyWay(docType);
  const isNeeded = invoiceId === null && partyId && mayLinkPayments(docType, setup);
  const account = useRecordQuery(isNeeded ? partyAccountQuery(partyId) : null, mapPartyAccount);
  const linkedMinor = linkedOn(billLinks) + linkedOn(paymentsAgain(session));
  return { account, advanceMinor: spareMinor(account.data, way, firmId, linkedMinor) };
}

/**
 * The discounts of the payments that settle the bill of a return. The customer or the shop never paid them, so a full
 * refund leaves them out.
 */
function useDiscounts({ docType, refInvoiceId, invoiceId, partyId, firmId }: EditorState) {
  const read = useRecordQuery(
    isReturn(docType) && refInvoiceId ? billDiscountsQuery(refInvoiceId, invoiceId) : null,
    mapBillDiscounts,
  );
  const { discounts } = read.data;
  const account = useRecordQuery(discounts.length > 0 && partyId ? partyAccountQuery(partyId) : null, mapPartyAccount);
  const way = docType === 'credit_note' ? 'in' : 'out';
  return {
    read: allReads(read, account),
    discounts,
    discountMinor: discountLeftMinor(account.data, way, firmId, read.data),
  };
}

function usePartyRecords(session: EditorSession, setup: EditorSetup) {
  const { state, party: pickedParty, lastRealDate } = session;
  const { companyId } = setup.company;
  const { partyId } = state;
  const live = useRecordQuery(partyId ? PartyRepository.partyQuery(partyId) : null, PartyRepository.mapPartyOrNull);
  const party = live.data ?? (pickedParty?.id === partyId ? pickedParty : null);
  const balance = useRecordQuery(
    partyId && setup.creditLimit && party?.creditLimitMinor != null
      ? LedgerQueries.partyBalanceQuery({ companyId, partyId })
      : null,
    LedgerQueries.mapBalance,
  );
  const points = useRecordQuery(
    partyId && loyaltyApplies(state, setup) ? LoyaltyRepository.balanceQuery(partyId, state.invoiceId) : null,
    LoyaltyRepository.mapPointRows,
  );
  const day = isRealDay(state.docDate) ? state.docDate : lastRealDate;
  const pointsBalance = useMemo(() => Loyalty.spendable(points.data, day), [points.data, day]);
  const { account, advanceMinor } = useAdvance(session, setup);
  const read = allReads(live, balance, points, account);
  return { read, party, balanceMinor: balance.data, pointsBalance, advanceMinor };
}

function useDuplicateBill(state: EditorState, { company, settings }: EditorSetup) {
  const { docType, partyId, docDate, invoiceId: excludeId } = state;
  const typed = state.supplierBillNo.trim();
  const supplierBillNo = useSettled(typed);
  const isNeeded = docType === 'purchase' && partyId && typed && typed === supplierBillNo && isRealDay(docDate);
  const fy = isNeeded ? Numbering.fiscalYear(docDate, settings.fyStartMonth) : '';
  const { companyId } = company;
  const query = isNeeded
    ? Invoices.duplicateSupplierBillQuery({ companyId, partyId, fy, supplierBillNo, excludeId })
    : null;
  return useRecordQuery(query, Invoices.mapDuplicateBills);
}

/**
 * Finds the stored bill whose number was typed on a return. The form then suggests converting that bill instead: a
 * return without a link to its bill has today's prices.
 */
function useBillOfNumber(state: EditorState, { company }: EditorSetup) {
  const { docType, partyId, firmId, refInvoiceId } = state;
  const typed = state.refInvoiceNumber.trim();
  const number = useSettled(typed);
  const isNeeded = isReturn(docType) && partyId && !refInvoiceId && typed && typed === number;
  const { companyId } = company;
  const billType = docType === 'credit_note' ? 'sale' : 'purchase';
  return useRecordQuery(
    isNeeded ? Invoices.billOfNumberQuery({ companyId, partyId, firmId }, billType, number) : null,
    Invoices.mapDuplicateBills,
  );
}

function useChoices({ docType }: EditorState, { company: { companyId } }: EditorSetup) {
  const accounts = useRepoQuery(
    docType === 'expense' ? AccountRepository.accountsQuery(companyId) : null,
    AccountRepository.mapAccounts,
  );
  const terms = useRepoQuery(Invoices.docTermsQuery(companyId), Invoices.mapDocTerms);
  return {
    read: allReads(accounts, terms),
    taxGroups: useRepoQuery(TaxRepository.groupsQuery(companyId), TaxRepository.mapGroups).data,
    categories: useMemo(
      () => expenseCategories(accounts.data, new Map()).filter(({ system }) => !system),
      [accounts.data],
    ),
    termsChoices: useMemo(() => termsFor(terms.data, docType), [terms.data, docType]),
  };
}

/** The party's last prices, which the list of items shows. Read only while that list is open. */
function useItemRates({ state, itemSearch }: EditorSession, setup: EditorSetup) {
  const side = itemSearch === null ? null : rateSideOf(state, setup);
  const query = side && PartyRateRepository.ratesQuery(setup.company.companyId, state.partyId, side);
  return useRecordQuery(query, PartyRateRepository.mapRates).data;
}

export type EditorRecords = ReturnType<typeof useEditorRecords>;

/** The stored records that the editor needs about this document and its party, kept up to date. */
export function useEditorRecords(session: EditorSession, setup: EditorSetup) {
  const stored = useStoredRecords(session.state.invoiceId);
  const { baseline, settledAgain } = session;
  const { returnedQtys } = stored.rules;
  const returnedGoods = useMemo(() => linesWithReturns(baseline, returnedQtys), [baseline, returnedQtys]);
  const party = usePartyRecords(session, setup);
  const { read: discountsRead, ...discounts } = useDiscounts(session.state);
  const choices = useChoices(session.state, setup);
  const duplicates = useDuplicateBill(session.state, setup);
  const billsOfNumber = useBillOfNumber(session.state, setup);
  const itemRates = useItemRates(session, setup);
  const { companyId, deviceId } = setup.company;
  const serviceTime = useRepoQuery(
    session.state.invoiceId ? null : serviceTimeQuery(companyId, deviceId),
    mapServiceTime,
  );
  return {
    itemRates,
    returnedGoods,
    ...stored,
    ...(settledAgain && {
      paymentLinkedMinor: linkedOn(paymentsAgain(session)),
      linkedReturns: settledAgain.returnIds,
    }),
    ...party,
    ...discounts,
    ...choices,
    duplicateBill: duplicates.data[0] ?? null,
    billIsStored: billsOfNumber.data.length > 0,
    serviceMs: serviceTime.data,
    /**
     * Includes the errors of these queries. Otherwise, after a failed query, the form would look as if there were no
     * payments or debts. `isLoading` is false, so that the document opens without waiting for these queries.
     */
    read: {
      ...allReads(stored.read, party.read, discountsRead, choices.read, duplicates, billsOfNumber),
      isLoading: false,
    },
  };
}
