import { type CustomValueInput, writeCustomValue } from '../company/customValue';
import {
  NUMBERING_DEVICES_SQL,
  type NumberingDevice,
  toNumberingDeviceRow,
} from '../finalizer/numbering/numberingDevices';
import type { Row } from '../store/database';
import { Repository } from '../store/repository';
import { deleteRow, updateRow } from '../store/rowStamp';
import type { SqlQuery } from '../store/sql';
import { mapRowCount } from '../store/window';
import {
  addDocPrefix,
  type DocPrefixInput,
  docPrefixesQuery,
  mapDocPrefixes,
  type PrefixOwner,
  selectDocPrefix,
} from './docPrefixes';
import { type DocTermInput, docTermsQuery, mapDocTerms, saveDocTerm } from './docTerms';
import {
  invoiceQuery,
  mapInvoice,
  mapInvoiceOrNull,
  mapRevisions,
  mapTaxes,
  revisionsQuery,
  taxesQuery,
} from './invoice';
import { type InvoiceListFilter, invoiceConditions, invoicesFrom } from './invoiceFilter';
import { lineSourcesQuery, linesQuery, mapLine, mapLineSources, mapLines } from './invoiceLine';
import {
  invoicesCountQuery,
  invoicesQuery,
  invoiceTotalsQuery,
  mapInvoiceListRow,
  mapInvoiceTotals,
  mapInvoiceWindow,
  mapSettlement,
  partyOpenQuery,
  settlementQuery,
} from './invoiceList';
import {
  billLinksQuery,
  billOfNumberQuery,
  duplicateSupplierBillQuery,
  linkCandidatesQuery,
  mapBillLinks,
  mapDuplicateBills,
  mapLinkCandidates,
  mapSourceLinks,
  sourceLinksQuery,
} from './linkedDocuments';
import { mapSeries, seriesQuery } from './numberSeries';

export interface InvoiceCustomValues {
  readonly orgId: string;
  readonly companyId: string;
  readonly invoiceId: string;
  /** By the id of the custom field. */
  readonly values: Readonly<Record<string, CustomValueInput['value']>>;
}

/**
 * Queries for documents of all types. Also saves number prefixes, texts of terms and the values of custom fields. The
 * documents themselves are saved by `Finalizer`.
 */
export class InvoiceRepository extends Repository {
  static from = invoicesFrom;
  static invoicesQuery = invoicesQuery;
  static invoicesCountQuery = invoicesCountQuery;
  static totalsQuery = invoiceTotalsQuery;
  static settlementQuery = settlementQuery;
  static partyOpenQuery = partyOpenQuery;
  static mapRow = mapInvoiceListRow;
  static mapWindow = mapInvoiceWindow;
  static mapCount = mapRowCount;
  static mapTotals = mapInvoiceTotals;
  static mapSettlement = mapSettlement;

  static invoiceQuery = invoiceQuery;
  static linesQuery = linesQuery;
  static lineSourcesQuery = lineSourcesQuery;
  static taxesQuery = taxesQuery;
  static revisionsQuery = revisionsQuery;
  static mapInvoice = mapInvoice;
  static mapInvoiceOrNull = mapInvoiceOrNull;
  static mapLine = mapLine;
  static mapLines = mapLines;
  static mapLineSources = mapLineSources;
  static mapTaxes = mapTaxes;
  static mapRevisions = mapRevisions;

  static sourceLinksQuery = sourceLinksQuery;
  static billLinksQuery = billLinksQuery;
  static linkCandidatesQuery = linkCandidatesQuery;
  static billOfNumberQuery = billOfNumberQuery;
  static duplicateSupplierBillQuery = duplicateSupplierBillQuery;
  static mapSourceLinks = mapSourceLinks;
  static mapBillLinks = mapBillLinks;
  static mapLinkCandidates = mapLinkCandidates;
  static mapDuplicateBills = mapDuplicateBills;

  static seriesQuery = seriesQuery;
  static docPrefixesQuery = docPrefixesQuery;
  static docTermsQuery = docTermsQuery;
  static mapSeries = mapSeries;
  static mapDocPrefixes = mapDocPrefixes;
  static mapDocTerms = mapDocTerms;

  /** The conditions for a WHERE clause after `from`, with their parameters. */
  static filter(filter: InvoiceListFilter) {
    const { sql: where, params } = invoiceConditions(filter);
    return { where, params };
  }

  static mapRows(rows: readonly Row[]) {
    return rows.map(mapInvoiceListRow);
  }

  static numberingDevicesQuery(companyId: string): SqlQuery {
    return { sql: NUMBERING_DEVICES_SQL, params: [companyId] };
  }

  static mapNumberingDevices(rows: readonly Row[]): NumberingDevice[] {
    return rows.map(toNumberingDeviceRow);
  }

  addDocPrefix(input: DocPrefixInput): Promise<string> {
    return this.db.writeTransaction((tx) => addDocPrefix(tx, input, this.stamps()));
  }

  async selectDocPrefix({ id, ...owner }: PrefixOwner & { id: string | null }): Promise<void> {
    await this.db.writeTransaction((tx) => selectDocPrefix(tx, owner, id, this.stamps()));
  }

  deleteDocPrefix(id: string): Promise<void> {
    const stamps = this.stamps();
    return updateRow(this.db, 'doc_prefixes', id, { deleted_at: stamps.now, selected: 0 }, stamps);
  }

  saveDocTerm(input: DocTermInput): Promise<string> {
    return this.db.writeTransaction((tx) => saveDocTerm(tx, input, this.stamps()));
  }

  deleteDocTerm(id: string): Promise<void> {
    return deleteRow(this.db, 'doc_terms', id, this.stamps());
  }

  async writeCustomValues({ orgId, companyId, invoiceId, values }: InvoiceCustomValues): Promise<void> {
    const entries = Object.entries(values);
    if (entries.length === 0) return;
    const owner = { orgId, companyId, entity: 'invoice', entityId: invoiceId } as const;
    await this.db.writeTransaction(async (tx) => {
      const stamps = this.stamps();
      for (const [fieldId, value] of entries) await writeCustomValue(tx, { ...owner, fieldId, value }, stamps);
    });
  }
}
