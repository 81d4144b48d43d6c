import type { DocType } from './documentTypes';

export const BILL_OF_SUPPLY = 'Bill of Supply';

/** What a document is headed when the company set no title of its own. Settings list the types in this order. */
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
  /** Of the issuing firm, or of the company when the firm has none. */
  readonly registration: string;
  readonly hasTax: boolean;
  /** The print setting that heads an untaxed sale "Bill of Supply". */
  readonly autoBillOfSupply: boolean;
  /** The company's own titles by document type. */
  readonly titles?: Readonly<Record<string, string | undefined>>;
}

export function docTitle({ docType, registration, hasTax, autoBillOfSupply, titles }: TitleInput): string {
  // The law forbids a tax invoice here, so the company's own title for sales must not show either.
  const untaxed = registration === 'composition' || (autoBillOfSupply && !hasTax);
  if (docType === 'sale' && untaxed) return BILL_OF_SUPPLY;
  const defaults: Readonly<Record<string, string | undefined>> = DefaultDocTitles;
  const title = titles?.[docType]?.trim() || defaults[docType] || docType;
  // Nor does an unregistered shop give out tax invoices, though a title of its own, such as "Cash Memo", may stand.
  return registration === 'unregistered' && title === DefaultDocTitles.sale ? BILL_OF_SUPPLY : title;
}
