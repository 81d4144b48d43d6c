import type { DocType } from '@/domain/documents/documentTypes';
import type { LineKind, TaxCode } from '@/domain/gst/gstTerms';
import type { Decimal } from '@/domain/money/decimal';
import type { AgreedLine, RoundingRule } from '../../documents/agreedTerms';
import type { DocumentFields } from '../../documents/documentFields';
import type { TaxComponent } from '../../documents/invoiceLine';
import type { LineFields } from '../../documents/lineFields';
import type { LineBatch } from '../../stock/batches';
import type { NumberIssue, SplitRow } from '../records';

/** The choices for input tax credit on the lines of purchases, debit notes and expenses. */
export const lineItcChoices = ['input', 'capital_goods', 'ineligible_17_5', 'ineligible_other'] as const;
export type LineItc = (typeof lineItcChoices)[number];

type Given<Fields> = { readonly [Name in keyof Fields]?: Fields[Name] | null };

export interface LineInput extends Given<LineFields> {
  /** Absent means "item". */
  readonly kind?: LineKind;
  readonly qty: Decimal;
  /**
   * How many of the line's units make one base unit of the item, e.g. 12 if the line is in pieces and the base unit is
   * a box of 12. Absent, 0 or less means 1.
   */
  readonly unitFactor?: Decimal | null;
  readonly unitPrice: Decimal;
  /** Ignored when `discountPct` is given. */
  readonly discount?: Decimal | null;
  readonly gstRate: Decimal;
  readonly taxCode?: TaxCode | '';
  /**
   * The taxes that the line's tax consists of, e.g. those of a custom tax group. If there are any, they are charged
   * instead of `gstRate`.
   */
  readonly components?: readonly TaxComponent[];
  readonly itc?: LineItc;
  readonly batch?: LineBatch | null;
  readonly serialNos?: readonly string[] | null;
  /** How the item was counted, tracked and taxed when the line was first entered. Absent means as the item is now. */
  readonly agreed?: AgreedLine | null;
}

export interface BillLinkInput {
  readonly invoiceId: string;
  readonly amountMinor: bigint;
}

export interface PaymentLinkInput {
  readonly paymentId: string;
  readonly amountMinor: bigint;
}

export interface ConversionInput {
  readonly sources: readonly string[];
  readonly bulk: boolean;
  /** Whether an order that is billed in part stays open. The editor asks the user before it saves the bill. */
  readonly keepOpen?: boolean;
}

/** A document of any type, as it is handed over to be saved. */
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
  /** State code. On purchases and debit notes, the state of the supplier. */
  readonly placeOfSupply: string;
  /**
   * For an amendment: whether the form has told the user that the party's GSTIN is now of another state. The place of
   * supply then counts as chosen for that GSTIN, even if it stays as it was.
   */
  readonly placeConfirmed?: boolean;
  /** "credit", "cash" or "bank". Any other text is stored as it is, but posted like "credit". */
  readonly paymentMode: string;
  /** Absent means the company's base currency. */
  readonly currency?: string;
  readonly exchangeRate?: Decimal;
  /** Absent means the company's setting. */
  readonly roundOff?: boolean;
  readonly roundOffAmount?: Decimal | null;
  /** Null or absent means the rule in `Terms`. For a new bill, that is the company's setting. */
  readonly rounding?: RoundingRule | null;
  readonly docDiscount?: Decimal | null;
  /** The percentage that `docDiscount` was computed from, stored for later changes of the document. */
  readonly docDiscountPct?: Decimal | null;
  /** Points redeemed, in hundredths. */
  readonly loyaltyPointsC?: bigint;
  /** Money received or paid as a single amount. Ignored if there are `receivedRows`. */
  readonly received?: {
    readonly mode?: string;
    readonly amountMinor?: bigint;
    readonly bankAccountId?: string | null;
  } | null;
  readonly receivedRows?: readonly SplitRow[] | null;
  readonly expenseNumber?: string | null;
  /** All set-offs that the bill should have. Null or absent if the set-offs are not edited. */
  readonly billLinks?: readonly BillLinkInput[] | null;
  /**
   * Whether the open balance of a new bill is settled with the party's unused payments and returned goods. Ignored by
   * an amendment.
   */
  readonly usesAdvance?: boolean;
  /**
   * Payments that settle a new bill, each up to its amount, as far as it is unused and the bill is open. Ignored by an
   * amendment.
   */
  readonly payments?: readonly PaymentLinkInput[];
  /**
   * The amount that linked payments may still settle after an amendment. Anything above it is unlinked and becomes the
   * party's advance again. If null or absent, a total below the linked payments is refused.
   */
  readonly paidUpToMinor?: bigint | null;
  /**
   * For a return: `BillLeft.returnsKnown` from when the form was filled. The save is refused if other returns of the
   * same bill have changed since. Null or absent skips this check.
   */
  readonly returnsKnown?: string | null;
  /** The documents that a new one is made from, e.g. orders. An amendment ignores this and `source`. */
  readonly conversion?: ConversionInput | null;
  /** The record of another module that the document was made from. */
  readonly source?: { readonly type: string; readonly id: string } | null;
  /** How the document gets a new number. If absent, this device issues the number itself. */
  readonly issue?: NumberIssue;
  readonly lines: readonly LineInput[];
}
