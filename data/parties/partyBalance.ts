// The plus sign before `l.account_code` makes SQLite search the index once for each party, not once for each account.
// This makes the query for a whole company a fifth faster.
/**
 * SQL for a party's balance in minor units: positive if the party owes the shop, negative if the shop owes the party.
 * Reads the party as `p`.
 */
export const PARTY_BALANCE_SQL = `(SELECT COALESCE(SUM(l.debit_minor - l.credit_minor), 0) FROM journal_lines l
  WHERE l.company_id = p.company_id AND l.party_id = p.id AND +l.account_code IN ('AR', 'AP'))`;
