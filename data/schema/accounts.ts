import { Table } from '@powersync/common';
import { integer, rowMeta, text } from './columns';

export const accountsTables = {
  accounts: new Table(
    {
      code: text,
      name: text,
      type: text,
      kind: text,
      group_code: text,
      parent_ledger_code: text,
      display_code: text,
      tally_group: text,
      is_system: integer,
      enabled: integer,
      /** JSON, kept by the service: the groups and parents that it stood under before, each until a day. */
      past: text,
      ...rowMeta,
    },
    { indexes: { company_code: ['company_id', 'code'] } },
  ),
  fiscal_periods: new Table({
    fy: text,
    starts_on: text,
    ends_on: text,
    locked_at: text,
    locked_by: text,
    ...rowMeta,
  }),
  bank_accounts: new Table(
    {
      name: text,
      bank_name: text,
      account_no: text,
      ifsc: text,
      upi_id: text,
      holder_name: text,
      print_upi_qr: integer,
      print_details: integer,
      ...rowMeta,
    },
    { indexes: { company: ['company_id'] } },
  ),
  bank_account_print_firms: new Table(
    {
      bank_account_id: text,
      firm_id: text,
      kind: text,
      ...rowMeta,
    },
    { indexes: { company: ['company_id'], bank: ['bank_account_id'] } },
  ),
  cash_transfers: new Table(
    {
      kind: text,
      from_bank_account_id: text,
      to_bank_account_id: text,
      amount_minor: integer,
      transfer_date: text,
      description: text,
      revision: integer,
      amended_at: text,
      device_id: text,
      created_by: text,
      /** The payment or document that carries the cheque, and the money row in it. */
      cheque_source_id: text,
      cheque_row_id: text,
      ...rowMeta,
    },
    { indexes: { company: ['company_id', 'transfer_date'], cheque: ['cheque_source_id'] } },
  ),
  journal_entries: new Table(
    {
      branch_id: text,
      entry_date: text,
      source_type: text,
      source_id: text,
      narration: text,
      device_id: text,
      created_by: text,
      ...rowMeta,
    },
    {
      indexes: {
        source: ['source_type', 'source_id'],
        record: ['source_id'],
        date: ['company_id', 'entry_date'],
      },
    },
  ),
  journal_lines: new Table(
    {
      entry_id: text,
      line_no: integer,
      /** Balances are summed by code; `account_id` is empty when no such account is on file. */
      account_code: text,
      account_id: text,
      party_id: text,
      bank_account_id: text,
      debit_minor: integer,
      credit_minor: integer,
      fx_amount: text,
      fx_currency: text,
      ...rowMeta,
    },
    {
      // Balances run over many thousands of lines: the first three hold the amounts, so that none of those lines is read.
      indexes: {
        account: ['company_id', 'account_code', 'entry_id', 'debit_minor', 'credit_minor'],
        party: ['company_id', 'party_id', 'account_code', 'debit_minor', 'credit_minor'],
        bank: ['bank_account_id', 'account_code', 'entry_id', 'debit_minor', 'credit_minor', 'company_id'],
        entry: ['entry_id'],
      },
    },
  ),
};
