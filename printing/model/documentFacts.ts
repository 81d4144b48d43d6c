import type { PrintModel } from './printModel';
import { type PrintPair, present } from './printPair';
import { time12 } from './time12';

/**
 * Where the facts are printed: on a page in the theme "modern" or "gst", on a thermal receipt that is drawn as a page
 * ("roll"), or on a thermal receipt that is sent as plain text ("text").
 */
export type FactPaper = 'modern' | 'gst' | 'roll' | 'text';

export interface PrintFact extends PrintPair {
  readonly bold?: boolean;
}

/**
 * The facts at the head of a document, such as its number and dates, in reading order. The document's pages and
 * receipts share this list. A fact with an empty value is not printed.
 */
export function documentFacts(
  { doc, custom, transport, labels }: PrintModel,
  paper: FactPaper,
  shows: { readonly paymentMode: boolean } = { paymentMode: true },
): PrintFact[] {
  const isPage = paper === 'modern' || paper === 'gst';
  const timeBesideDate = paper === 'modern' || paper === 'text';
  const orderDate = doc.poDate && (paper === 'modern' ? ` · ${doc.poDate}` : ` (${doc.poDate})`);
  return present([
    { label: labels.invoiceNo, value: doc.number, bold: isPage },
    { label: labels.date, value: timeBesideDate ? `${doc.date} ${doc.time}`.trim() : doc.date, bold: paper === 'gst' },
    !timeBesideDate && { label: labels.time, value: paper === 'roll' ? time12(doc.time) : doc.time },
    { label: labels.dueDate, value: doc.dueDate },
    // Only the theme "modern" prints the payment terms. The other layouts print the due date alone.
    paper === 'modern' && { label: labels.paymentTerm, value: doc.paymentTerm },
    { label: labels.poNumber, value: doc.poNumber && doc.poNumber + orderDate },
    { label: labels.ewayBill, value: doc.ewayBillNo },
    ...(doc.extra ?? []),
    // Pages print the transport details beside the parties. Pages and plain text receipts print the custom fields below
    // the items.
    ...(isPage ? [] : transport),
    ...(paper === 'roll' ? custom : []),
    isPage && { label: labels.placeOfSupply, value: doc.placeOfSupply },
    shows.paymentMode && { label: labels.paymentMode, value: doc.paymentMode },
  ]);
}
