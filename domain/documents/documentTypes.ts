import { Perm } from '../company/permissions';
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

export type BillSide = 'receivable' | 'payable';

/** Once a bill closes the source, this is the state that the source is in. */
export type ClosedState = 'converted' | 'completed' | 'closed';

/** How a document becomes a bill, or an order. */
export interface SourceRule {
  readonly targets: readonly DocType[];
  readonly closed: ClosedState;
  /** Its goods are held back from free stock until they are billed. Several of one party can be billed at once. */
  readonly promisesGoods: boolean;
  /** A bill may take a part of it and leave the rest open. */
  readonly partial: boolean;
}

/** All that a document type is and does. Whoever asks about a type reads a column here, or a set of `docTypeSets.ts`. */
export interface DocTypeSpec {
  readonly docType: DocType;
  /** The family whose lists, routes and rights it uses. On the sales side the party is the buyer. */
  readonly side: 'sales' | 'purchases';
  /** Message id of the kind's name. */
  readonly titleId: string;
  /** Permission to create a document of this kind. */
  readonly perm: string;
  /** Permission to change a finished one. */
  readonly amendPerm: Perm;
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
  /** What the party owes on it, or is owed; null where nothing can be owed. Bills of different sides can be set off. */
  readonly billSide: BillSide | null;
  /**
   * Whether it is saved with the money that changed hands. "credit_only": a cash document has no such rows, since it is
   * paid as a whole. On a document that posts nothing, the money is an advance.
   */
  readonly moneyRows: 'always' | 'credit_only' | 'never';
  /** The party supplies and the firm receives: tax, reverse charge and input credit follow the supplier. */
  readonly supplierIssued: boolean;
  /** Points are earned and redeemed on it, or given back. */
  readonly loyalty: boolean;
  /** The short code that is offered as a number prefix; empty for a type that is not numbered. */
  readonly numberCode: string;
  /** The English name that journal narrations use. */
  readonly narration: string;
  /** Null for a document that nothing is made from. */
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

/** The types that put something into the books, be it only an advance. */
export type PostedDocType = Extract<
  (typeof specs)[DocType],
  { posts: true } | { billSide: null; moneyRows: 'credit_only' }
>['docType'];

/** Undefined for a code that is no document kind ("payment_in"), or that only a newer version knows. */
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
