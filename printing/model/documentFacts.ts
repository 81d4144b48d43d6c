import type { PrintModel } from './printModel';
import { type PrintPair, present } from './printPair';
import { time12 } from './time12';

/** The two page themes, a page of the roll's width, and a receipt of plain text. */
export type FactPaper = 'modern' | 'gst' | 'roll' | 'text';

export interface PrintFact extends PrintPair {
  readonly bold?: boolean;
}

/**
 * What a document tells about itself, in reading order, the number first. This is the one list of it: a fact that is
 * added here stands on every paper. An empty value prints nothing.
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
    // The others tell the due date alone.
    paper === 'modern' && { label: labels.paymentTerm, value: doc.paymentTerm },
    { label: labels.poNumber, value: doc.poNumber && doc.poNumber + orderDate },
    { label: labels.ewayBill, value: doc.ewayBillNo },
    ...(doc.extra ?? []),
    // A page has room for these beside the parties and below the items, a receipt tells the place with the party.
    ...(isPage ? [] : transport),
    ...(paper === 'roll' ? custom : []),
    isPage && { label: labels.placeOfSupply, value: doc.placeOfSupply },
    shows.paymentMode && { label: labels.paymentMode, value: doc.paymentMode },
  ]);
}
