import { Perm } from '../company/permissions';
import { memberOf } from '../shared/memberOf';

/**
 * Codes of the document types. They are stored and synced, and used as keys by numbering, conversion, posting, stock
 * and printing.
 */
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

export type BillSide = 'receivable' | 'payable';

/** The state of a closed source document, e.g. of an order that was billed. */
export type ClosedState = 'converted' | 'completed' | 'closed';

/** How bills or orders are made from a document. */
export interface SourceRule {
  readonly targets: readonly DocType[];
  readonly closed: ClosedState;
  /**
   * Whether the document reserves its goods until they are billed, as a sale order does. If so, several documents of
   * one party can be billed together.
   */
  readonly promisesGoods: boolean;
  /** Whether the document can stay open for the rest of its goods after a bill was made for a part of them. */
  readonly partial: boolean;
}

/**
 * How the document types differ. Read a property here, or use a set in `docTypeSets.ts`, instead of comparing document
 * types.
 */
export interface DocTypeSpec {
  readonly docType: DocType;
  /** Decides which lists, pages and permissions apply to the document. On the sales side, the party is the buyer. */
  readonly side: 'sales' | 'purchases';
  /** Message id of the type's name. */
  readonly titleId: string;
  /** Permission to create a document of this type. */
  readonly perm: string;
  /** Permission to change a finalized document. */
  readonly amendPerm: Perm;
  /** Permission to cancel or delete a document. */
  readonly cancelPerm: string;
  /** "credit_only": a document that is paid in cash needs no party. */
  readonly partyRequired: 'always' | 'credit_only' | 'never';
  /** Whether the user can switch the document between cash and credit. */
  readonly cashToggle: boolean;
  /**
   * Whether a finalized document writes journal lines. This does not include the advance of an order, which is always
   * posted.
   */
  readonly posts: boolean;
  /**
   * How a finalized document changes the stock of its items: -1 takes them out, 1 brings them in, and 0 changes
   * nothing.
   */
  readonly stockSign: -1 | 0 | 1;
  readonly numberLabelId: string;
  readonly dateLabelId: string;
  readonly dueDate: boolean;
  /** Whether the document is a credit or debit note. It can refer to the bill whose goods are returned. */
  readonly refInvoice: boolean;
  /**
   * Whether the document's open amount is owed by the party ("receivable") or to the party ("payable"). Null for types
   * without an open amount, such as estimates.
   */
  readonly billSide: BillSide | null;
  /**
   * Whether received or paid money is saved with the document. "credit_only": not for a cash document, which is always
   * paid in full.
   */
  readonly moneyRows: 'always' | 'credit_only' | 'never';
  /**
   * Whether the document is a purchase or a debit note. Its tax, reverse charge and input tax credit then depend on the
   * supplier.
   */
  readonly supplierIssued: boolean;
  /** Whether loyalty points can be earned, redeemed or given back on the document. */
  readonly loyalty: boolean;
  /** Short code that is suggested as a number prefix. Empty for an expense, which the app does not number. */
  readonly numberCode: string;
  /** English name for the narration of journal entries. */
  readonly narration: string;
  /** How other documents, such as bills, are made from the document. Null if none can be. */
  readonly source: SourceRule | null;
}

const specs = {
  sale: {
    docType: 'sale',
    side: 'sales',
    titleId: 'doc_sale',
    perm: 'sales.invoice',
    amendPerm: Perm.salesAmend,
    cancelPerm: 'sales.cancel',
    partyRequired: 'credit_only',
    cashToggle: true,
    posts: true,
    stockSign: -1,
    numberLabelId: 'doc_invoiceNumber',
    dateLabelId: 'doc_invoiceDate',
    dueDate: true,
    refInvoice: false,
    billSide: 'receivable',
    moneyRows: 'credit_only',
    supplierIssued: false,
    loyalty: true,
    numberCode: 'INV',
    narration: 'Sale',
    source: null,
  },
  estimate: {
    docType: 'estimate',
    side: 'sales',
    titleId: 'doc_estimate',
    perm: 'sales.estimate',
    amendPerm: Perm.salesAmend,
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_refNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: false,
    billSide: null,
    moneyRows: 'never',
    supplierIssued: false,
    loyalty: false,
    numberCode: 'EST',
    narration: 'Estimate',
    source: { targets: ['sale', 'sale_order'], closed: 'converted', promisesGoods: false, partial: false },
  },
  proforma: {
    docType: 'proforma',
    side: 'sales',
    titleId: 'doc_proforma',
    perm: 'sales.estimate',
    amendPerm: Perm.salesAmend,
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_refNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: false,
    billSide: null,
    moneyRows: 'never',
    supplierIssued: false,
    loyalty: false,
    numberCode: 'PR',
    narration: 'Proforma invoice',
    source: { targets: ['sale', 'sale_order'], closed: 'converted', promisesGoods: false, partial: false },
  },
  sale_order: {
    docType: 'sale_order',
    side: 'sales',
    titleId: 'doc_saleOrder',
    perm: 'sales.estimate',
    amendPerm: Perm.salesAmend,
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_orderNumber',
    dateLabelId: 'doc_orderDate',
    dueDate: true,
    refInvoice: false,
    billSide: null,
    moneyRows: 'credit_only',
    supplierIssued: false,
    loyalty: false,
    numberCode: 'SO',
    narration: 'Sale order',
    source: { targets: ['sale'], closed: 'completed', promisesGoods: true, partial: true },
  },
  challan: {
    docType: 'challan',
    side: 'sales',
    titleId: 'doc_challan',
    perm: 'sales.estimate',
    amendPerm: Perm.salesAmend,
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_challanNumber',
    dateLabelId: 'doc_date',
    dueDate: true,
    refInvoice: false,
    billSide: null,
    moneyRows: 'never',
    supplierIssued: false,
    loyalty: false,
    numberCode: 'DC',
    narration: 'Delivery challan',
    source: { targets: ['sale'], closed: 'closed', promisesGoods: true, partial: false },
  },
  credit_note: {
    docType: 'credit_note',
    side: 'sales',
    titleId: 'doc_creditNote',
    perm: 'sales.return',
    amendPerm: Perm.salesAmend,
    cancelPerm: 'sales.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: true,
    stockSign: 1,
    numberLabelId: 'doc_returnNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: true,
    billSide: 'payable',
    moneyRows: 'credit_only',
    supplierIssued: false,
    loyalty: true,
    numberCode: 'CN',
    narration: 'Credit note',
    source: null,
  },
  purchase: {
    docType: 'purchase',
    side: 'purchases',
    titleId: 'doc_purchase',
    perm: 'purchases.create',
    amendPerm: Perm.purchasesAmend,
    cancelPerm: 'purchases.cancel',
    partyRequired: 'always',
    cashToggle: true,
    posts: true,
    stockSign: 1,
    numberLabelId: 'doc_billNumber',
    dateLabelId: 'doc_billDate',
    dueDate: true,
    refInvoice: false,
    billSide: 'payable',
    moneyRows: 'credit_only',
    supplierIssued: true,
    loyalty: false,
    numberCode: 'PB',
    narration: 'Purchase',
    source: null,
  },
  purchase_order: {
    docType: 'purchase_order',
    side: 'purchases',
    titleId: 'doc_purchaseOrder',
    perm: 'purchases.create',
    amendPerm: Perm.purchasesAmend,
    cancelPerm: 'purchases.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: false,
    stockSign: 0,
    numberLabelId: 'doc_orderNumber',
    dateLabelId: 'doc_orderDate',
    dueDate: true,
    refInvoice: false,
    billSide: null,
    moneyRows: 'credit_only',
    supplierIssued: false,
    loyalty: false,
    numberCode: 'PO',
    narration: 'Purchase order',
    source: { targets: ['purchase'], closed: 'completed', promisesGoods: false, partial: false },
  },
  debit_note: {
    docType: 'debit_note',
    side: 'purchases',
    titleId: 'doc_debitNote',
    perm: 'purchases.return',
    amendPerm: Perm.purchasesAmend,
    cancelPerm: 'purchases.cancel',
    partyRequired: 'always',
    cashToggle: false,
    posts: true,
    stockSign: -1,
    numberLabelId: 'doc_returnNumber',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: true,
    billSide: 'receivable',
    moneyRows: 'credit_only',
    supplierIssued: true,
    loyalty: false,
    numberCode: 'DN',
    narration: 'Debit note',
    source: null,
  },
  expense: {
    docType: 'expense',
    side: 'purchases',
    titleId: 'doc_expense',
    perm: 'expenses.write',
    amendPerm: Perm.expensesWrite,
    cancelPerm: 'expenses.write',
    partyRequired: 'never',
    cashToggle: false,
    posts: true,
    stockSign: 0,
    numberLabelId: 'exp_expenseNo',
    dateLabelId: 'doc_date',
    dueDate: false,
    refInvoice: false,
    billSide: 'payable',
    moneyRows: 'always',
    supplierIssued: false,
    loyalty: false,
    numberCode: '',
    narration: 'Expense',
    source: null,
  },
} as const satisfies { readonly [Type in DocType]: DocTypeSpec & { readonly docType: Type } };

const all: readonly DocTypeSpec[] = Object.values(specs);
const byCode: ReadonlyMap<string, DocTypeSpec> = new Map(all.map((spec) => [spec.docType, spec]));

/** The types that can post something, even if it is only an advance. */
export type PostedDocType = Extract<
  (typeof specs)[DocType],
  { posts: true } | { billSide: null; moneyRows: 'credit_only' }
>['docType'];

/**
 * Returns undefined for a payment type such as "payment_in", and for a document type that only a newer version knows.
 */
const find = (code: string): DocTypeSpec | undefined => byCode.get(code);

function of(code: string): DocTypeSpec {
  const spec = find(code);
  if (!spec) throw new Error(`no document spec for ${code}`);
  return spec;
}

export const DocTypeSpecs = {
  all,
  of,
  find,
  sales: all.filter((spec) => spec.side === 'sales'),
};
