import type { ColumnKey, ItemDetailKey } from './columns';
import type { PageOptions } from './pageOptions';
import type { PrintLabels } from './printLabels';
import type { PrintPair } from './printPair';

/**
 * A document for printing. Its amounts and dates are texts already, so that a renderer only places them. Null means
 * that there is nothing to print in this place.
 */
export interface PrintModel {
  readonly title: string;
  /** The text that the law requires under the title, e.g. on the bills of a composition dealer. */
  readonly declaration?: string;
  /**
   * The labels of the copies, e.g. "ORIGINAL FOR RECIPIENT". One copy is printed for each label. Empty means one copy
   * without a label.
   */
  readonly copyLabels: readonly string[];
  readonly company: PrintCompany;
  readonly doc: PrintDoc;
  readonly billTo: PrintParty | null;
  readonly shipTo: PrintParty | null;
  readonly columns: readonly PrintColumn[];
  /** The items. Charges are part of `totals`. */
  readonly lines: readonly PrintLine[];
  readonly itemDetailLabels?: ItemDetailLabels;
  readonly totals: PrintTotals;
  readonly footer: PrintFooter;
  readonly custom: readonly PrintPair[];
  readonly transport: readonly PrintPair[];
  readonly productBlocks: readonly PrintBlock[];
  readonly labels: PrintLabels;
  readonly page: PageOptions;
}

export interface PrintParty {
  readonly name: string;
  readonly address: readonly string[];
  readonly phone: string;
  readonly email: string;
  readonly gstin: string;
  /** The state's code and name: "33 — Tamil Nadu". */
  readonly state: string;
  /** Custom fields that the company has defined for its parties, printed under the name. */
  readonly fields?: readonly PrintPair[];
}

export interface PrintCompany extends PrintParty {
  readonly website: string;
  /** A data URI. */
  readonly logo: string | null;
}

export interface PrintDoc {
  readonly number: string;
  readonly date: string;
  readonly time: string;
  readonly dueDate: string;
  readonly paymentTerm: string;
  readonly poNumber: string;
  readonly poDate: string;
  readonly ewayBillNo: string;
  readonly placeOfSupply: string;
  readonly paymentMode: string;
  /** 1 until the document is amended. */
  readonly revision: number;
  /** The reason for the cancellation, which may be empty. Null if the document is not cancelled. */
  readonly cancelled: string | null;
  /** Facts that only some types of document have, e.g. the supplier's bill number. */
  readonly extra?: readonly PrintPair[];
}

export interface PrintColumn {
  readonly key: ColumnKey;
  readonly label: string;
  readonly numeric: boolean;
}

export interface PrintLine extends Readonly<Partial<Record<ColumnKey, string>>> {
  /** Price times quantity. */
  readonly gross?: string;
  /** Printed under the name: the number of the document that the line was made from. */
  readonly sub?: string;
  /** Printed under the name: custom fields that the company has defined for its items. */
  readonly fields?: readonly PrintPair[];
  readonly details?: readonly string[];
}

export type ItemDetailLabels = Readonly<Record<ItemDetailKey, string>>;

export interface PrintTaxRow {
  /** A "levy" row has no GST, only other taxes. */
  readonly kind: 'gst' | 'igst' | 'exempt' | 'levy';
  readonly hsn: string;
  /** The GST rate in percent, without cess and other taxes. */
  readonly rate: string;
  readonly taxable: string;
  readonly cgst: string;
  readonly sgst: string;
  readonly igst: string;
  readonly cess: string;
  readonly total: string;
  /** The rate of CGST, if it is not half of `rate`. `sgstRate` is the same for SGST. */
  readonly cgstRate?: string;
  readonly sgstRate?: string;
  /** Taxes other than GST and cess, each with its name and rate: "Mandi tax 2%". */
  readonly levies?: readonly PrintPair[];
}

export type PrintTaxMode = 'none' | 'intra' | 'inter' | 'mixed';

export interface PrintTotals {
  readonly subtotal: string;
  /** The sum of the items' amounts, with tax. Given only under reverse charge, where the subtotal is without tax. */
  readonly itemsTotal?: string;
  readonly docDiscount: string | null;
  readonly docDiscountPct?: string | null;
  readonly charges?: readonly PrintPair[];
  /** Whether the subtotal includes the tax. */
  readonly taxIncluded?: boolean;
  readonly taxable: string;
  readonly taxRows: readonly PrintTaxRow[];
  readonly taxMode: PrintTaxMode;
  readonly cgst: string | null;
  readonly sgst: string | null;
  readonly igst: string | null;
  readonly cess: string | null;
  readonly levies?: readonly PrintPair[];
  readonly roundOff: string | null;
  readonly grandTotal: string;
  /** The total without rupee sign and commas, e.g. 5784.00. */
  readonly grandTotalRaw: string;
  readonly received: string | null;
  readonly receivedRows?: readonly PrintPair[];
  /**
   * Only under reverse charge, when the buyer pays the tax to the government and not to the seller. `total` includes
   * this tax.
   */
  readonly reverseCharge?: { readonly total: string; readonly tax: string } | null;
  readonly balance: string | null;
  readonly partyBalance: string | null;
  readonly previousBalance?: string | null;
  readonly youSaved: string | null;
  readonly loyalty?: { readonly value: string; readonly points: string } | null;
  readonly pointsEarned?: string | null;
  readonly pointsAvailable?: string | null;
  readonly totalQty: string | null;
  readonly amountInWords: string | null;
  /** True for a challan that is printed without amounts. */
  readonly hidden?: boolean;
}

export interface PrintBank {
  /** The account's name in the app. */
  readonly name: string;
  readonly bankName: string;
  readonly accountNo: string;
  readonly ifsc: string;
  readonly holderName: string;
}

export interface PrintSignature {
  /** A data URI. */
  readonly image: string | null;
  readonly text: string;
}

export interface PrintFooter {
  readonly description: string | null;
  readonly terms: string | null;
  readonly bank: PrintBank | null;
  readonly upiId: string | null;
  readonly upiPayload: string | null;
  readonly signature: PrintSignature | null;
  readonly receivedBy: boolean;
  readonly deliveredBy: boolean;
  /** Whether to print the slip that the receiver signs and sends back. */
  readonly acknowledgement: boolean;
}

/** A block of facts that an edition of the app adds to a document. */
export interface PrintBlock {
  readonly id: string;
  readonly title: string;
  readonly rows: readonly PrintPair[];
}
