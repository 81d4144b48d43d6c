import { minor, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { isSalesSide, liveDocuments, tradeTypes, weightOf } from '../books/chosen';
import { type Cells, type Report, rowsOf } from '../engine/report';

const nextMonth = (month: string) => {
  const [year = 0, number = 0] = month.split('-').map(Number);
  return new Date(Date.UTC(year, number, 1)).toISOString().slice(0, 7);
};

/** One row for each month from the first bill to the last, including months without bills. */
export const monthTotals: Report = async (asked) => {
  const found = await rowsOf(
    asked,
    sql`SELECT substr(i.doc_date, 1, 7) AS month, i.doc_type, SUM(i.grand_total_minor) AS total
      FROM invoices i WHERE ${liveDocuments(asked, tradeTypes)} GROUP BY 1, 2 ORDER BY 1`,
  );
  const [first] = found;
  const rows: Cells[] = [];
  if (!first) return { rows };
  const last = found.at(-1)?.month;
  for (let month = text(first, 'month'); ; month = nextMonth(month)) {
    const sums = { sale: 0n, purchase: 0n };
    for (const row of found.filter((each) => each.month === month)) {
      sums[isSalesSide(row.doc_type) ? 'sale' : 'purchase'] += BigInt(weightOf(row.doc_type)) * minor(row, 'total');
    }
    rows.push({ id: month, weight: 1, month: `${month}-01`, month_format: 'mm_yy', ...sums });
    // Stops at the last month by comparing for equality, because the month after December 9999 sorts before it.
    if (month === last) return { rows };
  }
};
