import type { TaxComponent } from '@/data/documents/invoiceLine';
import type { LineItc } from '@/data/finalizer/documents/documentInput';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { LineBatch } from '@/data/stock/batches';
import type { LineKind, TaxCode } from '@/domain/gst/gstTerms';
import type { PriceList } from '@/domain/items/priceOnBill';
import { nextLineKey } from './lineKey';

/** A line while it is written. Every number is text, as it was typed or as the editor wrote it. */
export interface EditorLine {
  readonly key: string;
  readonly kind: LineKind;
  readonly itemId: string | null;
  readonly name: string;
  readonly hsnSac: string;
  readonly qty: string;
  readonly freeQty: string;
  readonly unitCode: string;
  readonly unitPrice: string;
  /** The price includes tax. */
  readonly inclusive: boolean;
  readonly discountPct: string;
  readonly discount: string;
  /** The discount that was typed last; the other one follows it. */
  readonly discountEntry: 'pct' | 'amount' | null;
  readonly gstRate: string;
  readonly cessRate: string;
  readonly mrp: string;
  /** What one base unit costs, for the profit of a sale. */
  readonly purchasePrice: string | null;
  /** The item's stock in base units, as far as this document may take from it. */
  readonly stockHint: string | null;
  /** Units of the line in one base unit of the item. */
  readonly unitFactor: string;
  readonly unitChoices: UnitChoice | null;
  readonly itc: LineItc;
  readonly taxCode: TaxCode;
  readonly expenseItemId: string | null;
  readonly itemDescription: string;
  /** The line of another document that this one bills. */
  readonly sourceLineId: string | null;
  /** The number of that document, when several are billed at once. */
  readonly sourceNo: string;
  readonly tracking: 'batch' | 'serial' | null;
  readonly batch: LineBatch | null;
  readonly serialNos: readonly string[];
  /** The item's secondary units in one base unit, by which serial numbers are counted. */
  readonly serialFactor: string | null;
  /** The prices that the masters have for it. */
  readonly priceList: PriceList | null;
  /**
   * The price is still the list's, and follows whatever changes on the bill. False once somebody typed one; absent while it
   * is that of another document.
   */
  readonly priceAuto?: boolean;
  /** The discount is still the item's own, in rupees off each unit. */
  readonly discountAuto?: boolean;
  /** The free goods are still those that a return takes back with the last of the line. */
  readonly freeAuto?: boolean;
  readonly components?: readonly TaxComponent[] | null;
  readonly taxGroupId?: string | null;
  readonly taxRateId?: string | null;
  readonly minStockHint?: string | null;
}

export const blankLine = (fields: Partial<EditorLine> = {}): EditorLine => ({
  key: nextLineKey(),
  kind: 'item',
  itemId: null,
  name: '',
  hsnSac: '',
  qty: '',
  freeQty: '',
  unitCode: '',
  unitPrice: '',
  inclusive: false,
  discountPct: '',
  discount: '',
  discountEntry: null,
  gstRate: '0',
  cessRate: '',
  mrp: '',
  purchasePrice: null,
  stockHint: null,
  unitFactor: '1',
  unitChoices: null,
  itc: 'input',
  taxCode: 'none',
  expenseItemId: null,
  itemDescription: '',
  sourceLineId: null,
  sourceNo: '',
  tracking: null,
  batch: null,
  serialNos: [],
  serialFactor: null,
  priceList: null,
  ...fields,
});
