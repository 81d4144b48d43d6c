import { Table } from '@powersync/common';
import { integer, rowMeta, text } from './columns';

export const taxesTables = {
  currencies: new Table({
    code: text,
    name: text,
    symbol: text,
    minor_units: integer,
    updated_at: text,
  }),
  exchange_rates: new Table({
    currency: text,
    rate_date: text,
    rate: text,
    ...rowMeta,
  }),
  tax_rates: new Table({
    name: text,
    component: text,
    percent: text,
    is_system: integer,
    ...rowMeta,
  }),
  tax_groups: new Table({
    name: text,
    is_system: integer,
    is_default: integer,
    exempt: integer,
    ...rowMeta,
  }),
  tax_group_members: new Table(
    {
      group_id: text,
      rate_id: text,
      ...rowMeta,
    },
    { indexes: { group: ['group_id'] } },
  ),
};
