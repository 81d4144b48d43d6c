import type { DocType } from '@/domain/documents/documentTypes';
import type { LineKind, TaxCode } from '@/domain/gst/gstTerms';
import type { Decimal } from '@/domain/money/decimal';
import type { TaxComponent } from '../../documents/invoiceLine';
import type { LineBatch } from '../../stock/batches';
import type { NumberIssue, SplitRow } from '../records';

/** The input tax credit choices of a purchase-side or expense line. */
export const lineItcChoices = ['input', 'capital_goods', 'ineligible_17_5', 'ineligible_other'] as const;
export type LineItc = (typeof lineItcChoices)[number];

export interface LineInput {
  readonly itemId?: string | null;
  /** Absent means "item". */
  readonly kind?: LineKind;
  readonly description?: string;
  readonly itemDescription?: string;
  readonly hsnSac?: string;
  readonly qty: Decimal;
  /** Moves stock, carries no value. */
  readonly freeQty?: Decimal | null;
  readonly unitCode?: string;
  /** Line units in one base unit of the item; absent, zero and less read as 1. */
  readonly unitFactor?: Decimal | null;
  readonly unitPrice: Decimal;
  readonly discount?: Decimal | null;
  /** When given it decides the discount, whatever `discount` says. */
  readonly discountPct?: Decimal | null;
  /** The price includes tax. */
  readonly inclusive?: boolean;
  readonly gstRate: Decimal;
  readonly cessRate?: Decimal | null;
  readonly taxCode?: TaxCode | '';
  /** Parts of a custom tax group; they take the place of `gstRate`. */
  readonly components?: readonly TaxComponent[];
  readonly taxGroupId?: string | null;
  readonly taxRateId?: string | null;
  readonly mrp?: Decimal | null;
  readonly itc?: LineItc;
  readonly expenseItemId?: string | null;
  /** The line of a source document that this line bills. */
  readonly sourceLineId?: string | null;
  readonly batch?: LineBatch | null;
  readonly serialNos?: readonly string[] | null;
}

export interface BillLinkInput {
  readonly invoiceId: string;
  readonly amountMinor: bigint;
}

export interface ConversionInput {
  readonly sources: readonly string[];
  readonly bulk: boolean;
  /** The user's answer when only a part of an order is billed. */
  readonly keepOpen?: boolean;
}

/** A sales, purchase or expense document, as the editor hands it over to be saved. */
export interface DocumentInput {
  readonly orgId: string;
  readonly companyId: string;
  /** The godown whose stock the document moves. */
  readonly branchId: string;
  readonly firmId: string;
  readonly docType: DocType;
  /** YYYY-MM-DD, like all dates here. */
  readonly docDate: string;
  readonly docTime?: string | null;
  readonly dueDate?: string | null;
  readonly partyId?: string | null;
  /** The buyer's name when there is no party. */
  readonly billingName?: string;
  readonly supplyType?: string;
  /** State code; on purchases the supplier's. */
  readonly placeOfSupply: string;
  readonly reverseCharge?: boolean;
  /** "credit", "cash" or "bank". Stored as given; any other text posts as credit. */
  readonly paymentMode: string;
  /** Absent means the company's base currency. */
  readonly currency?: string;
  readonly exchangeRate?: Decimal;
  /** Absent leaves it to the company's setting. */
  readonly roundOff?: boolean;
  readonly roundOffAmount?: Decimal | null;
  readonly docDiscount?: Decimal | null;
  readonly notes?: string;
  readonly poNumber?: string;
  readonly poDate?: string | null;
  readonly ewayBillNo?: string;
  readonly shippingAddress?: string;
  readonly termsId?: string | null;
  readonly termsText?: string;
  readonly paymentTerm?: string;
  /** Points redeemed, in hundredths. */
  readonly loyaltyPointsC?: bigint;
  /** The single receipt of older callers; it counts only without `receivedRows`. */
  readonly received?: {
    readonly mode?: string;
    readonly amountMinor?: bigint;
    readonly bankAccountId?: string | null;
  } | null;
  readonly receivedRows?: readonly SplitRow[] | null;
  /** The bill that a credit or debit note returns. */
  readonly refInvoiceId?: string | null;
  readonly refInvoiceNumber?: string;
  readonly refInvoiceDate?: string | null;
  readonly supplierBillNo?: string;
  readonly supplierBillDate?: string | null;
  readonly expenseAccountCode?: string;
  readonly expenseNumber?: string | null;
  /** An amendment without it keeps the stored links; a list, even an empty one, replaces them. */
  readonly billLinks?: readonly BillLinkInput[] | null;
  /** An amendment reads neither this nor `source`. */
  readonly conversion?: ConversionInput | null;
  /** The record of another module that the document was made from. */
  readonly source?: { readonly type: string; readonly id: string } | null;
  /** Absent means the device's own series. An amendment reads it only when the document moves to another firm. */
  readonly issue?: NumberIssue;
  readonly lines: readonly LineInput[];
}
