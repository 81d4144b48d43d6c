import type { TaxComponent } from '@/data/documents/invoiceLine';
import { lineFields } from '@/data/documents/lineFields';
import type { LineItc } from '@/data/finalizer/documents/documentInput';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { LineBatch } from '@/data/stock/batches';
import type { LineKind, TaxCode } from '@/domain/gst/gstTerms';
import type { MasterPrice, PriceList } from '@/domain/items/priceOnBill';
import { blankFields, type FormFields } from './formFields';
import { nextLineKey } from './lineKey';

/** A line of a document in the editor. Numbers are text, as the user typed them or as the editor filled them in. */
export interface EditorLine extends Omit<FormFields<typeof lineFields>, 'description'> {
  readonly key: string;
  readonly kind: LineKind;
  readonly name: string;
  readonly discount: string;
  /**
   * Whether the line's discount is a percentage (`discountPct`) or an amount (`discount`). The other field is computed
   * from it. Null if the line has no discount.
   */
  readonly discountEntry: 'pct' | 'amount' | null;
  /**
   * Discount in rupees per base unit, e.g. the item's own discount. The line's discount is computed from it and the
   * quantity. Null without such a discount, e.g. once the user types a discount for the line.
   */
  readonly unitOff: MasterPrice | null;
  /** Cost of one base unit, for the profit of a sale. */
  readonly purchasePrice: string | null;
  /**
   * Stock that this document can take, in base units. It includes what the stored document took. Null if the stock is
   * not known, or if the item's stock is not counted.
   */
  readonly stockHint: string | null;
  /** Unit in which the item's stock is counted. "" for none. */
  readonly stockUnit?: string;
  /** Line units in one base unit of the item, e.g. 12 when the line counts the pieces of a box. */
  readonly unitFactor: string;
  readonly unitChoices: UnitChoice | null;
  /** The item's units as they are today. Only set if `unitChoices` came from a stored document. */
  readonly itemUnits?: UnitChoice;
  readonly itc: LineItc;
  readonly taxCode: TaxCode;
  /**
   * Number of the document that this line bills, e.g. of a challan. Empty if there is none, or if the bill itself names
   * that number as `poNumber`.
   */
  readonly sourceNo: string;
  readonly tracking: 'batch' | 'serial' | null;
  readonly batch: LineBatch | null;
  readonly serialNos: readonly string[];
  /** Secondary units in one base unit, e.g. 12 pieces in a box. Each piece of a box has its own serial number. */
  readonly serialFactor: string | null;
  /**
   * Tax of the item or charge when it was entered, as text from `taxText`. It shows later whether the user has chosen
   * another tax for the line.
   */
  readonly itemTax: string | null;
  /**
   * Whether units, tracking and discount were stored with the line. Later changes of the item then do not affect the
   * stored document, except that a line without tracking can get a batch.
   */
  readonly asAgreed: boolean;
  /** The prices that can apply to the line: those of its item or, on a return, the price on the bill. */
  readonly priceList: PriceList | null;
  /**
   * Whether the price follows `priceList`, e.g. when the quantity changes. False once the user types a price. Absent
   * for any other price, e.g. that of a stored bill.
   */
  readonly priceAuto?: boolean;
  /** Only on a line that was copied from another document: whether GST was charged there. */
  readonly boreTax?: boolean;
  /**
   * The price with tax that was agreed on another document, if it still applies. The line's price is computed from it
   * until the user types one.
   */
  readonly agreedPrice?: PriceList;
  /**
   * Whether a return fills in the free quantity itself: free goods are returned together with the last goods of their
   * line. False e.g. once the user types the quantity.
   */
  readonly freeAuto?: boolean;
  readonly components?: readonly TaxComponent[] | null;
  /**
   * The quantity before serial numbers on the line changed it. Blank on a stored line whose pieces all have a number:
   * its quantity then follows these numbers.
   */
  readonly typedQty?: string;
  /**
   * Earlier values of the line. They are restored when the user undoes a change, e.g. by typing the old value again.
   */
  readonly before?: {
    readonly price?: Pick<EditorLine, 'unitPrice' | 'priceAuto'>;
    /**
     * The price that the user typed for one stock unit, e.g. a kilo. It was typed before the user entered how much the
     * line's unit holds, e.g. 25 kilos in a bag.
     */
    readonly ofStock?: string;
    readonly discount?: Pick<
      EditorLine,
      'discount' | 'discountPct' | 'discountEntry' | 'unitOff' | 'qty' | 'unitPrice'
    >;
    readonly tax?: Pick<EditorLine, 'gstRate' | 'cessRate' | 'taxCode'>;
    /**
     * The MRP that the line had before it got a batch with another MRP. It is restored if the line then gets a batch
     * without an MRP.
     */
    readonly mrp?: string;
    /** Fields that an expense only has with GST, kept while GST is switched off. */
    readonly gst?: Pick<EditorLine, 'discount' | 'discountPct' | 'discountEntry' | 'itc'>;
    /** Stored batches that the line had. Typing the details of one of them selects it again. */
    readonly batches?: readonly LineBatch[];
    /** The batch that was last found not to be in stock. The line's card warns while the line has this batch. */
    readonly batchNotInStock?: LineBatch | null;
    /**
     * The batch number and the other batch fields that the user typed. Absent once a batch was picked in the dialog.
     */
    readonly typed?: Partial<LineBatch>;
    /**
     * The line's earlier states, one for each item that it had. Picking one of these items again restores its state.
     */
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
