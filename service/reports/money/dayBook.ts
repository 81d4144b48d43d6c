import { minor } from '@/data/store/rowReaders';
import { raw, type SqlQuery, sql, sqlList } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { chosenPayments, everChosen, liveDocuments } from '../books/chosen';
import { documentRows, paymentRows } from '../books/records';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byDate, sidedSums } from '../engine/sums';
import { transferName } from './transferName';

async function transfers(asked: Asked): Promise<Cells[]> {
  const { companyId, params, to } = asked;
  // A transfer belongs to no firm and no godown.
  if (params.firm_id || params.branch_id) return [];
  const rows = await rowsOf(
    asked,
    sql`SELECT t.id, t.kind, t.amount_minor, t.created_at, f.name AS from_bank, g.name AS to_bank, party.name AS party_name
      FROM cash_transfers t LEFT JOIN bank_accounts f ON f.id = t.from_bank_account_id
        LEFT JOIN bank_accounts g ON g.id = t.to_bank_account_id
        LEFT JOIN payments p ON p.id = t.cheque_source_id LEFT JOIN invoices i ON i.id = t.cheque_source_id
        LEFT JOIN parties party ON party.id = COALESCE(p.party_id, i.party_id)
      WHERE t.company_id = ${companyId} AND t.transfer_date = ${to} AND t.deleted_at IS NULL`,
  );
  return rows.map((row) => ({
    ...transferName(row),
    id: row.id,
    ref: { kind: 'transfer', id: row.id },
    date: to,
    created_at: row.created_at,
    doc_type: row.kind,
    total: minor(row, 'amount_minor'),
  }));
}

/**
 * Adds to each record the money that came into and went out of cash and bank accounts. A deposit of cash at a bank is
 * both.
 */
async function withMoney(asked: Asked, records: readonly Cells[], entries: SqlQuery = raw('1')): Promise<Cells[]> {
  const rows = await rowsOf(
    asked,
    sql`SELECT e.source_id, MAX(SUM(l.debit_minor - l.credit_minor), 0) AS money_in,
        MAX(SUM(l.credit_minor - l.debit_minor), 0) AS money_out
      FROM json_each(${JSON.stringify(records.map(({ id }) => id))}) record
        CROSS JOIN journal_entries e ON e.source_id = record.value CROSS JOIN journal_lines l ON l.entry_id = e.id
      WHERE +l.account_code IN ('CASH', 'BANK') AND ${entries} GROUP BY e.source_id, l.account_code, l.bank_account_id`,
  );
  const parts = Map.groupBy(rows, (row): unknown => row.source_id);
  const moved = (id: unknown, column: string) =>
    (parts.get(id) ?? []).reduce((total, row) => total + minor(row, column), 0n) || null;
  return records.map((row) => ({ ...row, money_in: moved(row.id, 'money_in'), money_out: moved(row.id, 'money_out') }));
}

/**
 * Orders whose advance was paid or paid back on the day of the report, even if they were billed, cancelled or deleted
 * since.
 */
async function advances(asked: Asked): Promise<Cells[]> {
  const { companyId, to } = asked;
  const orders = await documentRows(
    asked,
    sql`i.doc_type IN (${sqlList([...DocTypeSets.orders])}) AND ${everChosen(asked, 'i')}
      AND i.id IN (SELECT source_id FROM journal_entries WHERE company_id = ${companyId} AND entry_date = ${to})`,
  );
  const rows = orders.map((row): Cells => {
    // On any day but the order's own, the row shows only the money, e.g. an advance that was paid back. The status
    // "cancelled" keeps `itemDetails` from listing the order's items for this row.
    const isOrdered = row.date === to;
    const [status, total] = isOrdered ? [null, row.agreed] : ['cancelled', null];
    return { ...row, date: to, doc_type: row.type, weight: 1, status, total };
  });
  return (await withMoney(asked, rows, sql`e.entry_date = ${to}`)).filter((row) => row.money_in || row.money_out);
}

const bills = [...DocTypeSets.takeMoney].filter((docType) => !DocTypeSets.orders.has(docType));

export const dayBook: Report = async (asked) => {
  const records = [
    ...(await documentRows(asked, liveDocuments(asked, bills))),
    ...(await paymentRows(asked, sql`${chosenPayments(asked)} AND p.status <> 'cancelled'`)),
    ...(await transfers(asked)),
  ];
  const moved = (rows: readonly Cells[]) => sidedSums(rows, 'money_in', 'money_out');
  return {
    rows: byDate([...(await withMoney(asked, records)), ...(await advances(asked))]),
    totals: (rows) => ({ total: null, ...moved(rows) }),
    figures(rows) {
      const { money_in: moneyIn = 0n, money_out: moneyOut = 0n } = moved(rows);
      return { net: moneyIn - moneyOut };
    },
  };
};
