import { memberOf } from '../shared/memberOf';

/** The codes are stored, synced and used as keys by numbering, conversion, posting, stock and printing. */
export const DocType = {
  sale: 'sale',
  purchase: 'purchase',
  creditNote: 'credit_note',
  debitNote: 'debit_note',
  estimate: 'estimate',
  challan: 'challan',
  proforma: 'proforma',
  saleOrder: 'sale_order',
  purchaseOrder: 'purchase_order',
  expense: 'expense',
} as const;
export type DocType = (typeof DocType)[keyof typeof DocType];

export function parseDocType(text: string): DocType {
  const docType = memberOf(DocType, text);
  if (!docType) throw new Error(`unknown doc_type: ${text}`);
  return docType;
}

export interface DocTypeSpec {
  readonly docType: DocType;
  /** Message id of the kind's name. */
  readonly titleId: string;
  /** Permission to create a document of this kind. */
  readonly perm: string;
  /** Permission to cancel or delete one. */
  readonly cancelPerm: string;
  /** "credit_only": a cash document may be saved without a party. */
  readonly partyRequired: 'always' | 'credit_only' | 'never';
  /** The document can be switched between cash and credit. */
  readonly cashToggle: boolean;
  /** A finished document writes journal lines. The advance of an order is posted by a rule of its own. */
  readonly posts: boolean;
  /** The way a finished document moves its items: out of stock, not at all, into stock. */
  readonly stockSign: -1 | 0 | 1;
  readonly numberLabelId: string;
  readonly dateLabelId: string;
  readonly dueDate: boolean;
  /** The document names the invoice that it returns against. */
  readonly refInvoice: boolean;
}

const all = [
  {
    docType: 'sale',
    titleId: 'doc_sale',
    perm: 'sales.invoice',
    cancelPerm: 'sales.cancel',
    partyRequired: 'credit_only',
    cashToggle: true,
    posts: true,
    stockSign: -1,
    numberLabelId: 'doc_invoiceNumber',
    dateLabelId: 'doc_invoiceDate',
    dueDate: true,
    refInvoice: false,
  },
  {
    docType: 'estimate',
    titleId: 'doc_estimate',
    perm: 'sales.estimate',
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_refNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: false,
  },
  {
    docType: 'proforma',
    titleId: 'doc_proforma',
    perm: 'sales.estimate',
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_refNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: false,
  },
  {
    docType: 'sale_order',
    titleId: 'doc_saleOrder',
    perm: 'sales.estimate',
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_orderNumber',
    dateLabelId: 'doc_orderDate',
    dueDate: true,
    refInvoice: false,
  },
  {
    docType: 'challan',
    titleId: 'doc_challan',
    perm: 'sales.estimate',
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_challanNumber',
    dateLabelId: 'doc_date',
    dueDate: true,
    refInvoice: false,
  },
  {
    docType: 'credit_note',
    titleId: 'doc_creditNote',
    perm: 'sales.return',
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: true,
    stockSign: 1,
    numberLabelId: 'doc_returnNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: true,
  },
  {
    docType: 'purchase',
    titleId: 'doc_purchase',
    perm: 'purchases.create',
    cancelPerm: 'purchases.cancel',
    partyRequired: 'always',
    cashToggle: true,
    posts: true,
    stockSign: 1,
    numberLabelId: 'doc_billNumber',
    dateLabelId: 'doc_billDate',
    dueDate: true,
    refInvoice: false,
  },
  {
    docType: 'purchase_order',
    titleId: 'doc_purchaseOrder',
    perm: 'purchases.create',
    cancelPerm: 'purchases.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_orderNumber',
    dateLabelId: 'doc_orderDate',
    dueDate: true,
    refInvoice: false,
  },
  {
    docType: 'debit_note',
    titleId: 'doc_debitNote',
    perm: 'purchases.return',
    cancelPerm: 'purchases.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: true,
    stockSign: -1,
    numberLabelId: 'doc_returnNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: true,
  },
  {
    docType: 'expense',
    titleId: 'doc_expense',
    perm: 'expenses.write',
    cancelPerm: 'expenses.write',
    partyRequired: 'never',
    cashToggle: false,
    posts: true,
    stockSign: 0,
    numberLabelId: 'exp_expenseNo',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: false,
  },
] as const satisfies readonly DocTypeSpec[];

const specs: ReadonlyMap<string, DocTypeSpec> = new Map(all.map((spec) => [spec.docType, spec]));

/** A caller whose code may not be a document kind ("payment_in") searches `all`; `of` refuses it. */
function of(code: string): DocTypeSpec {
  const spec = specs.get(code);
  if (!spec) throw new Error(`no document spec for ${code}`);
  return spec;
}

export const DocTypeSpecs = {
  all: all as readonly DocTypeSpec[],
  of,
  sales: all.filter((spec) => spec.perm.startsWith('sales.')) as readonly DocTypeSpec[],
};
