import { docPaths } from '@/core/navigation/docPaths';
import { paths } from '@/core/navigation/paths';

interface Routes {
  readonly view: (id: string) => string;
  readonly print?: (id: string) => string;
}

const routes = new Map<string, Routes>([
  ['payment_in', { view: paths.paymentView, print: paths.paymentPrint }],
  ['payment_out', { view: paths.paymentOutView, print: paths.paymentOutPrint }],
  ['expense', { view: paths.expenseEdit, print: paths.expensePrint }],
  ['sale', docPaths('sale')],
  ['purchase', docPaths('purchase')],
  ['credit_note', docPaths('credit_note')],
  ['debit_note', docPaths('debit_note')],
  ['purchase_order', { view: docPaths('purchase_order').view }],
  ['sale_order', { view: docPaths('sale_order').view }],
]);

/** The page that a row of a transaction list opens. Estimates, proformas, challans, openings and transfers open none. */
export const documentPath = (kind: string, id: string): string | null => routes.get(kind)?.view(id) ?? null;

/** Orders are not printed from such a row. */
export const documentPrintPath = (kind: string, id: string): string | null => routes.get(kind)?.print?.(id) ?? null;
