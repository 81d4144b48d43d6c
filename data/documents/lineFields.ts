import { type FieldValues, field } from './fields';

const { text, id, flag, number, optional } = field;

/** Fields that a document's line takes over from the form. They are used like `documentFields`. */
export const lineFields = {
  itemId: id('item_id', 'copied'),
  description: text('description', 'copied'),
  itemDescription: text('item_description', 'copied'),
  hsnSac: text('hsn_sac', 'copied'),
  unitCode: text('unit_code', 'copied'),
  qty: number('qty', 'copied'),
  freeQty: number('free_qty', 'copied'),
  unitPrice: number('unit_price', 'copied'),
  discountPct: optional('discount_pct', 'copied'),
  inclusive: flag('inclusive', 'copied'),
  gstRate: number('gst_rate', 'copied'),
  cessRate: number('cess_rate', 'copied'),
  mrp: optional('mrp', 'copied'),
  taxGroupId: id('tax_group_id', 'copied'),
  taxRateId: id('tax_rate_id', 'copied'),
  expenseItemId: id('expense_item_id', 'copied', new Set(['expense'])),
  /**
   * Id of the line that this one was made from, e.g. the line of an order. For a return, it is the line of the bill.
   */
  sourceLineId: id('source_line_id', 'own'),
} as const;

export type LineFields = FieldValues<typeof lineFields>;
