import { DocType, type DocTypeSpec, DocTypeSpecs } from './documentTypes';

/**
 * Returns the codes of the matching document types as a set of strings, so that any stored code can be looked up. A
 * document type that only a newer version knows is in no set.
 */
const typesWhere = (matches: (spec: DocTypeSpec) => boolean): ReadonlySet<string> =>
  new Set(DocTypeSpecs.all.filter(matches).map(({ docType }) => docType));

/** Document types by what they do, for lists and queries. */
export const DocTypeSets = {
  /** Sale and purchase orders. They post nothing to the ledger except an advance. */
  orders: typesWhere(({ posts, moneyRows }) => !posts && moneyRows !== 'never'),
  takeMoney: typesWhere(({ moneyRows }) => moneyRows !== 'never'),
  posting: typesWhere(({ posts }) => posts),
  /**
   * Documents that post nothing to the ledger, except for an order's advance. They can be cancelled even if their date
   * is in a locked period.
   */
  unposted: typesWhere(({ posts }) => !posts),
  /** Credit and debit notes. */
  returns: typesWhere(({ refInvoice }) => refInvoice),
  /** Sales, purchases and their returns: documents that move goods. */
  trade: typesWhere(({ posts, stockSign }) => posts && stockSign !== 0),
  sold: typesWhere(({ posts, side }) => posts && side === 'sales'),
  bought: typesWhere(({ supplierIssued }) => supplierIssued),
  /** Purchases, debit notes and expenses. Their tax can change the firm's input tax credit. */
  spent: typesWhere(({ posts, side }) => posts && side === 'purchases'),
  /** Sales, purchases and expenses: the bills that payments can be linked to. */
  payable: typesWhere(({ posts, refInvoice }) => posts && !refInvoice),
  /** Documents whose open amount is owed by the party or to the party. */
  owing: typesWhere(({ billSide }) => billSide !== null),
  loyalty: typesWhere(({ loyalty }) => loyalty),
  promisesGoods: typesWhere(({ source }) => source?.promisesGoods === true),
} as const;

/**
 * Whether a document of this type uses the purchase prices of goods, not the sale prices. This applies to purchases,
 * debit notes and purchase orders.
 */
export const pricedAtCost = (docType: string): boolean =>
  DocTypeSets.bought.has(docType) || docType === DocType.purchaseOrder;

/** Whether a document of this type adds goods to the stock, by itself or by the bill that is made from it. */
export const bringsGoods = (docType: string): boolean =>
  DocTypeSpecs.find(docType)?.stockSign === 1 || docType === DocType.purchaseOrder;

/**
 * Whether a document can have loyalty points. A return needs the bill that it refers to, since it reverses the points
 * of that bill.
 */
export const takesPoints = (docType: string, refInvoiceId: string | null | undefined): boolean =>
  DocTypeSets.loyalty.has(docType) && (!DocTypeSets.returns.has(docType) || Boolean(refInvoiceId));

/** Whether received or paid money can be entered on a document of this type with this payment mode. */
export function takesMoney(docType: string, paymentMode: string): boolean {
  const rows = DocTypeSpecs.find(docType)?.moneyRows ?? 'never';
  return rows === 'always' || (rows === 'credit_only' && paymentMode === 'credit');
}

/** Direction of a document's money. A credit note pays money out, and a debit note brings money in. */
export function moneyWay(docType: string): 'in' | 'out' {
  const spec = DocTypeSpecs.find(docType);
  if (spec?.billSide) return spec.billSide === 'receivable' ? 'in' : 'out';
  return spec?.side === 'purchases' ? 'out' : 'in';
}
