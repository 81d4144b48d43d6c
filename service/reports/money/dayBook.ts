import { minor } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { chosenPayments, everChosen, liveDocuments } from '../books/chosen';
import type { MoneyPart } from '../books/moneyParts';
import { documentRows, paymentRows } from '../books/records';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byDate, sidedSums } from '../engine/sums';
import { type MovedMoney, movedOn } from './movedMoney';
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

/** The amounts of a row that came into and went out of these accounts. A deposit of cash at a bank is both. */
function sidesOf(parts: readonly MoneyPart[]): Cells {
  const total = (sign: 1n | -1n) =>
    parts.reduce((sum, { amount }) => (amount * sign > 0n ? sum + amount * sign : sum), 0n);
  return { money_in: total(1n) || null, money_out: total(-1n) || null };
}

/** Adds the money of the day to each record, and the accounts that moved it to the record's payment types. */
function withMoney(records: readonly Cells[], moved: ReadonlyMap<unknown, MovedMoney>): Cells[] {
  return records.map((row) => {
    const named = (row.payment_types ?? []) as readonly MoneyPart[];
    const parts = moved.get(row.id)?.partsOf(named) ?? [];
    const others = parts.filter(({ key }) => !named.some((part) => part.key === key));
    return { ...row, ...sidesOf(parts), payment_types: [...named, ...others], parts };
  });
}

/**
 * Documents of other days, and cancelled or deleted ones, that moved money on the day of the report: orders whose
 * advance was paid or paid back.
 */
async function otherDocuments(asked: Asked, ids: readonly unknown[]): Promise<Cells[]> {
  const { to } = asked;
  const documents = await documentRows(
    asked,
    sql`${everChosen(asked, 'i')} AND i.id IN (SELECT value FROM json_each(${JSON.stringify(ids)}))`,
  );
  return documents.map((row): Cells => {
    // On any day but the order's own, the row shows only the money, e.g. an advance that was paid back. The status
    // "cancelled" keeps `itemDetails` from listing the order's items for this row.
    const isOrdered = row.date === to;
    const [status, total] = isOrdered ? [null, row.agreed] : ['cancelled', null];
    return { ...row, date: to, doc_type: row.type, weight: 1, status, total };
  });
}

/** Opening balances of cash and bank accounts. They belong to no firm and no godown. */
function openings({ params, to }: Asked, moved: ReadonlyMap<unknown, MovedMoney>): Cells[] {
  if (params.firm_id || params.branch_id) return [];
  return [...moved].flatMap(([id, { isOpening, createdAt, partsOf }]) => {
    if (!isOpening) return [];
    const [part] = partsOf([]);
    // "party_opening" is the type that every version of the app shows as "Opening balance".
    return {
      id,
      date: to,
      created_at: createdAt,
      doc_type: 'party_opening',
      party_name: part?.bank,
      total: part?.amount,
    };
  });
}

const bills = [...DocTypeSets.takeMoney].filter((docType) => !DocTypeSets.orders.has(docType));

export const dayBook: Report = async (asked) => {
  const moved = await movedOn(asked);
  const records = [
    ...(await documentRows(asked, liveDocuments(asked, bills))),
    ...(await paymentRows(asked, sql`${chosenPayments(asked)} AND p.status <> 'cancelled'`)),
    ...(await transfers(asked)),
    ...openings(asked, moved),
  ];
  const listed = new Set<unknown>(records.map(({ id }) => id));
  const others = await otherDocuments(
    asked,
    [...moved.keys()].filter((id) => !listed.has(id)),
  );
  const rows = byDate(withMoney([...records, ...others], moved));
  const sums = (some: readonly Cells[]) => sidedSums(some, 'money_in', 'money_out');
  return {
    rows,
    rowsUnder({ payment_types: accounts }) {
      if (accounts?.kind !== 'list' || accounts.values.length === 0) return rows;
      const isChosen = ({ key }: MoneyPart) => accounts.values.includes(key);
      return rows.map((row) => ({ ...row, ...sidesOf((row.parts as MoneyPart[]).filter(isChosen)) }));
    },
    totals: (some) => ({ total: null, ...sums(some) }),
    figures(some) {
      const { money_in: moneyIn = 0n, money_out: moneyOut = 0n } = sums(some);
      return { net: moneyIn - moneyOut };
    },
  };
};
