import { Accounts } from '@/domain/ledger/accounts';
import { type SqlQuery, sql, sqlList } from '../store/sql';

const { gstInCgst, gstInSgst, gstInIgst, gstInCess } = Accounts;

/** The tax on a document that the books claim back, in paise. Nothing or 0 when its firm had to bear all of it. */
export const claimedTax = (documentId: SqlQuery): SqlQuery => sql`(SELECT SUM(j.debit_minor - j.credit_minor)
  FROM journal_entries e CROSS JOIN journal_lines j ON j.entry_id = e.id
  WHERE e.source_id = ${documentId} AND +j.account_code IN (${sqlList([gstInCgst, gstInSgst, gstInIgst, gstInCess])}))`;
