import { balance, bookedDay, CompanyTable, day, decimal, flag, integer, rowMeta, text } from './columns';

export const partiesTables = {
  parties: new CompanyTable(
    {
      kind: text,
      name: text,
      phone: text,
      email: text,
      gstin: text,
      state_code: text,
      currency: text,
      billing_address: text,
      /** Unused: addresses are in `shipping_addresses`. */
      shipping_address: text,
      credit_days: integer,
      opening_balance_minor: balance,
      gst_type: text,
      group_id: text,
      credit_limit_minor: integer,
      is_active: flag,
      notes: text,
      shipping_addresses: text,
      /**
       * JSON list of former values of `kind`, `gstin` and others, each with the day until which it applied. Only the
       * service writes it.
       */
      past: text,
      ...rowMeta,
    },
    {
      indexes: {
        company_name: ['company_id', 'name'],
        company_group: ['company_id', 'group_id'],
        /** Includes the columns that party lists filter and sort by, so that SQLite reads fewer table rows. */
        list: ['company_id', 'deleted_at', 'is_active', 'name', 'kind', 'group_id', 'updated_at', 'phone', 'gstin'],
      },
    },
  ),
  party_groups: new CompanyTable({
    name: text,
    sort_order: integer,
    ...rowMeta,
  }),
  loyalty_ledger: new CompanyTable(
    {
      party_id: text,
      kind: text,
      points_c: balance,
      entry_date: bookedDay,
      invoice_id: text,
      expires_at: day,
      note: text,
      created_by: text,
      ...rowMeta,
    },
    {
      indexes: {
        /** Includes the points, so that the balances of all parties can be added up without reading table rows. */
        party: ['company_id', 'party_id', 'deleted_at', 'kind', 'points_c', 'entry_date', 'created_at'],
        invoice: ['invoice_id', 'kind', 'deleted_at', 'points_c'],
        party_points: ['party_id'],
      },
    },
  ),
  party_item_rates: new CompanyTable(
    {
      party_id: text,
      item_id: text,
      side: text,
      unit_price: decimal,
      price_inclusive: flag,
      ...rowMeta,
    },
    { indexes: { party: ['company_id', 'party_id', 'side'] } },
  ),
};
