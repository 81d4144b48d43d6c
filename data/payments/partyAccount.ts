/*
 * Reads everything that makes up a party's account in one query and sorts the rows into totals by
 * firm. The first column of each row tells what its amount is: the party's balance, a document
 * type or a payment kind. The mapper looks this value up in `accountPlaces` to find the direction
 * and the column that the amount belongs to.
 */
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { accountPlaces, type FirmAccount, type OpenSide, type PartyAccount } from '@/domain/payments/partyAccount';
import { invoiceSettleSql, openWithoutSql } from '../documents/settlement';
import { PARTY_BALANCE_SQL } from '../parties/partyBalance';
import type { Row } from '../store/database';
import { minor, text } from '../store/rowReaders';
import { raw, type SqlQuery, sql, sqlCodes } from '../store/sql';
import { linkedHere, ownLinks } from './allocations';
import { paymentUnusedSql } from './unused';

const owingTypes = raw(sqlCodes(DocTypeSets.owing));

/**
 * A party's balance, and its open bills, returns and advances by firm. `paymentId` is a payment that is being edited:
 * the result is as if this payment did not exist.
 */
export function partyAccountQuery(partyId: string, paymentId: string | null = null): SqlQuery {
  // A bill linked to the edited payment gets its open amount without that link. All other
  // documents keep their normal balance.
  const open = paymentId
    ? `CASE WHEN i.id IN (SELECT invoice_id FROM own) AND COALESCE(i.payment_mode, 'credit') = 'credit'
        THEN ${openWithoutSql(linkedHere)} ELSE ${invoiceSettleSql.balance} END`
    : invoiceSettleSql.balance;
  return sql`WITH ${ownLinks(paymentId)}
    SELECT 'balance' AS what, NULL AS firm_id, ${raw(PARTY_BALANCE_SQL)} + COALESCE((
        SELECT (o.amount_minor + COALESCE(o.discount_minor, 0)) * CASE o.kind WHEN 'out' THEN -1 ELSE 1 END
        FROM payments o
        WHERE o.id = ${paymentId ?? ''} AND o.party_id = p.id AND o.status = 'finalized' AND o.deleted_at IS NULL), 0) AS amount
      FROM parties p WHERE p.id = ${partyId}
    UNION ALL
    SELECT i.doc_type, i.firm_id, SUM(${raw(open)}) FROM invoices i
      WHERE i.party_id = ${partyId} AND i.doc_type IN (${owingTypes}) AND i.status = 'finalized' AND i.deleted_at IS NULL
      GROUP BY i.doc_type, i.firm_id
    UNION ALL
    SELECT p.kind, p.firm_id, SUM(${raw(paymentUnusedSql)}) FROM payments p
      WHERE p.party_id = ${partyId} AND p.id <> ${paymentId ?? ''} AND p.status = 'finalized' AND p.deleted_at IS NULL
      GROUP BY p.kind, p.firm_id`;
}

/**
 * Starting value for both sides of every firm. It is shared, so the mapper copies it and never
 * changes it.
 */
const emptySide: OpenSide = { billsMinor: 0n, returnsMinor: 0n, moneyMinor: 0n };

export function mapPartyAccount(rows: readonly Row[]): PartyAccount {
  const firms = new Map<string, FirmAccount>();
  let balanceMinor = 0n;
  for (const row of rows) {
    const amount = minor(row, 'amount');
    const place = accountPlaces.get(text(row, 'what'));
    // The balance row has no firm, so it must have no place in `accountPlaces` and goes to the
    // party's total instead.
    if (!place) {
      balanceMinor += amount;
      continue;
    }
    const [way, column] = place;
    const firmId = text(row, 'firm_id');
    const firm = firms.get(firmId) ?? { firmId, in: emptySide, out: emptySide };
    // Adds to the amount already there, since several document types may share one column.
    firms.set(firmId, { ...firm, [way]: { ...firm[way], [column]: firm[way][column] + amount } });
  }
  return { balanceMinor, firms: [...firms.values()] };
}
