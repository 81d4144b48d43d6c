/*
 * Gives the navigation id, message key and page path of each type of record that the assistant can
 * open by document type. The keys of `docTypeNav` are the single source: `RecordDocType` and
 * `recordDocTypes` both follow from them, so a type added there also becomes selectable.
 */
import { docPaths } from '@/core/navigation/docPaths';
import { paths } from '@/core/navigation/paths';
import type { DocType } from '@/domain/documents/documentTypes';

/** The types of document that the assistant can find, each with the id of its list in the navigation. */
export const docTypeNav = {
  sale: 'sales.invoices',
  estimate: 'sales.estimates',
  proforma: 'sales.proforma',
  sale_order: 'sales.orders',
  challan: 'sales.challans',
  credit_note: 'sales.returns',
  payment_in: 'sales.payments',
  purchase: 'purchases.bills',
  purchase_order: 'purchases.orders',
  debit_note: 'purchases.returns',
  payment_out: 'purchases.payments',
  expense: 'purchases.expenses',
} as const satisfies Readonly<Record<DocType | 'payment_in' | 'payment_out', string>>;

export type RecordDocType = keyof typeof docTypeNav;

/**
 * `Object.keys` returns plain strings, hence the cast. The order of the keys above is also the
 * order in which the types are offered.
 */
export const recordDocTypes = Object.keys(docTypeNav) as readonly RecordDocType[];

export const isPaymentType = (docType: RecordDocType) => docType === 'payment_in' || docType === 'payment_out';

export const recordDocLabel = (docType: RecordDocType) => `docType_${docType}` as const;

/**
 * Payments return first, because they are not a `DocType` and have their own paths.
 */
export function recordDocPath(docType: RecordDocType, id: string): string {
  if (docType === 'payment_in') return paths.paymentView(id);
  if (docType === 'payment_out') return paths.paymentOutView(id);
  return docPaths(docType).view(id);
}
