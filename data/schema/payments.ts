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
        /** All that a list filters, sorts and searches by, so that only the rows shown are read. */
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
        /** The same for a party's statement and for what it has paid in advance. */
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
  payment_allocations: new Table(
    {
      payment_id: text,
      invoice_id: text,
      amount_fx: text,
      amount_minor: integer,
      fx_diff_minor: integer,
      ...rowMeta,
    },
    {
      // With the amounts, since every payment and every bill of a list asks for its allocations.
      indexes: {
        payment: ['payment_id', 'deleted_at', 'amount_minor'],
        invoice: ['invoice_id', 'deleted_at', 'amount_minor'],
      },
    },
  ),
};
