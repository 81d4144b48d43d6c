// The plus has SQLite look once for each party's lines, not once for each account: a fifth faster over a whole company.
/** What a party owes the business, in minor units; below 0 what the business owes the party. Reads the party as `p`. */
export const PARTY_BALANCE_SQL = `(SELECT COALESCE(SUM(l.debit_minor - l.credit_minor), 0) FROM journal_lines l
  WHERE l.company_id = p.company_id AND l.party_id = p.id AND +l.account_code IN ('AR', 'AP'))`;
