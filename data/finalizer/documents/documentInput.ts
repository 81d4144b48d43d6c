import type { DocType } from '@/domain/documents/documentTypes';
import type { LineKind, TaxCode } from '@/domain/gst/gstTerms';
import type { Decimal } from '@/domain/money/decimal';
import type { AgreedLine, RoundingRule } from '../../documents/agreedTerms';
import type { DocumentFields } from '../../documents/documentFields';
import type { TaxComponent } from '../../documents/invoiceLine';
import type { LineFields } from '../../documents/lineFields';
import type { LineBatch } from '../../stock/batches';
import type { NumberIssue, SplitRow } from '../records';

/** The input tax credit choices of a purchase-side or expense line. */
export const lineItcChoices = ['input', 'capital_goods', 'ineligible_17_5', 'ineligible_other'] as const;
export type LineItc = (typeof lineItcChoices)[number];

type Given<Fields> = { readonly [Name in keyof Fields]?: Fields[Name] | null };

export interface LineInput extends Given<LineFields> {
  /** Absent means "item". */
  readonly kind?: LineKind;
  readonly qty: Decimal;
  /** Line units in one base unit of the item; absent, zero and less read as 1. */
  readonly unitFactor?: Decimal | null;
  readonly unitPrice: Decimal;
  /** A percent that is given decides the discount, whatever stands here. */
  readonly discount?: Decimal | null;
  readonly gstRate: Decimal;
  readonly taxCode?: TaxCode | '';
  /** Parts of a custom tax group; they take the place of `gstRate`. */
  readonly components?: readonly TaxComponent[];
  readonly itc?: LineItc;
  readonly batch?: LineBatch | null;
  readonly serialNos?: readonly string[] | null;
  /** Absent leaves it to the item as it is now. */
  readonly agreed?: AgreedLine | null;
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
export interface DocumentInput extends Given<DocumentFields> {
  readonly orgId: string;
  readonly companyId: string;
  /** The godown whose stock the document moves. */
  readonly branchId: string;
  readonly firmId: string;
  readonly docType: DocType;
  /** YYYY-MM-DD, like all dates here. */
  readonly docDate: string;
  readonly partyId?: string | null;
  readonly supplyType?: string;
  /** State code; on purchases the supplier's. */
  readonly placeOfSupply: string;
  /** "credit", "cash" or "bank". Stored as given; any other text posts as credit. */
  readonly paymentMode: string;
  /** Absent means the company's base currency. */
  readonly currency?: string;
  readonly exchangeRate?: Decimal;
  /** Absent leaves it to the company's setting, like the rule. */
  readonly roundOff?: boolean;
  readonly roundOffAmount?: Decimal | null;
  readonly rounding?: RoundingRule | null;
  readonly docDiscount?: Decimal | null;
  /** The percent that the discount was worked out from, for whoever changes the document later. */
  readonly docDiscountPct?: Decimal | null;
  /** Points redeemed, in hundredths. */
  readonly loyaltyPointsC?: bigint;
  /** The single receipt of older callers; it counts only without `receivedRows`. */
  readonly received?: {
    readonly mode?: string;
    readonly amountMinor?: bigint;
    readonly bankAccountId?: string | null;
  } | null;
  readonly receivedRows?: readonly SplitRow[] | null;
  readonly expenseNumber?: string | null;
  /** An amendment without it keeps the stored links; a list, even an empty one, replaces them. */
  readonly billLinks?: readonly BillLinkInput[] | null;
  /** What is left of a new bill is settled with what its party has in credit. An amendment does not read it. */
  readonly usesAdvance?: boolean;
  /**
   * Payments keep no more than this on an amended bill: the rest is in credit again. Without it, a total below what they hold is
   * refused.
   */
  readonly paidUpToMinor?: bigint | null;
  /** Of a return, the others of its bill that its form knew of. Absent, nobody asks whether there are more by now. */
  readonly returnsKnown?: string | null;
  /** An amendment reads neither this nor `source`. */
  readonly conversion?: ConversionInput | null;
  /** The record of another module that the document was made from. */
  readonly source?: { readonly type: string; readonly id: string } | null;
  /** Absent means the device's own series. An amendment reads it only when the document cannot keep its number. */
  readonly issue?: NumberIssue;
  readonly lines: readonly LineInput[];
}
