import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type FieldValues, field } from './fields';

const { text, page, day, id, flag } = field;
const purchase = new Set(['purchase']);
const expense = new Set(['expense']);

/**
 * Fields that a document takes over from its form. Saving, loading, the form and copies of a document all loop over
 * this table, so none of them can forget a field that stands here.
 */
export const documentFields = {
  /** Name of the buyer on a bill without a party. */
  billingName: text('billing_name', 'copied'),
  shippingAddress: text('shipping_address', 'copied'),
  /** State code. On purchases and debit notes, the state of the supplier. */
  placeOfSupply: text('place_of_supply', 'copied'),
  reverseCharge: flag('reverse_charge', 'copied', DocTypeSets.bought),
  expenseAccountCode: text('expense_account_code', 'copied', expense),
  termsId: id('terms_id', 'copied'),
  termsText: page('terms_text', 'copied'),
  notes: text('notes', 'copied'),
  docTime: day('doc_time', 'own'),
  dueDate: day('due_date', 'own'),
  /** Name of the document's payment term. Empty if it has none. */
  paymentTerm: text('payment_term', 'own'),
  poNumber: text('po_number', 'own'),
  poDate: day('po_date', 'own'),
  ewayBillNo: text('eway_bill_no', 'own'),
  /** Id of the bill that a credit or debit note returns. */
  refInvoiceId: id('ref_invoice_id', 'own'),
  refInvoiceNumber: text('ref_invoice_number', 'own', DocTypeSets.returns),
  refInvoiceDate: day('ref_invoice_date', 'own', DocTypeSets.returns),
  supplierBillNo: text('supplier_bill_no', 'own', purchase),
  supplierBillDate: day('supplier_bill_date', 'own', purchase),
} as const;

export type DocumentFields = FieldValues<typeof documentFields>;
