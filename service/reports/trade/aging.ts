import { openOnDaySql } from '@/data/documents/settlement';
import { unusedOnDaySql } from '@/data/payments/unused';
import { day, minor } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { daysBetween } from '@/domain/shared/daysBetween';
import { chosenPayments, liveDocuments, salesSide, sinceEver, weightOf } from '../books/chosen';
import { partyCells } from '../books/names';
import { type Cells, type Report, rowsOf } from '../engine/report';
import { byName, moneySum, summedBy } from '../engine/sums';

const ages = ['current', 'd1_30', 'd31_60', 'd61_90', 'd90_plus'] as const;

function ageOf(due: string | null, onDay: string): string {
  const late = due ? daysBetween(due, onDay) : 0;
  return ages[Math.min(Math.max(Math.ceil(late / 30), 0), ages.length - 1)] ?? 'current';
}

const aging =
  (docTypes: readonly string[], paymentKind: 'in' | 'out'): Report =>
  async (asked) => {
    const until = sinceEver(asked);
    // The limits take nothing away: they keep SQLite from merging the two steps and settling every record twice.
    const bills = await rowsOf(
      asked,
      sql`SELECT b.*, party.name FROM (SELECT i.party_id, i.doc_type, i.due_date, ${openOnDaySql(asked.to)} AS open
          FROM invoices i WHERE ${liveDocuments(until, docTypes)} LIMIT -1) b
        LEFT JOIN parties party ON party.id = b.party_id WHERE b.open <> 0`,
    );
    const payments = await rowsOf(
      asked,
      sql`SELECT b.*, party.name FROM (SELECT p.party_id, ${unusedOnDaySql(asked.to)} AS unused
          FROM payments p WHERE ${chosenPayments(until, [paymentKind])} AND p.status <> 'cancelled' LIMIT -1) b
        LEFT JOIN parties party ON party.id = b.party_id WHERE b.unused <> 0`,
    );
    const unadjusted = (amount: bigint) => ({ unadjusted: amount, net: -amount });
    const parts = [
      ...bills.map((row): Cells => {
        const open = minor(row, 'open');
        const isReturn = weightOf(row.doc_type) < 0;
        const age = ageOf(day(row, 'due_date'), asked.to);
        const owed = { [age]: open, total: open, net: open, bills: 1n, overdue_bills: age === 'current' ? 0n : 1n };
        return {
          ...partyCells(row.party_id, row.name),
          ...(isReturn ? unadjusted(open) : open < 0n ? unadjusted(-open) : owed),
        };
      }),
      ...payments.map((row) => ({ ...partyCells(row.party_id, row.name), ...unadjusted(minor(row, 'unused')) })),
    ];
    const sums = [...ages, 'total', 'unadjusted', 'net', 'bills', 'overdue_bills'];
    return {
      rows: byName(summedBy(parts, 'party_id', { money: sums }), 'party_name'),
      figures: (rows) => ({
        overdue: moneySum(rows, 'total') - moneySum(rows, 'current'),
        bills: Number(moneySum(rows, 'bills')),
        overdue_bills: Number(moneySum(rows, 'overdue_bills')),
      }),
    };
  };

export const saleAging = aging(salesSide, 'in');
export const purchaseAging = aging([...DocTypeSets.spent], 'out');
