import { DocType, type DocTypeSpec, DocTypeSpecs } from './documentTypes';

/** Stored codes are asked for as they are: one that this version doesn't know is in no set. */
const typesWhere = (is: (spec: DocTypeSpec) => boolean): ReadonlySet<string> =>
  new Set(DocTypeSpecs.all.filter(is).map(({ docType }) => docType));

/** What follows from the columns of a document type, for lists and queries. */
export const DocTypeSets = {
  /** They post nothing but the advance that they may take. */
  orders: typesWhere(({ posts, moneyRows }) => !posts && moneyRows !== 'never'),
  takeMoney: typesWhere(({ moneyRows }) => moneyRows !== 'never'),
  posting: typesWhere(({ posts }) => posts),
  /** Nothing of them stands in the books but an advance, so that one of a closed month can still be cancelled. */
  unposted: typesWhere(({ posts }) => !posts),
  /** Credit and debit notes. */
  returns: typesWhere(({ refInvoice }) => refInvoice),
  /** Goods sold, bought and returned. */
  trade: typesWhere(({ posts, stockSign }) => posts && stockSign !== 0),
  sold: typesWhere(({ posts, side }) => posts && side === 'sales'),
  bought: typesWhere(({ supplierIssued }) => supplierIssued),
  /** Purchases, their returns and expenses: what the firm may claim input tax on. */
  spent: typesWhere(({ posts, side }) => posts && side === 'purchases'),
  /** The bills that payments settle, and that fall due. */
  payable: typesWhere(({ posts, refInvoice }) => posts && !refInvoice),
  /** What is left open on them is owed: by the party, or to it. */
  owing: typesWhere(({ billSide }) => billSide !== null),
  loyalty: typesWhere(({ loyalty }) => loyalty),
  promisesGoods: typesWhere(({ source }) => source?.promisesGoods === true),
} as const;

/** Goods are priced at what they cost. An order is not the supplier's paper, but must not offer the shop's sale prices. */
export const pricedAtCost = (docType: string): boolean =>
  DocTypeSets.bought.has(docType) || docType === DocType.purchaseOrder;

/** Its goods come into stock, with it or with the bill that is made from it. */
export const bringsGoods = (docType: string): boolean =>
  DocTypeSpecs.find(docType)?.stockSign === 1 || docType === DocType.purchaseOrder;

/** A return gives points back only when it names the bill that earned them. */
export const takesPoints = (docType: string, refInvoiceId: string | null | undefined): boolean =>
  DocTypeSets.loyalty.has(docType) && (!DocTypeSets.returns.has(docType) || Boolean(refInvoiceId));

/** Whether money that changes hands is taken when such a document is saved. */
export function takesMoney(docType: string, paymentMode: string): boolean {
  const rows = DocTypeSpecs.find(docType)?.moneyRows ?? 'never';
  return rows === 'always' || (rows === 'credit_only' && paymentMode === 'credit');
}

/** The way in which the money of a document goes: a credit note pays out, a debit note brings in. */
export function moneyWay(docType: string): 'in' | 'out' {
  const spec = DocTypeSpecs.find(docType);
  if (spec?.billSide) return spec.billSide === 'receivable' ? 'in' : 'out';
  return spec?.side === 'purchases' ? 'out' : 'in';
}
