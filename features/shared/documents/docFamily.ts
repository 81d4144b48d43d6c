import type { PermissionTest } from '@/core/navigation/destinationRules';
import { paths } from '@/core/navigation/paths';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import type { PaymentKind } from '@/data/payments/payment';
import { Perm } from '@/domain/company/permissions';
import { DocTypeSets, moneyWay, pricedAtCost } from '@/domain/documents/docTypeSets';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import { supplierIssued } from '@/domain/gst/gstSides';
import { modeOfWhole } from '@/domain/payments/receiptModes';
import { type PaymentType, paidMode } from '../payments/paymentModes';

export { pricedAtCost, supplierIssued };

export type DocFamily = 'sales' | 'purchases';

export interface FamilyInfo {
  readonly family: DocFamily;
  /** The usual type of document on this side: a sale or a purchase. */
  readonly docType: DocType;
  readonly amendPerm: Perm;
  readonly paymentKind: PaymentKind;
  readonly paths: {
    readonly list: string;
    readonly create: string;
    readonly view: (id: string) => string;
    readonly print: (id: string) => string;
  };
}

const families: Readonly<Record<DocFamily, FamilyInfo>> = {
  sales: {
    family: 'sales',
    docType: 'sale',
    amendPerm: Perm.salesAmend,
    paymentKind: 'in',
    paths: { list: paths.sales, create: paths.saleNew, view: paths.saleView, print: paths.salePrint },
  },
  purchases: {
    family: 'purchases',
    docType: 'purchase',
    amendPerm: Perm.purchasesAmend,
    paymentKind: 'out',
    paths: { list: paths.purchases, create: paths.purchaseNew, view: paths.purchaseView, print: paths.purchasePrint },
  },
};

/** Whether a document belongs to sales or to purchases, e.g. to choose the list that shows it. */
export const docFamilyOf = (docType: string): DocFamily => DocTypeSpecs.find(docType)?.side ?? 'sales';

export const docFamily = (docType: string): FamilyInfo => families[docFamilyOf(docType)];

export function familyInfo(family: DocFamily): FamilyInfo;
export function familyInfo(family: string): FamilyInfo | undefined;
export function familyInfo(family: string): FamilyInfo | undefined {
  return family === 'sales' || family === 'purchases' ? families[family] : undefined;
}

export const isReturn = (docType: string): boolean => DocTypeSets.returns.has(docType);

/** "purchases" if money is paid out for the document, as for a credit note. Otherwise "sales". */
export const moneyFamilyOf = (docType: string): DocFamily => (moneyWay(docType) === 'out' ? 'purchases' : 'sales');

/** The prices on a purchase reveal the cost of goods, so they need a permission of their own. */
export const maySeePrices = (can: PermissionTest, docType: string): boolean =>
  !pricedAtCost(docType) || can(Perm.costView);

/** The bills that a payment to a supplier settles reveal the cost of goods, too. Whoever pays suppliers has to see them. */
export const maySeeSettledBills = (can: PermissionTest, paymentKind: 'in' | 'out'): boolean =>
  paymentKind === 'in' || can(Perm.costView) || can(Perm.paymentsOut);

export const mayPrintDocument = (can: PermissionTest, docType: string): boolean =>
  can(Perm.print) && maySeePrices(can, docType);

/** A type that this version of the app does not know is treated as a sale. */
const specOf = (docType: string) => DocTypeSpecs.find(docType) ?? DocTypeSpecs.of('sale');

export const amendPermOf = (docType: string): Perm => specOf(docType).amendPerm;

export interface DocRights {
  readonly create: string;
  readonly amend: string;
  /** Also needed to delete a document. */
  readonly cancel: string;
}

export function docRights(docType: string): DocRights {
  const { perm, amendPerm, cancelPerm } = specOf(docType);
  return { create: perm, amend: amendPerm, cancel: cancelPerm };
}

/** The payment modes of the money that was paid on the bill itself. */
export function paymentTypeOf(
  bill: Pick<InvoiceListRow, 'receivedRows' | 'paymentMode' | 'receivedOnBillMinor' | 'receivedMode'>,
): PaymentType[] {
  const type = (mode: string, reference = '') => ({ mode: paidMode(mode), reference });
  if (bill.receivedRows.length > 0) return bill.receivedRows.map(({ mode, reference }) => type(mode, reference));
  if (bill.paymentMode !== 'credit') return [type(modeOfWhole(bill.paymentMode, bill.receivedMode))];
  return bill.receivedOnBillMinor > 0n ? [type(bill.receivedMode)] : [];
}
