import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type FieldValues, field } from './fields';

const { text, page, day, id, flag } = field;
const purchase = new Set(['purchase']);
const expense = new Set(['expense']);

/**
 * The fields of a document that are kept as they are entered. Its row, its form and its copies run over this table: a field
 * with a column and a line here is lost by none of them.
 */
export const documentFields = {
  /** The buyer of a bill without a party. */
  billingName: text('billing_name', 'copied'),
  shippingAddress: text('shipping_address', 'copied'),
  /** A state's code; on what a supplier issues, the supplier's. */
  placeOfSupply: text('place_of_supply', 'copied'),
  reverseCharge: flag('reverse_charge', 'copied', DocTypeSets.bought),
  expenseAccountCode: text('expense_account_code', 'copied', expense),
  termsId: id('terms_id', 'copied'),
  termsText: page('terms_text', 'copied'),
  notes: text('notes', 'copied'),
  docTime: day('doc_time', 'own'),
  dueDate: day('due_date', 'own'),
  /** Empty when the due date follows no term. */
  paymentTerm: text('payment_term', 'own'),
  poNumber: text('po_number', 'own'),
  poDate: day('po_date', 'own'),
  ewayBillNo: text('eway_bill_no', 'own'),
  /** The bill that a credit or debit note returns. */
  refInvoiceId: id('ref_invoice_id', 'own'),
  refInvoiceNumber: text('ref_invoice_number', 'own', DocTypeSets.returns),
  refInvoiceDate: day('ref_invoice_date', 'own', DocTypeSets.returns),
  supplierBillNo: text('supplier_bill_no', 'own', purchase),
  supplierBillDate: day('supplier_bill_date', 'own', purchase),
} as const;

export type DocumentFields = FieldValues<typeof documentFields>;
