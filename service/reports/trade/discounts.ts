import { quotient, toDecimal } from '@/domain/money/decimal';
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

function averagePercent(row: Cells): number | null {
  const [net, discount] = [row.sale_amount as bigint, row.discount as bigint];
  if (net + discount === 0n) return null;
  return quotient(toDecimal(`${discount * 100n}`), toDecimal(`${net + discount}`), 2).toNumber();
}

export const itemDiscounts: Report = async (asked) => {
  const parts = (await readItemLines(asked, salesSide)).map(({ bill, line, cells }) => ({
    ...cells,
    sale_qty: line.qty,
    sale_amount: line.net,
    discount: discountOf(bill, line),
  }));
  const items = summedBy(parts, 'item_key', { money: ['sale_amount', 'discount'], qty: ['sale_qty'] });
  return { rows: byName(items, 'item_name').map((row) => ({ ...row, avg_pct: averagePercent(row) })) };
};
