import { day, minor } from '@/data/store/rowReaders';
import { raw, sql } from '@/data/store/sql';
import { isSalesSide, liveDocuments, tradeTypes, weightOf } from '../books/chosen';
import { heldOn, heldOnSql } from '../books/heldOn';
import { partyBalances } from '../books/journal';
import { namesOf, partyCells } from '../books/names';
import { wasOnFile } from '../books/wasOnFile';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byName, moneySum, summedBy } from '../engine/sums';

export const allParties: Report = async (asked) => {
  const { group_id: groupId, balance: side } = asked.params;
  const [groups, balances] = [await namesOf(asked, 'party_groups'), await partyBalances(asked)];
  const parties = await rowsOf(
    asked,
    sql`SELECT p.id, p.name, p.phone, p.group_id, p.credit_limit_minor, p.created_at, p.deleted_at, p.past, (SELECT MAX(i.doc_date) FROM invoices i
        WHERE i.party_id = p.id AND i.company_id = p.company_id AND i.deleted_at IS NULL AND i.status = 'finalized'
          AND +i.doc_type IN ('sale', 'purchase') AND i.doc_date <= ${asked.to}) AS last_bill
      FROM parties p WHERE ${groupId ? sql`${heldOnSql('p', 'group_id', asked.to)} = ${groupId}` : raw('1')}`,
  );
  const rows = parties.flatMap((row): Cells[] => {
    const balance = balances.get(row.id) ?? 0n;
    if (balance === 0n && !row.last_bill && !wasOnFile(row, asked.to)) return [];
    return [
      {
        ...partyCells(row.id, row.name),
        id: row.id,
        phone: row.phone,
        group_name: groups.get(heldOn(row, 'group_id', asked.to)),
        balance,
        receivable: balance > 0n ? balance : 0n,
        payable: balance < 0n ? -balance : 0n,
        credit_limit: row.credit_limit_minor === null ? null : minor(row, 'credit_limit_minor'),
        last_bill: day(row, 'last_bill'),
      },
    ];
  });
  return {
    rows: byName(side ? rows.filter((row) => row[side]) : rows, 'party_name'),
    figures: (shown) => ({ receivable: moneySum(shown, 'receivable'), payable: moneySum(shown, 'payable') }),
  };
};

const sides = { money: ['sale', 'purchase'] };

async function totalsByParty(asked: Asked): Promise<Cells[]> {
  const groups = await namesOf(asked, 'party_groups');
  const rows = await rowsOf(
    asked,
    sql`SELECT i.party_id, party.name, party.group_id, party.past, i.doc_type, SUM(i.grand_total_minor) AS total
      FROM invoices i LEFT JOIN parties party ON party.id = i.party_id
      WHERE ${liveDocuments(asked, tradeTypes)} GROUP BY i.party_id, i.doc_type`,
  );
  const parts = rows.map((row) => {
    const groupId = heldOn(row, 'group_id', asked.to);
    return {
      ...partyCells(row.party_id, row.name),
      group_id: groups.has(groupId) ? groupId : null,
      group_name: groups.get(groupId),
      weight: weightOf(row.doc_type),
      [isSalesSide(row.doc_type) ? 'sale' : 'purchase']: minor(row, 'total'),
    };
  });
  return summedBy(parts, 'party_id', sides);
}

export const partyTotals: Report = async (asked) => ({ rows: byName(await totalsByParty(asked), 'party_name') });

export const groupTotals: Report = async (asked) => {
  const parties = await totalsByParty(asked);
  const members = Map.groupBy(
    parties.filter((row) => row.party_id),
    (row) => row.group_id,
  );
  const groups = summedBy(parties, 'group_id', sides).map((row) => ({
    ...row,
    ref: null,
    parties: members.get(row.group_id)?.length ?? 0,
  }));
  return { rows: byName(groups, 'group_name') };
};
