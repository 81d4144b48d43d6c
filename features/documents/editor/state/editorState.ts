import type { RoundingRule } from '@/data/documents/agreedTerms';
import { documentFields } from '@/data/documents/documentFields';
import type { CustomValues } from '@/data/items/masterRepository';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { GstRegistration, SupplyType } from '@/domain/gst/gstTerms';
import type { ReturningBill } from '../returns/returningBill';
import { blankLine, type EditorLine } from './editorLine';
import { blankFields, type FormFields } from './formFields';
import { blankPaidRow, type PaidRow } from './paidRow';

/** A longer shipping address is cut off. */
export const SHIPPING_ADDRESS_MAX = 600;

/** An amount of the document that is set off against another bill or a return of the party. */
export interface BillLinkEntry {
  readonly invoiceId: string;
  /** Paise as text, since drafts are stored as JSON. */
  readonly amountMinor: string;
}

/** The documents that a new one is made from, e.g. the challans of a bill. */
export interface EditorConversion {
  readonly sources: readonly {
    readonly id: string;
    readonly docType: string;
    readonly number: string;
    readonly docDate: string;
    readonly advanceMinor: string;
  }[];
  readonly bulk: boolean;
  /**
   * Whether a cheque that paid the order's advance was already deposited or withdrawn. The order can then not be
   * cancelled, and the amount of that cheque cannot be changed.
   */
  readonly chequeHolds?: boolean;
  /** The lines of the source documents, with the quantity that is left to bill. Charges are left out if `bulk`. */
  readonly lines: readonly {
    readonly id: string;
    readonly sourceId: string;
    readonly remaining: string;
    readonly unitCode?: string;
    readonly unitFactor?: string;
  }[];
}

/**
 * The terms that a document was made under. A field is null if today's terms apply, i.e. those of the firm and the
 * settings.
 */
export interface EditorTerms {
  /** Ignored once the document is moved to another firm. */
  readonly firm: {
    readonly id: string;
    readonly stateCode: string;
    readonly registration: GstRegistration;
  } | null;
  readonly rounding: RoundingRule | null;
}

export const termsOfToday: EditorTerms = { firm: null, rounding: null };

/**
 * The form of a document of any type. Its totals are computed by `computeTotals`. Dates are YYYY-MM-DD, or text that is
 * still being typed.
 */
export interface EditorState extends FormFields<typeof documentFields> {
  readonly docType: DocType;
  /** Null until the document is saved. */
  readonly invoiceId: string | null;
  readonly revision: number;
  /** The document's number. A new document has none yet, unless the user typed one for an expense. */
  readonly number: string | null;
  readonly branchId: string;
  readonly firmId: string;
  readonly paymentMode: 'cash' | 'credit';
  readonly partyId: string | null;
  readonly partyName: string;
  readonly phone: string;
  readonly billingAddress: string;
  readonly supplyType: SupplyType;
  readonly docDate: string;
  readonly docDiscount: string;
  readonly docDiscountPct: string;
  /** Which of the two discount fields applies. The other one is ignored. */
  readonly docDiscountEntry: 'amount' | 'pct';
  readonly roundOff: boolean;
  /**
   * A typed or stored round-off. `sum` is the total before round-off that it was made for. Once that total changes, the
   * round-off is computed again.
   */
  readonly roundOffKept: { readonly amount: string; readonly sum: string } | null;
  readonly terms: EditorTerms;
  /** Loyalty points of the stored document or, on a credit note, those of its bill. Null e.g. on a new bill. */
  readonly billedPoints: BilledPoints | null;
  /** The part of the bill that is not returned yet. Only on a return that was made from its bill. */
  readonly returning: ReturningBill | null;
  readonly receivedRows: readonly PaidRow[];
  readonly supplierGstType: string;
  /** State code of the party. If it is empty, the firm's state is filled in as the place of supply. */
  readonly partyState: string;
  /** The party's credit period. A due date that was computed from it is cleared when the party changes. */
  readonly creditDays: number;
  /** Date and time that the form filled in. They follow the clock until the user changes them. */
  readonly filledIn: string;
  /** The due date that the user typed last. It tells `followClock` whether `dueDate` was typed or computed. */
  readonly typedDue: string;
  readonly expenseGst: boolean;
  readonly priceInclusive: boolean;
  readonly wholesaleOn: boolean;
  readonly loyaltyUse: boolean;
  readonly loyaltyPoints: string;
  /** Charges come last. */
  readonly lines: readonly EditorLine[];
  /** The line that is being entered. It is not among `lines` yet. */
  readonly quick: EditorLine;
  readonly custom: CustomValues;
  readonly billLinks: readonly BillLinkEntry[];
  readonly conversion: EditorConversion | null;
  /** The record of another module that the document was made from. */
  readonly source: { readonly type: string; readonly id: string } | null;
}

/**
 * Loyalty points of a stored document, in hundredths, and the amount that earned them. Numbers are text, since drafts
 * are stored as JSON.
 */
export interface BilledPoints {
  readonly used: string;
  readonly worthMinor: string;
  readonly paidMinor: string;
  readonly earned: string;
}

export interface BlankEditorOptions {
  readonly docType: DocType;
  readonly branchId: string;
  readonly firmId?: string;
  readonly today: string;
  /** HH:MM. */
  readonly now?: string;
  readonly stateCode: string;
  readonly cashByDefault?: boolean;
  readonly roundOff?: boolean;
  /** Payment mode of the first payment row. */
  readonly paidMode?: string;
  readonly paidBankAccountId?: string | null;
  readonly expenseGst?: boolean;
  /** Number of blank lines to start with. */
  readonly rows?: number;
}

function startsInCash({ docType, expenseGst, cashByDefault }: BlankEditorOptions): boolean {
  return docType === 'expense' ? !expenseGst : DocTypeSpecs.of(docType).cashToggle && cashByDefault === true;
}

export function blankEditor(options: BlankEditorOptions): EditorState {
  const { paidMode = 'cash', paidBankAccountId = null } = options;
  return {
    ...blankFields(documentFields),
    docType: options.docType,
    invoiceId: null,
    revision: 0,
    number: null,
    branchId: options.branchId,
    firmId: options.firmId ?? '',
    paymentMode: startsInCash(options) ? 'cash' : 'credit',
    partyId: null,
    partyName: '',
    phone: '',
    billingAddress: '',
    placeOfSupply: options.stateCode,
    supplyType: 'regular',
    docDate: options.today,
    docTime: options.now ?? '',
    docDiscount: '',
    docDiscountPct: '',
    docDiscountEntry: 'amount',
    roundOff: options.roundOff ?? true,
    roundOffKept: null,
    terms: termsOfToday,
    billedPoints: null,
    returning: null,
    receivedRows: [
      blankPaidRow(paidMode === 'cash' ? {} : { mode: paidMode, bankAccountId: paidBankAccountId, remembered: true }),
    ],
    supplierGstType: '',
    partyState: '',
    creditDays: 0,
    filledIn: '',
    typedDue: '',
    expenseGst: options.expenseGst ?? false,
    priceInclusive: false,
    wholesaleOn: true,
    loyaltyUse: false,
    loyaltyPoints: '',
    lines: Array.from({ length: options.rows ?? 0 }, () => blankLine()),
    quick: blankLine(),
    custom: {},
    billLinks: [],
    conversion: null,
    source: null,
  };
}

export const snapshotEditor = (state: EditorState): string => JSON.stringify(state);
