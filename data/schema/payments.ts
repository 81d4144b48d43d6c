import {
  amount,
  balance,
  bookedDay,
  CompanyTable,
  decimal,
  integer,
  moneyRows,
  oneOf,
  rate,
  rowMeta,
  text,
  time,
} from './columns';

export const paymentsTables = {
  payments: new CompanyTable(
    {
      branch_id: text,
      firm_id: text,
      kind: oneOf('in', 'out'),
      status: oneOf('draft', 'finalized', 'cancelled'),
      number: text,
      series_id: text,
      fy: text,
      pay_date: bookedDay,
      party_id: text,
      mode: text,
      account_id: text,
      currency: text,
      exchange_rate: rate,
      amount_fx: decimal,
      amount_minor: amount,
      fx_diff_minor: balance,
      reference: text,
      notes: text,
      cancel_reason: text,
      cancelled_at: time,
      finalized_at: time,
      device_id: text,
      created_by: text,
      revision: integer,
      amended_at: time,
      bank_account_id: text,
      printed_at: time,
      print_count: integer,
      discount_minor: amount,
      amount_split: moneyRows,
      ...rowMeta,
    },
    {
      indexes: {
        /**
         * Includes the columns that payment lists filter, sort and search by, so that SQLite reads fewer table rows.
         */
        list: [
          'company_id',
          'kind',
          'pay_date',
          'number',
          'deleted_at',
          'status',
          'party_id',
          'firm_id',
          'mode',
          'amount_minor',
          'discount_minor',
          'reference',
          'amount_split',
        ],
        /**
         * Includes the columns that a party's statement and the sum of its advances need, so that SQLite reads fewer
         * table rows.
         */
        party: [
          'party_id',
          'company_id',
          'deleted_at',
          'status',
          'kind',
          'pay_date',
          'created_at',
          'number',
          'firm_id',
          'amount_minor',
          'discount_minor',
        ],
        number: ['company_id', 'number'],
        firm: ['company_id', 'firm_id', 'deleted_at'],
      },
    },
  ),
  payment_allocations: new CompanyTable(
    {
      payment_id: text,
      invoice_id: text,
      amount_fx: decimal,
      amount_minor: amount,
      fx_diff_minor: balance,
      ...rowMeta,
    },
    {
      // Both indexes include the amounts, so that links can be added up without reading table rows.
      indexes: {
        payment: ['payment_id', 'deleted_at', 'amount_minor'],
        invoice: ['invoice_id', 'deleted_at', 'amount_minor'],
      },
    },
  ),
};
