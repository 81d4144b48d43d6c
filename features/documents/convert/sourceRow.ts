/*
 * Works out what to show about the conversion of one document, from data that the caller has
 * already loaded. `sourceRow` turns the link count of the row into a state, then chooses the
 * status by document type, and adds lines about the bills for sale orders and challans. The state
 * comes from `row` and the bills come from `links`, so both have to describe the same document.
 */
import type { MessageId } from '@/core/messages/useT';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import type { SourceLinkRow } from '@/data/documents/linkedDocuments';
import { Conversion, type ConversionState } from '@/domain/documents/conversion';
import type { Tone } from '@/ui/theme/tones';

/** A text about the conversion of a document. It links to the document with the id `billId`, if there is one. */
export interface SourceLine {
  readonly label: MessageId;
  readonly params: { readonly number?: string };
  readonly billId: string | null;
  readonly billDocType: string | null;
}

/** What became of an estimate, proforma invoice, order or challan, e.g. which bills were made from it. */
export interface SourceRowView {
  readonly state: ConversionState;
  readonly convertible: boolean;
  readonly status: SourceLine & { readonly tone: Tone };
  /** Date of the bill that closed a challan. */
  readonly closedOn: string | null;
  /**
   * Stays empty for quotations and purchase orders; the bill of a quotation is named in `status`
   * instead.
   */
  readonly links: readonly SourceLine[];
}

type Source = Pick<InvoiceListRow, 'docType' | 'linkCount' | 'linkClosed'>;
type DueSource = Source & Pick<InvoiceListRow, 'dueDate'>;

export const isQuotation = (docType: string): boolean => docType === 'estimate' || docType === 'proforma';

/**
 * Passes on at most one entry, however many links there are: a count of 3 with `linkClosed` true
 * becomes a single closing link.
 */
export const sourceState = ({ docType, linkCount, linkClosed }: Source): ConversionState =>
  Conversion.state(docType, linkCount > 0 ? [{ closes: linkClosed }] : []);

const plain = (label: MessageId): SourceLine => ({ label, params: {}, billId: null, billDocType: null });
const toned = (label: MessageId, tone: Tone) => ({ ...plain(label), tone });

const leadingTo = ({ billId, billDocType, number }: SourceLinkRow, label: MessageId): SourceLine => ({
  label,
  params: { number },
  billId,
  billDocType,
});

/**
 * Without a link there is no bill to name, so the document shows as open whatever its state.
 */
function quotationStatus(state: ConversionState, last?: SourceLinkRow): SourceRowView['status'] {
  if (state === 'open' || !last) return toned('src_open', 'warning');
  if (last.deleted) return toned('src_deleted', 'danger');
  const label = last.billDocType === 'sale_order' ? 'src_estimateToOrder' : 'src_estimateToSale';
  return { ...leadingTo(last, label), tone: 'info' };
}

function orderStatus(state: ConversionState, dueDate: string | null, today: string): SourceRowView['status'] {
  if (state === 'partial') return toned('src_partialOpen', 'info');
  if (state !== 'open') return toned('src_orderCompleted', 'success');
  // Unlike a bill, an order is late on the very day that it is due.
  return dueDate && dueDate <= today ? toned('src_orderOverdue', 'warning') : toned('src_open', 'info');
}

/**
 * A deleted bill gets no line of its own. If that leaves nothing, a document that can no longer be
 * converted gets one plain line instead: a completed order whose only bill is deleted gives
 * `src_convertedToDeleted`, while the same order in the partial state gives no line.
 */
function billLines(links: readonly SourceLinkRow[], convertible: boolean): SourceLine[] {
  const lines = links
    .filter(({ deleted }) => !deleted)
    .map((link) => leadingTo(link, link.cancelled ? 'src_convertedToCancelled' : 'src_convertedToInvoice'));
  return convertible || lines.length > 0 || links.length === 0 ? lines : [plain('src_convertedToDeleted')];
}

/** `links` must be sorted, the oldest first. */
export function sourceRow(row: DueSource, links: readonly SourceLinkRow[], today: string): SourceRowView {
  const state = sourceState(row);
  const convertible = Conversion.convertible(state);
  // This is the newest bill only because `links` is sorted. It names the bill of a quotation and
  // dates a closed challan.
  const last = links.at(-1);
  const view = { state, convertible, closedOn: null, links: [] };
  if (isQuotation(row.docType)) return { ...view, status: quotationStatus(state, last) };
  if (row.docType === 'purchase_order') return { ...view, status: orderStatus(state, row.dueDate, today) };

  const billed = { ...view, links: billLines(links, convertible) };
  if (row.docType === 'sale_order') return { ...billed, status: orderStatus(state, row.dueDate, today) };
  if (convertible) return { ...billed, status: toned('src_open', 'info') };
  return { ...billed, status: toned('src_closed', 'neutral'), closedOn: last?.docDate ?? null };
}
