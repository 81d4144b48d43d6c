/** SQL for the balance of a bank account in minor units. Reads the bank account as `b`. */
export const BANK_BALANCE_SQL = `(SELECT COALESCE(SUM(l.debit_minor - l.credit_minor), 0) FROM journal_lines l
  WHERE l.bank_account_id = b.id AND l.account_code = 'BANK' AND l.company_id = b.company_id)`;
