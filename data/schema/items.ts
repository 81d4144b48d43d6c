/*
 * Declares the tables for items and what belongs to them, such as units, categories, raw items,
 * pictures, batches and serial numbers. `schema.ts` spreads them into the company's schema, where
 * the keys become the table names and `tableColumns` takes its column names from them. Rows refer
 * to each other by plain text ids such as `item_id` and `unit_id`. No foreign keys are declared
 * here, so the code that writes a row has to keep these ids valid. The column constants give each
 * column both its SQLite type and the form that `columnForm` reports.
 */
import { CompanyTable, day, decimal, flag, integer, rowMeta, stamp, text, time } from './columns';

/**
 * Quantities and prices are decimal text, which SQLite compares character by character: '10' sorts
 * before '9' unless a query casts the column to a number. This also holds for `amount` in
 * `item_bom_costs`, which takes text such as '12.50' and not whole paise like the `amount` form.
 * `mfg_date` and `exp_date` are plain `text`, so their form does not require YYYY-MM-DD.
 * `item_code_series` has no `deleted_at`, so `deleteRow` does not fit it. In the `company_name`
 * index, `deleted_at` stands before `name`, so that once the company and `deleted_at` are fixed,
 * the rows come out in name order.
 */
export const itemsTables = {
  item_code_series: new CompanyTable({
    prefix: text,
    next_number: integer,
    org_id: text,
    company_id: text,
    hlc: stamp,
    sync_status: text,
    created_at: time,
    updated_at: time,
  }),
  item_bom: new CompanyTable(
    {
      item_id: text,
      raw_item_id: text,
      qty: decimal,
      unit_id: text,
      line_no: integer,
      ...rowMeta,
    },
    { indexes: { item: ['company_id', 'item_id'] } },
  ),
  item_bom_costs: new CompanyTable(
    {
      item_id: text,
      label: text,
      account_id: text,
      amount: decimal,
      payment_mode: text,
      line_no: integer,
      ...rowMeta,
    },
    { indexes: { item: ['company_id', 'item_id'] } },
  ),
  item_images: new CompanyTable(
    {
      item_id: text,
      sort_order: integer,
      is_primary: flag,
      thumb: text,
      width: integer,
      height: integer,
      status: text,
      bytes: integer,
      content_type: text,
      storage_key: text,
      ...rowMeta,
    },
    { indexes: { item: ['item_id', 'company_id'] } },
  ),
  units: new CompanyTable({
    code: text,
    name: text,
    decimals: integer,
    is_system: flag,
    uqc: text,
    ...rowMeta,
  }),
  categories: new CompanyTable({
    name: text,
    parent_id: text,
    ...rowMeta,
  }),
  items: new CompanyTable(
    {
      kind: text,
      name: text,
      sku: text,
      hsn_sac: text,
      description: text,
      unit_id: text,
      secondary_unit_id: text,
      /** Secondary units in one base unit, e.g. 12 pieces in a box. */
      conversion_factor: decimal,
      category_id: text,
      tax_group_id: text,
      tax_rate_id: text,
      gst_rate: decimal,
      cess_rate: decimal,
      sale_price: decimal,
      wholesale_price: decimal,
      purchase_price: decimal,
      mrp: decimal,
      price_inclusive: flag,
      wholesale_price_inclusive: flag,
      purchase_price_inclusive: flag,
      sale_discount: decimal,
      sale_discount_type: text,
      wholesale_min_qty: decimal,
      tax_on_mrp: flag,
      mrp_sale_disc_pct: decimal,
      mrp_wholesale_disc_pct: decimal,
      track_stock: flag,
      track_batch: flag,
      track_serial: flag,
      min_stock: decimal,
      location: text,
      image_thumb: text,
      is_active: flag,
      opening_qty: decimal,
      opening_price: decimal,
      opening_as_of: day,
      /**
       * JSON list of former values of `kind`, `category_id` and others, each with the day until which it applied. Only
       * the service writes it.
       */
      past: text,
      ...rowMeta,
    },
    {
      indexes: {
        /**
         * Includes nearly all columns that item lists filter and sort by, so that a search usually reads only the
         * displayed rows from the table.
         */
        company_name: [
          'company_id',
          'deleted_at',
          'name',
          'is_active',
          'kind',
          'sku',
          'hsn_sac',
          'location',
          'track_stock',
          'min_stock',
          'sale_price',
          'updated_at',
        ],
        company_sku: ['company_id', 'sku'],
        company_category: ['company_id', 'category_id'],
      },
    },
  ),
  item_categories: new CompanyTable(
    {
      item_id: text,
      category_id: text,
      ...rowMeta,
    },
    { indexes: { item: ['item_id'], category: ['company_id', 'category_id'] } },
  ),
  unit_conversions: new CompanyTable(
    {
      base_unit_id: text,
      secondary_unit_id: text,
      factor: decimal,
      ...rowMeta,
    },
    { indexes: { pair: ['company_id', 'base_unit_id', 'secondary_unit_id'] } },
  ),
  item_batches: new CompanyTable(
    {
      item_id: text,
      batch_no: text,
      mrp: decimal,
      model_no: text,
      size: text,
      mfg_date: text,
      exp_date: text,
      ...rowMeta,
    },
    { indexes: { item: ['company_id', 'item_id'] } },
  ),
  item_serials: new CompanyTable(
    {
      item_id: text,
      serial_no: text,
      ...rowMeta,
    },
    { indexes: { item: ['company_id', 'item_id'] } },
  ),
  expense_items: new CompanyTable(
    {
      name: text,
      description: text,
      hsn_sac: text,
      price: decimal,
      price_inclusive: flag,
      tax_group_id: text,
      tax_rate_id: text,
      tax_code: text,
      ...rowMeta,
    },
    { indexes: { company: ['company_id'] } },
  ),
};
