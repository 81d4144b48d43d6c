import type { DocType } from './documentTypes';

export const BILL_OF_SUPPLY = 'Bill of Supply';

/** Titles that are printed unless the company has set its own. Settings list the document types in this order. */
export const DefaultDocTitles = {
  sale: 'Tax Invoice',
  purchase: 'Purchase',
  estimate: 'Estimate',
  proforma: 'Proforma Invoice',
  sale_order: 'Sale Order',
  purchase_order: 'Purchase Order',
  challan: 'Delivery Challan',
  credit_note: 'Credit Note',
  debit_note: 'Debit Note',
  expense: 'Expense',
} as const satisfies Record<DocType, string>;

export interface TitleInput {
  readonly docType: string;
  /** GST registration under which the document was issued. */
  readonly registration: string;
  readonly hasTax: boolean;
  /** The print setting that gives an untaxed sale the title "Bill of Supply". */
  readonly autoBillOfSupply: boolean;
  /** The company's own titles by document type. */
  readonly titles?: Readonly<Record<string, string | undefined>>;
}

export function docTitle({ docType, registration, hasTax, autoBillOfSupply, titles }: TitleInput): string {
  // The law forbids the title "Tax Invoice" on a sale without tax. The company's own title for sales is not used
  // either.
  const untaxed = registration === 'composition' || (autoBillOfSupply && !hasTax);
  if (docType === 'sale' && untaxed) return BILL_OF_SUPPLY;
  const defaults: Readonly<Record<string, string | undefined>> = DefaultDocTitles;
  const title = titles?.[docType]?.trim() || defaults[docType] || docType;
  // An unregistered shop cannot issue tax invoices either. But it can use a title of its own, such as "Cash Memo".
  return registration === 'unregistered' && title === DefaultDocTitles.sale ? BILL_OF_SUPPLY : title;
}
