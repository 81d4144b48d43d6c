/*
 * Derives the paths of a document type's screens from the path of its list: with "/sales" as the
 * list, the document "s1" is viewed at "/sales/s1" and printed at "/sales/s1/print".
 */
import type { DocType } from '@/domain/documents/documentTypes';
import { paths } from './paths';

interface DocPaths {
  readonly list: string;
  readonly create: string;
  readonly view: (id: string) => string;
  readonly print: (id: string) => string;
}

const lists: Readonly<Record<DocType, string>> = {
  sale: paths.sales,
  purchase: paths.purchases,
  estimate: paths.estimates,
  proforma: paths.proformas,
  sale_order: paths.saleOrders,
  challan: paths.challans,
  purchase_order: paths.purchaseOrders,
  credit_note: paths.creditNotes,
  debit_note: paths.debitNotes,
  expense: paths.expenses,
};

/** The paths of a document type's screens. */
export function docPaths(docType: DocType): DocPaths {
  // The fallback matters only for a type unknown to `lists` at run time.
  const list = lists[docType] ?? paths.sales;
  return {
    list,
    create: `${list}/new`,
    view: (id) => `${list}/${id}`,
    print: (id) => `${list}/${id}/print`,
  };
}
