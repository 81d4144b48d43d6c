import type { ColumnKey, ItemDetailKey } from './columns';
import type { PageOptions } from './pageOptions';
import type { PrintLabels } from './printLabels';
import type { PrintPair } from './printPair';

/**
 * A document with every text ready to print and the company's switches applied: a renderer only places them. An empty
 * text prints nothing, not even its caption; null is a block that is absent.
 */
export interface PrintModel {
  readonly title: string;
  /** What the law wants under the title. */
  readonly declaration?: string;
  /** One page each; none gives one page without a label. */
  readonly copyLabels: readonly string[];
  readonly company: PrintCompany;
  readonly doc: PrintDoc;
  readonly billTo: PrintParty | null;
  readonly shipTo: PrintParty | null;
  readonly columns: readonly PrintColumn[];
  /** Without the charges, which stand in the totals. */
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
  /** Code and name: "33 — Tamil Nadu". */
  readonly state: string;
  /** The company's own fields, under the name. */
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
  /** The reason, which may be empty; null while the document stands. */
  readonly cancelled: string | null;
  /** Facts that only some types of document have. */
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
  /** Under the name: the document that the line was made from. */
  readonly sub?: string;
  /** Under the name too: the company's own fields of the item. */
  readonly fields?: readonly PrintPair[];
  readonly details?: readonly string[];
}

export type ItemDetailLabels = Readonly<Record<ItemDetailKey, string>>;

export interface PrintTaxRow {
  /** A row of the kind "levy" bears no GST. */
  readonly kind: 'gst' | 'igst' | 'exempt' | 'levy';
  readonly hsn: string;
  /** Of the GST alone. */
  readonly rate: string;
  readonly taxable: string;
  readonly cgst: string;
  readonly sgst: string;
  readonly igst: string;
  readonly cess: string;
  readonly total: string;
  /** Half of `rate` when absent, like `sgstRate`. */
  readonly cgstRate?: string;
  readonly sgstRate?: string;
  /** Taxes that are no GST, each with its name and rate: "Mandi tax 2%". */
  readonly levies?: readonly PrintPair[];
}

export type PrintTaxMode = 'none' | 'intra' | 'inter' | 'mixed';

export interface PrintTotals {
  readonly subtotal: string;
  /** What the items' amounts add up to, where the subtotal leaves out the tax that they hold. */
  readonly itemsTotal?: string;
  readonly docDiscount: string | null;
  readonly docDiscountPct?: string | null;
  readonly charges?: readonly PrintPair[];
  /** The subtotal holds the tax. */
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
  /** Plain, for a payment app: 5784.00. */
  readonly grandTotalRaw: string;
  readonly received: string | null;
  readonly receivedRows?: readonly PrintPair[];
  /** The total with the tax, and the tax that the buyer pays elsewhere. */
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
  /** A challan that goes with the goods and tells no amounts. */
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
  /** The slip to tear off. */
  readonly acknowledgement: boolean;
}

/** What an edition of the product adds to a document. */
export interface PrintBlock {
  readonly id: string;
  readonly title: string;
  readonly rows: readonly PrintPair[];
}
