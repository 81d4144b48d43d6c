import { amount, bookedDay, CompanyTable, count, day, decimal, flag, integer, rowMeta, text, time } from './columns';

export const accountsTables = {
  accounts: new CompanyTable(
    {
      code: text,
      name: text,
      type: text,
      kind: text,
      group_code: text,
      parent_ledger_code: text,
      display_code: text,
      tally_group: text,
      is_system: flag,
      enabled: flag,
      /**
       * JSON list of former groups and parent ledgers, each with the day until which it applied. Only the service
       * writes it.
       */
      past: text,
      ...rowMeta,
    },
    { indexes: { company_code: ['company_id', 'code'] } },
  ),
  fiscal_periods: new CompanyTable({
    fy: text,
    starts_on: day,
    ends_on: day,
    locked_at: time,
    locked_by: text,
    ...rowMeta,
  }),
  bank_accounts: new CompanyTable(
    {
      name: text,
      bank_name: text,
      account_no: text,
      ifsc: text,
      upi_id: text,
      holder_name: text,
      print_upi_qr: flag,
      print_details: flag,
      ...rowMeta,
    },
    { indexes: { company: ['company_id'] } },
  ),
  bank_account_print_firms: new CompanyTable(
    {
      bank_account_id: text,
      firm_id: text,
      kind: text,
      ...rowMeta,
    },
    { indexes: { company: ['company_id'], bank: ['bank_account_id'] } },
  ),
  cash_transfers: new CompanyTable(
    {
      kind: text,
      from_bank_account_id: text,
      to_bank_account_id: text,
      amount_minor: amount,
      transfer_date: bookedDay,
      description: text,
      revision: integer,
      amended_at: time,
      device_id: text,
      created_by: text,
      /**
       * On a cheque's deposit or withdrawal: the payment or document with the cheque, and the id of the cheque's
       * `SplitRow` there.
       */
      cheque_source_id: text,
      cheque_row_id: text,
      ...rowMeta,
    },
    { indexes: { company: ['company_id', 'transfer_date'], cheque: ['cheque_source_id'] } },
  ),
  journal_entries: new CompanyTable(
    {
      branch_id: text,
      entry_date: bookedDay,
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
  journal_lines: new CompanyTable(
    {
      entry_id: text,
      line_no: integer,
      /** Balances are summed by this code. `account_id` is empty when the chart of accounts has no row for the code. */
      account_code: text,
      account_id: text,
      party_id: text,
      bank_account_id: text,
      debit_minor: count,
      credit_minor: count,
      fx_amount: decimal,
      fx_currency: text,
      ...rowMeta,
    },
    {
      // The first three indexes include the amounts, so that SQLite reads no table rows for a balance, which can add up
      // many thousands of lines.
      indexes: {
        account: ['company_id', 'account_code', 'entry_id', 'debit_minor', 'credit_minor'],
        party: ['company_id', 'party_id', 'account_code', 'debit_minor', 'credit_minor'],
        bank: ['bank_account_id', 'account_code', 'entry_id', 'debit_minor', 'credit_minor', 'company_id'],
        entry: ['entry_id'],
      },
    },
  ),
};
