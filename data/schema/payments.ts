import { Table } from '@powersync/common';
import { integer, rowMeta, text } from './columns';

export const paymentsTables = {
  payments: new Table(
    {
      branch_id: text,
      firm_id: text,
      kind: text,
      status: text,
      number: text,
      series_id: text,
      fy: text,
      pay_date: text,
      party_id: text,
      mode: text,
      account_id: text,
      currency: text,
      exchange_rate: text,
      amount_fx: text,
      amount_minor: integer,
      fx_diff_minor: integer,
      reference: text,
      notes: text,
      cancel_reason: text,
      cancelled_at: text,
      finalized_at: text,
      device_id: text,
      created_by: text,
      revision: integer,
      amended_at: text,
      bank_account_id: text,
      printed_at: text,
      print_count: integer,
      discount_minor: integer,
      amount_split: text,
      ...rowMeta,
    },
    {
      indexes: {
        company_kind_date: ['company_id', 'kind', 'pay_date'],
        party: ['party_id'],
        firm: ['company_id', 'firm_id', 'deleted_at'],
      },
    },
  ),
  payment_allocations: new Table(
    {
      payment_id: text,
      invoice_id: text,
      amount_fx: text,
      amount_minor: integer,
      fx_diff_minor: integer,
      ...rowMeta,
    },
    { indexes: { payment: ['payment_id'], invoice: ['invoice_id'] } },
  ),
};
