import { Accounts } from '@/domain/ledger/accounts';
import { type SqlQuery, sql, sqlList } from '../store/sql';

const { gstInCgst, gstInSgst, gstInIgst, gstInCess } = Accounts;

/** SQL for the input tax credit that was posted for a document, in paise. Null or 0 if there is none. */
export const claimedTax = (documentId: SqlQuery): SqlQuery => sql`(SELECT SUM(j.debit_minor - j.credit_minor)
  FROM journal_entries e CROSS JOIN journal_lines j ON j.entry_id = e.id
  WHERE e.source_id = ${documentId} AND +j.account_code IN (${sqlList([gstInCgst, gstInSgst, gstInIgst, gstInCess])}))`;
