import type { ExpenseItem } from '@/data/cashbank/expenseItemRepository';
import type { UnitChoice } from '@/data/items/itemLookups';
import type { LineBatch } from '@/data/stock/batches';
import type { TaxCode } from '@/domain/gst/gstTerms';
import type { MasterPrice } from '@/domain/items/priceOnBill';
import type { Decimal } from '@/domain/money/decimal';
import type { CustomValue } from '../../../shared/customFields/customValues';
import type { LineTax } from '../../../shared/documents/lineTax';
import type { PaymentTerm } from '../../../shared/documents/paymentTerms';
import type { ItemPick, PartyPick } from '../loading/picks';
import type { EditorLine } from '../state/editorLine';
import type { BillLinkEntry, EditorState } from '../state/editorState';
import type { PaidRow } from '../state/paidRow';

export interface BatchApplyOptions {
  /** Whether the line takes over the batch's MRP. */
  readonly batchMrp: boolean;
  /** Whether the line's price is computed from the batch's MRP. */
  readonly mrpPrice: boolean;
}

/** An expense item, with its tax for the document's place of supply. */
export interface ExpenseItemPick
  extends Pick<ExpenseItem, 'id' | 'name' | 'hsnSac' | 'description' | 'price' | 'priceInclusive' | 'taxCode'> {
  readonly gstRate: Decimal;
  readonly tax?: LineTax;
}

type SetField = { [Field in keyof EditorState]: { type: 'set'; field: Field; value: EditorState[Field] } };

export type HeaderAction =
  | SetField[keyof EditorState]
  | { type: 'setMode'; mode: 'cash' | 'credit' }
  | { type: 'setLoyalty'; on: boolean; points: string }
  | { type: 'setBillLinks'; links: readonly BillLinkEntry[] }
  | { type: 'setParty'; party: PartyPick | null; companyState: string; dueDates: boolean }
  | { type: 'setDate'; date: string; terms: readonly PaymentTerm[] }
  | { type: 'setTerm'; term: PaymentTerm | null }
  | { type: 'setDocTerms'; id: string | null; text: string }
  | { type: 'setCustom'; fieldId: string; value: CustomValue }
  | { type: 'setFirm'; firmId: string; firmState: string }
  | { type: 'setRoundOff'; on: boolean }
  | { type: 'setRoundOffAmount'; amount: string; sum: string }
  | { type: 'setDocDiscount'; value: string }
  | { type: 'setDocDiscountPct'; value: string }
  | { type: 'restore'; state: EditorState };

export type PaidRowAction =
  | { type: 'setPaidRow'; key: string; patch: Partial<PaidRow> }
  | { type: 'addPaidRow'; bankAccountId?: string | null }
  | { type: 'removePaidRow'; key: string }
  | { type: 'receiveAll'; remaining: string }
  | { type: 'clearPaid' };

export type LineListAction =
  | { type: 'addLine'; line?: Partial<EditorLine>; after?: string; before?: string }
  | { type: 'commitQuick'; merge: boolean }
  | { type: 'moveLine'; key: string; to: number }
  | { type: 'duplicateLine'; key: string }
  | { type: 'removeLine'; key: string }
  | {
      type: 'applyBatches';
      key: string;
      picks: readonly { readonly batch: LineBatch; readonly qty: string }[];
      opts: BatchApplyOptions;
    }
  | { type: 'setCharge'; name: string; amount: string; sac: string; gstRate: string; taxCode: TaxCode };

export type LineAction =
  | { type: 'setLine'; key: string; patch: Partial<EditorLine> }
  /** Restores a line, e.g. after a barcode scanner has typed into one of its fields. */
  | { type: 'restoreLine'; line: EditorLine }
  | { type: 'setLineUnit'; key: string; unitCode: string }
  | { type: 'setUnitChoices'; choices: Readonly<Record<string, UnitChoice>> }
  /**
   * The user has entered on the line `key` how much its unit holds, e.g. 25 kilos in a bag. `units` is null if the user
   * undoes this.
   */
  | { type: 'setSecondUnit'; key: string; itemId: string; units: UnitChoice | null }
  /** The last price of each item for the document's party, or null if there is none. */
  | { type: 'applyPartyRates'; rates: Readonly<Record<string, MasterPrice | null>> }
  | { type: 'pickItem'; key: string; pick: ItemPick }
  | { type: 'pickExpenseItem'; key: string; item: ExpenseItemPick }
  | { type: 'setLineBatch'; key: string; batch: LineBatch; typed?: Partial<LineBatch>; opts: BatchApplyOptions }
  | { type: 'setLineSerials'; key: string; serialNos: readonly string[]; qty: string }
  | {
      type: 'setTracking';
      tracking: Readonly<Record<string, EditorLine['tracking']>>;
      factors?: Readonly<Record<string, string | null>>;
    }
  | { type: 'setQty'; key: string; qty: string }
  | { type: 'setPrice'; key: string; price: string; inclusive?: boolean }
  | { type: 'setDiscount'; key: string; entry: 'pct' | 'amount'; value: string }
  | { type: 'setTax'; key: string; gstRate: string; cessRate?: string; taxCode?: TaxCode; tax?: LineTax }
  | { type: 'setPriceInclusive'; on: boolean }
  | { type: 'remapTax'; companyState: string };

export type EditorAction = HeaderAction | PaidRowAction | LineListAction | LineAction;

export type EditorCases<Action extends EditorAction> = {
  readonly [Type in Action['type']]: (state: EditorState, action: Extract<Action, { type: Type }>) => EditorState;
};
