/** The columns of the item table that a company can choose and arrange, in their usual order. */
export const availableColumnKeys = [
  'sl',
  'name',
  'code',
  'hsn',
  'description',
  'mrp',
  'count',
  'qty',
  'free_qty',
  'unit',
  'price',
  'taxable_price',
  'discount',
  'discount_pct',
  'taxable_amount',
  'tax_pct',
  'tax_amount',
  'cess',
  'amount',
] as const;

/**
 * Columns for item details such as the batch number. The company cannot arrange them. The columns from `batch_no` to
 * `model` are added automatically if the company prints the detail and a line has it. The others are never added:
 * serial numbers are printed below the item's name, and items have no colour or material.
 */
export const reservedColumnKeys = [
  'batch_no',
  'expiry',
  'mfg_date',
  'size',
  'model',
  'colour',
  'material',
  'serial',
] as const;

export type ColumnKey = (typeof availableColumnKeys)[number] | (typeof reservedColumnKeys)[number];
export type ItemDetailKey = 'batch_no' | 'expiry' | 'mfg_date' | 'size' | 'model' | 'serial';

export const defaultColumnKeys: readonly ColumnKey[] = [
  'sl',
  'name',
  'hsn',
  'qty',
  'unit',
  'price',
  'discount',
  'tax_amount',
  'amount',
];

export const thermalColumnKeys: readonly ColumnKey[] = ['sl', 'hsn', 'unit', 'mrp', 'description'];

/** The columns that a challan without amounts leaves out. */
export const amountColumnKeys: readonly ColumnKey[] = [
  'mrp',
  'price',
  'taxable_price',
  'discount',
  'discount_pct',
  'taxable_amount',
  'tax_pct',
  'tax_amount',
  'cess',
  'amount',
];

export const numericColumns: ReadonlySet<string> = new Set([...amountColumnKeys, 'count', 'qty', 'free_qty']);

/** The details that a thermal receipt prints on one line, in this order. Serial numbers get a line of their own. */
export const thermalDetailOrder: readonly ItemDetailKey[] = ['batch_no', 'model', 'expiry', 'mfg_date', 'size'];
