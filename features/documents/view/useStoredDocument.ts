import { useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { AccountRepository } from '@/data/cashbank/accountRepository';
import { mapReturns, returnedLinesQuery, returnsQuery } from '@/data/documents/billReturns';
import { InvoiceRepository as Invoices } from '@/data/documents/invoiceRepository';
import { mapWaitingAdvances, waitingAdvancesQuery } from '@/data/documents/linkedDocuments';
import { PartyRepository } from '@/data/parties/partyRepository';
import { billReceiptsQuery, mapBillReceipts } from '@/data/payments/allocations';
import { mapPartyAccount, partyAccountQuery } from '@/data/payments/partyAccount';
import type { SqlQuery } from '@/data/store/sql';
import { Conversion } from '@/domain/documents/conversion';
import type { DocType } from '@/domain/documents/documentTypes';
import { usableMinor } from '@/domain/payments/partyAccount';
import { docFamily } from '../../shared/documents/docFamily';
import { useBilledLines } from '../../shared/documents/useBilledLines';

export type WatchedDocument = NonNullable<ReturnType<typeof useStoredDocument>['doc']>;

/**
 * A document with the records that its page shows, kept up to date. `doc` is null until all of it is loaded. With null
 * for the id, nothing is read.
 */
export function useStoredDocument(id: string | null) {
  const { companyId } = useCompanyData();
  const withId = (query: (id: string) => SqlQuery) => (id ? query(id) : null);
  const head = useRecordQuery(withId(Invoices.invoiceQuery), Invoices.mapInvoiceOrNull);
  const lines = useBilledLines(id);
  const receipts = useRecordQuery(withId(billReceiptsQuery), mapBillReceipts);
  const billLinks = useRecordQuery(withId(Invoices.billLinksQuery), Invoices.mapBillLinks);
  const settlement = useRecordQuery(withId(Invoices.settlementQuery), Invoices.mapSettlement);
  const revisions = useRecordQuery(withId(Invoices.revisionsQuery), Invoices.mapRevisions);

  // Waits until the document's type is known. With a wrong type, this query would find no row, and the document would
  // count as missing.
  const invoice = head.data;
  const rows = useRecordQuery(
    invoice && Invoices.invoicesQuery({ companyId, docType: invoice.docType as DocType, id, limit: 1 }),
    Invoices.mapRows,
  );
  const party = useRecordQuery(
    invoice?.partyId ? PartyRepository.partyQuery(invoice.partyId) : null,
    PartyRepository.mapPartyOrNull,
  );
  const accounts = useRecordQuery(
    invoice?.expenseAccountCode ? AccountRepository.accountsQuery(companyId) : null,
    AccountRepository.mapAccounts,
  );
  const debtor = invoice?.paymentMode === 'credit' ? invoice.partyId : null;
  const { paymentKind } = docFamily(invoice?.docType ?? 'sale');
  const account = useRecordQuery(debtor ? partyAccountQuery(debtor) : null, mapPartyAccount);
  const orders = useRecordQuery(debtor ? waitingAdvancesQuery(invoice?.id ?? '') : null, mapWaitingAdvances);
  const sourceLinks = useRecordQuery(
    invoice && Conversion.isSource(invoice.docType) ? Invoices.sourceLinksQuery([invoice.id]) : null,
    Invoices.mapSourceLinks,
  );

  const returns = useRecordQuery(withId(returnsQuery), mapReturns);
  const returned = useRecordQuery(withId(returnedLinesQuery), Invoices.mapLines);

  const read = allReads(
    head,
    lines,
    receipts,
    billLinks,
    settlement,
    revisions,
    rows,
    party,
    accounts,
    account,
    orders,
    sourceLinks,
    returns,
    returned,
  );
  const loadedInvoice = read.isLoading || read.error ? null : invoice;
  const doc = useMemo(
    () =>
      loadedInvoice && {
        invoice: loadedInvoice,
        lines: lines.data,
        /** The document as a row of its list. Null if lists leave it out, e.g. a draft. */
        row: rows.data[0] ?? null,
        party: party.data,
        /** The category's name on an expense. Empty on any other document. */
        category:
          accounts.data.find(({ code }) => code === loadedInvoice.expenseAccountCode)?.name ??
          loadedInvoice.expenseAccountCode,
        receipts: receipts.data,
        billLinks: billLinks.data,
        overMinor: settlement.data.overMinor,
        /** The part of the party's advance that can settle this bill. */
        usableMinor: usableMinor(account.data, paymentKind, loadedInvoice.firmId),
        /** The party's balance. Read only for a document on credit, and otherwise 0. */
        partyBalanceMinor: account.data.balanceMinor,
        waitingAdvances: orders.data,
        sourceLinks: sourceLinks.data,
        revisions: revisions.data,
        returns: returns.data,
        returned: returned.data,
      },
    [
      loadedInvoice,
      lines.data,
      rows.data,
      party.data,
      accounts.data,
      receipts.data,
      billLinks.data,
      settlement.data,
      account.data,
      paymentKind,
      orders.data,
      sourceLinks.data,
      revisions.data,
      returns.data,
      returned.data,
    ],
  );
  return { ...read, doc };
}
