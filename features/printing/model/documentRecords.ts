import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { type ReadState, useRecordQuery } from '@/core/company/useRepoQuery';
import { AccountRepository } from '@/data/cashbank/accountRepository';
import type { Invoice, InvoiceTax } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';
import type { InvoiceSettlement } from '@/data/documents/invoiceList';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { SourceLinkRow } from '@/data/documents/linkedDocuments';
import { LedgerQueries } from '@/data/ledger/ledgerQueries';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import type { Party } from '@/data/parties/partyList';
import { PartyRepository } from '@/data/parties/partyRepository';
import { type PrintCustomValue, type PrintItemDetail, PrintingRepository } from '@/data/printing/printingRepository';
import type { Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import { Conversion } from '@/domain/documents/conversion';
import { takesPoints } from '@/domain/documents/docTypeSets';
import { SettingsRegistry, type SettingValues } from '@/domain/settings/settingsRegistry';
import { useBilledLines } from '../../shared/documents/useBilledLines';
import { type PrintShop, usePrintShop } from './printShop';
import { useGathered } from './useGathered';

/** The stored data that is needed to print one document. */
export interface DocumentRecords {
  readonly shop: PrintShop;
  readonly invoice: Invoice;
  readonly lines: readonly InvoiceLine[];
  readonly taxes: readonly InvoiceTax[];
  readonly settlement: InvoiceSettlement;
  readonly party: Party | null;
  readonly partyBalanceMinor: bigint;
  /** The custom fields of the document, its party and its items. */
  readonly customValues: readonly PrintCustomValue[];
  readonly accounts: readonly { readonly code: string; readonly name: string }[];
  /** The number of the document that each line was made from, by the line's id. */
  readonly lineSources: ReadonlyMap<string, string>;
  /** The documents that were made from this one, e.g. the bill for an order. */
  readonly madeInto: readonly SourceLinkRow[];
  readonly itemDetails: ReadonlyMap<string, PrintItemDetail>;
  readonly earnedPointsC: bigint;
  readonly availablePointsC: bigint;
}

export const printsPoints = ({ docType, partyId, refInvoiceId }: Invoice, values: SettingValues): boolean =>
  SettingsRegistry.enabled(values, 'loyalty.enabled') && Boolean(partyId) && takesPoints(docType, refInvoiceId);

/** The party of a record, and the party's balance if the company prints it. */
export function usePrintedParty(partyId: string | null | undefined, values: SettingValues) {
  const { companyId } = useCompanyData();
  const withBalance = partyId && SettingsRegistry.enabled(values, 'print.party_balance');
  return {
    party: useRecordQuery(partyId ? PartyRepository.partyQuery(partyId) : null, PartyRepository.mapPartyOrNull),
    partyBalanceMinor: useRecordQuery(
      withBalance ? LedgerQueries.partyBalanceQuery({ companyId, partyId }) : null,
      LedgerQueries.mapBalance,
    ),
  };
}

const mapAvailablePoints = (rows: Row[]) =>
  LoyaltyRepository.availableOn(LoyaltyRepository.mapPointRows(rows), todayIso());

/** Reads the data for printing a document. Reads nothing if `id` is null. */
export function useDocumentRecords(id: string | null): ReadState & {
  readonly data: Omit<DocumentRecords, 'invoice'> & { readonly invoice: Invoice | null };
} {
  const { companyId } = useCompanyData();
  const queryFor = (query: (id: string) => SqlQuery) => (id === null ? null : query(id));
  const shop = usePrintShop(id !== null);
  const invoice = useRecordQuery(queryFor(InvoiceRepository.invoiceQuery), InvoiceRepository.mapInvoiceOrNull);
  const lines = useBilledLines(id);

  const doc = invoice.data;
  const itemIds = [...new Set(lines.data.flatMap(({ itemId }) => itemId ?? []))];
  const customFieldOwners =
    doc && !lines.isLoading ? [doc.id, ...(doc.partyId ? [doc.partyId] : []), ...itemIds] : null;
  const loyaltyPartyId = doc && printsPoints(doc, shop.data.values) ? doc.partyId : null;
  const earnedPointsQuery =
    doc && loyaltyPartyId
      ? LoyaltyRepository.invoiceEarnedQuery(doc.id, doc.docType === 'sale' ? 'earn' : 'revert')
      : null;
  return useGathered({
    shop,
    invoice,
    lines,
    taxes: useRecordQuery(queryFor(InvoiceRepository.taxesQuery), InvoiceRepository.mapTaxes),
    settlement: useRecordQuery(
      doc?.status === 'draft' ? null : queryFor(InvoiceRepository.settlementQuery),
      InvoiceRepository.mapSettlement,
    ),
    ...usePrintedParty(doc?.partyId, shop.data.values),
    customValues: useRecordQuery(
      customFieldOwners && PrintingRepository.customValuesQuery(...customFieldOwners),
      PrintingRepository.mapCustomValues,
    ),
    accounts: useRecordQuery(
      doc?.docType === 'expense' ? AccountRepository.accountsQuery(companyId) : null,
      AccountRepository.mapAccounts,
    ),
    lineSources: useRecordQuery(queryFor(InvoiceRepository.lineSourcesQuery), InvoiceRepository.mapLineSources),
    madeInto: useRecordQuery(
      doc && Conversion.isSource(doc.docType) ? InvoiceRepository.sourceLinksQuery([doc.id]) : null,
      InvoiceRepository.mapSourceLinks,
    ),
    itemDetails: useRecordQuery(
      itemIds.length > 0 ? PrintingRepository.itemDetailsQuery(itemIds) : null,
      PrintingRepository.mapItemDetails,
    ),
    earnedPointsC: useRecordQuery(earnedPointsQuery, LoyaltyRepository.mapPointsC),
    availablePointsC: useRecordQuery(
      loyaltyPartyId ? LoyaltyRepository.balanceQuery(loyaltyPartyId) : null,
      mapAvailablePoints,
    ),
  });
}
