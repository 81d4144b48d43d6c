import type { TaxComponent } from '@/data/documents/invoiceLine';
import { lineFields } from '@/data/documents/lineFields';
import type { LineItc } from '@/data/finalizer/documents/documentInput';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { LineBatch } from '@/data/stock/batches';
import type { LineKind, TaxCode } from '@/domain/gst/gstTerms';
import type { MasterPrice, PriceList } from '@/domain/items/priceOnBill';
import { blankFields, type FormFields } from './formFields';
import { nextLineKey } from './lineKey';

/** A line while it is written. Every number is text, as it was typed or as the editor wrote it. */
export interface EditorLine extends Omit<FormFields<typeof lineFields>, 'description'> {
  readonly key: string;
  readonly kind: LineKind;
  readonly name: string;
  readonly discount: string;
  /** The discount that was typed last; the other one follows it. */
  readonly discountEntry: 'pct' | 'amount' | null;
  /** Rupees off each base unit: the discount follows the quantity. Null once somebody typed one for the line. */
  readonly unitOff: MasterPrice | null;
  /** What one base unit costs, for the profit of a sale. */
  readonly purchasePrice: string | null;
  /** The item's stock in base units, as far as this document may take from it. */
  readonly stockHint: string | null;
  /** The unit in which it is counted, "" for none. */
  readonly stockUnit?: string;
  /** Units of the line in one base unit of the item. */
  readonly unitFactor: string;
  readonly unitChoices: UnitChoice | null;
  /** Those that its item has today, for a line that came with its own. */
  readonly itemUnits?: UnitChoice;
  readonly itc: LineItc;
  readonly taxCode: TaxCode;
  /** The number of the document that this one bills, when several are billed at once. */
  readonly sourceNo: string;
  readonly tracking: 'batch' | 'serial' | null;
  readonly batch: LineBatch | null;
  readonly serialNos: readonly string[];
  /** The item's secondary units in one base unit, by which serial numbers are counted. */
  readonly serialFactor: string | null;
  /** The tax that its item or charge had when it was entered, as `taxText` names it. */
  readonly itemTax: string | null;
  /** Units, tracking and discount are those that were agreed: today's item changes none of them. */
  readonly asAgreed: boolean;
  /** The prices that the masters have for it. */
  readonly priceList: PriceList | null;
  /**
   * The price is still the list's, and follows whatever changes on the bill. False once somebody typed one; absent while it
   * is that of another document.
   */
  readonly priceAuto?: boolean;
  /** Of a line that another document had: whether it bore GST there. */
  readonly boreTax?: boolean;
  /** What the goods cost with tax on another document, where that holds. The price follows it until somebody types one. */
  readonly agreedPrice?: PriceList;
  /** The free goods are still those that a return takes back with the last of the line. False once others were typed. */
  readonly freeAuto?: boolean;
  readonly components?: readonly TaxComponent[] | null;
  /** The quantity that was typed, where the serial numbers on the line need another. */
  readonly typedQty?: string;
  /** What nobody had typed, before somebody typed into it. */
  readonly before?: {
    readonly price?: Pick<EditorLine, 'unitPrice' | 'priceAuto'>;
    /** The price as it was typed for a unit of the stock, before somebody said what the line's unit holds. */
    readonly ofStock?: string;
    readonly discount?: Pick<
      EditorLine,
      'discount' | 'discountPct' | 'discountEntry' | 'unitOff' | 'qty' | 'unitPrice'
    >;
    readonly tax?: Pick<EditorLine, 'gstRate' | 'cessRate' | 'taxCode'>;
    /** Of the line, without its batch. */
    readonly mrp?: string;
    /** What an expense has with GST alone. */
    readonly gst?: Pick<EditorLine, 'discount' | 'discountPct' | 'discountEntry' | 'itc'>;
    /** Those on file. Typed again, their texts stand for the same ones. */
    readonly batches?: readonly LineBatch[];
    /** What was typed of the line's batch since it was picked. */
    readonly typed?: Partial<LineBatch>;
    /** The line with the other items that it had. */
    readonly items?: readonly EditorLine[];
  };
  readonly minStockHint?: string | null;
}

const { description: _, ...noFields } = blankFields(lineFields);

export const blankLine = (fields: Partial<EditorLine> = {}): EditorLine => ({
  ...noFields,
  key: nextLineKey(),
  kind: 'item',
  name: '',
  discount: '',
  discountEntry: null,
  unitOff: null,
  gstRate: '0',
  purchasePrice: null,
  stockHint: null,
  unitFactor: '1',
  unitChoices: null,
  itc: 'input',
  taxCode: 'none',
  sourceNo: '',
  tracking: null,
  batch: null,
  serialNos: [],
  serialFactor: null,
  itemTax: null,
  asAgreed: false,
  priceList: null,
  ...fields,
});
