import { quotient, toDecimal } from '@/domain/money/decimal';
import { gstOf } from '@/domain/reports/paiseLines';
import { discountOf, readBills } from '../books/bills';
import { isSalesSide, liveDocuments, salesSide, tradeTypes, weightOf } from '../books/chosen';
import { readItemLines } from '../books/itemLines';
import { partyCells } from '../books/names';
import type { Cells, Report } from '../engine/report';
import { byName, summedBy } from '../engine/sums';

export const partyDiscounts: Report = async (asked) => {
  const parts = (await readBills(asked, liveDocuments(asked, tradeTypes))).map((bill): Cells => {
    const discount = bill.lines.reduce((sum, line) => sum + discountOf(bill, line), 0n);
    return {
      ...partyCells(bill.row.party_id, bill.row.party_name),
      weight: weightOf(bill.type),
      [isSalesSide(bill.type) ? 'sale_discount' : 'purchase_discount']: discount,
    };
  });
  return { rows: byName(summedBy(parts, 'party_id', { money: ['sale_discount', 'purchase_discount'] }), 'party_name') };
};

function averagePercent({ priced, discount }: Cells): number | null {
  if (!priced) return null;
  return quotient(toDecimal(`${(discount as bigint) * 100n}`), toDecimal(`${priced}`), 2).toNumber();
}

export const itemDiscounts: Report = async (asked) => {
  const parts = (await readItemLines(asked, salesSide)).map(({ bill, line, cells }) => {
    const discount = discountOf(bill, line);
    // If the price includes tax, the percentage is taken of the price with tax: ₹10 off ₹100 is 10%.
    const tax = line.row.inclusive ? gstOf(line) + line.other : 0n;
    return { ...cells, sale_qty: line.qty, sale_amount: line.net, discount, priced: line.net + discount + tax };
  });
  const items = summedBy(parts, 'item_key', { money: ['sale_amount', 'discount', 'priced'], qty: ['sale_qty'] });
  return { rows: byName(items, 'item_name').map((row) => ({ ...row, avg_pct: averagePercent(row) })) };
};
