import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { gstOf } from '@/domain/reports/paiseLines';
import { isOutward } from '@/domain/reports/returns/returnLines';
import { partyCells } from '../books/names';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byName, moneySum, summedBy } from '../engine/sums';
import { inwardLines, outwardLines } from './returnBooks';

// In the words of shopkeepers, "tax in" is the tax on sales, and "tax out" is the tax on purchases and expenses.

const allLines = async (asked: Asked) => [...(await outwardLines(asked)), ...(await inwardLines(asked))];

export const taxByParty: Report = async (asked) => {
  const parts = (await allLines(asked)).map((line) => ({
    ...partyCells(line.bill.partyId, line.bill.partyName),
    [isOutward(line.bill) ? 'sale_tax' : 'purchase_tax']: gstOf(line),
  }));
  return {
    rows: byName(summedBy(parts, 'party_id', { money: ['sale_tax', 'purchase_tax'] }), 'party_name'),
    figures: (rows) => ({ tax_in: moneySum(rows, 'sale_tax'), tax_out: moneySum(rows, 'purchase_tax') }),
  };
};

export const taxByRate: Report = async (asked) => {
  const named = await rowsOf(asked, sql`SELECT id, name FROM tax_groups UNION ALL SELECT id, name FROM tax_rates`);
  const names = new Map(named.map((row) => [row.id, text(row, 'name')]));
  const parts = (await allLines(asked)).map((line): Cells => {
    const rated = line.kind === 'taxable' || line.kind === 'nil_rated' || line.rate > 0;
    // A line that was saved with a rate but without a tax group gets the name that a tax group of this rate would have.
    const name = rated ? (names.get(line.taxId) ?? `GST@${line.rate}%`) : null;
    return {
      key: `${name} ${line.rate}`,
      tax_name: name,
      tax_percent: line.rate,
      ...(isOutward(line.bill)
        ? { taxable_sale: line.taxable, tax_in: gstOf(line) }
        : { taxable_purchase: line.taxable, tax_out: gstOf(line) }),
    };
  });
  const money = ['taxable_sale', 'tax_in', 'taxable_purchase', 'tax_out'];
  return { rows: byName(summedBy(parts, 'key', { money }), 'tax_name') };
};
