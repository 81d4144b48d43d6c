import type { RoundingRule } from '@/data/documents/agreedTerms';
import { documentFields } from '@/data/documents/documentFields';
import type { CustomValues } from '@/data/items/masterRepository';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import type { GstRegistration, SupplyType } from '@/domain/gst/gstTerms';
import type { ReturningBill } from '../returns/returningBill';
import { blankLine, type EditorLine } from './editorLine';
import { blankFields, type FormFields } from './formFields';
import { blankPaidRow, type PaidRow } from './paidRow';

/** What still fits the address box of a printed page. */
export const SHIPPING_ADDRESS_MAX = 600;

/** A part of a document that is set off against another bill of the party. */
export interface BillLinkEntry {
  readonly invoiceId: string;
  /** Whole paise in digits. */
  readonly amountMinor: string;
}

/** The documents that a new one is made from. */
export interface EditorConversion {
  readonly sources: readonly {
    readonly id: string;
    readonly docType: string;
    readonly number: string;
    readonly docDate: string;
    readonly advanceMinor: string;
  }[];
  readonly bulk: boolean;
  /** The advance came by a cheque that is at the bank: the order can be neither changed nor cancelled. */
  readonly chequeHolds?: boolean;
  /** Every line of the sources, with what of it was not billed yet. */
  readonly lines: readonly {
    readonly id: string;
    readonly sourceId: string;
    readonly remaining: string;
    readonly unitCode?: string;
    readonly unitFactor?: string;
  }[];
}

/** What a document was agreed under. Null leaves it to the firm and the settings as they are. */
export interface EditorTerms {
  /** Holds for as long as the document stays with its firm. */
  readonly firm: {
    readonly id: string;
    readonly stateCode: string;
    readonly registration: GstRegistration;
  } | null;
  readonly rounding: RoundingRule | null;
}

export const termsOfToday: EditorTerms = { firm: null, rounding: null };

/** A document of any type while it is written. It holds no totals; days are YYYY-MM-DD as far as they are typed. */
export interface EditorState extends FormFields<typeof documentFields> {
  readonly docType: DocType;
  /** Null until the document is stored. */
  readonly invoiceId: string | null;
  readonly revision: number;
  /** Only that of an expense is typed here. */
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
  /** The discount that was typed last; the other one does not count. */
  readonly docDiscountEntry: 'amount' | 'pct';
  readonly roundOff: boolean;
  /** A typed or stored round-off. It holds only while the total before it is still `sum`. */
  readonly roundOffKept: { readonly amount: string; readonly sum: string } | null;
  readonly terms: EditorTerms;
  /** Of the stored document, or of the bill that is returned, while it stays with its party. Points are in hundredths. */
  readonly billedPoints: BilledPoints | null;
  /** Of a return that names its bill. */
  readonly returning: ReturningBill | null;
  readonly receivedRows: readonly PaidRow[];
  readonly supplierGstType: string;
  /** Empty where none is known: the goods are then supplied where the firm is. */
  readonly partyState: string;
  /** Of the party: a due date that is so far from the document's is its own, and goes with it. */
  readonly creditDays: number;
  /** The date and time that the form itself wrote: they follow the clock until somebody types others. */
  readonly filledIn: string;
  /** The due date that was typed last: it is in force while `dueDate` still is the same. */
  readonly typedDue: string;
  readonly expenseGst: boolean;
  readonly priceInclusive: boolean;
  readonly wholesaleOn: boolean;
  readonly loyaltyUse: boolean;
  readonly loyaltyPoints: string;
  /** Charges stand last. */
  readonly lines: readonly EditorLine[];
  /** The line that is being entered; it is not among `lines` yet. */
  readonly quick: EditorLine;
  readonly custom: CustomValues;
  readonly billLinks: readonly BillLinkEntry[];
  readonly conversion: EditorConversion | null;
  /** The record of another module that the document was made from. */
  readonly source: { readonly type: string; readonly id: string } | null;
}

/** Points as they were agreed, and the amount that earned some. Texts, as a draft is kept. */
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
  /** How the first payment row starts. */
  readonly paidMode?: string;
  readonly paidBankAccountId?: string | null;
  readonly expenseGst?: boolean;
  /** Blank lines to start with. */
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
