/*
 * Declares the tables for currencies, exchange rates and taxes, where `tax_group_members` links a
 * group to its rates, so that one group can combine several.
 */
import { CompanyTable, day, decimal, flag, integer, rate, rowMeta, text, time } from './columns';

/**
 * `currencies` has no `company_id`, `hlc` or `sync_status`, so `updateRow`, which stamps the last
 * two, does not fit it.
 */
export const taxesTables = {
  currencies: new CompanyTable({
    code: text,
    name: text,
    symbol: text,
    minor_units: integer,
    updated_at: time,
  }),
  exchange_rates: new CompanyTable({
    currency: text,
    rate_date: day,
    rate: rate,
    ...rowMeta,
  }),
  tax_rates: new CompanyTable({
    name: text,
    component: text,
    percent: decimal,
    is_system: flag,
    ...rowMeta,
  }),
  tax_groups: new CompanyTable({
    name: text,
    is_system: flag,
    is_default: flag,
    exempt: flag,
    ...rowMeta,
  }),
  tax_group_members: new CompanyTable(
    {
      group_id: text,
      rate_id: text,
      ...rowMeta,
    },
    { indexes: { group: ['group_id'] } },
  ),
};
