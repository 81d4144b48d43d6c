import { bool } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { Conversion } from '@/domain/documents/conversion';
import { gstOf } from '@/domain/reports/paiseLines';
import { readBills } from '../books/bills';
import { liveDocuments } from '../books/chosen';
import { itemLinesOf } from '../books/itemLines';
import { documentRows } from '../books/records';
import { type Asked, type Report, rowsOf } from '../engine/report';
import { byName, summedBy } from '../engine/sums';

/**
 * Returns the SQL condition for the period's orders (`where`), a function that gives the state of an order, and a
 * function that tells whether an order has the state that the user has chosen.
 */
async function ordersOf(asked: Asked) {
  const { order_type: docType = '', state } = asked.params;
  const where = liveDocuments(asked, [docType]);
  const rows = await rowsOf(
    asked,
    sql`SELECT l.source_id, l.closes FROM invoices i JOIN document_links l ON l.source_id = i.id WHERE ${where}`,
  );
  const links = Map.groupBy(rows, (row) => row.source_id);
  const stateOf = (id: string) =>
    Conversion.state(
      docType,
      (links.get(id) ?? []).map((link) => ({ closes: bool(link, 'closes') })),
    );
  const wanted = state === 'closed' ? 'completed' : state;
  return { where, stateOf, isChosen: ({ id }: { id: string }) => !wanted || stateOf(id) === wanted };
}

export const orderList: Report = async (asked) => {
  const { where, stateOf, isChosen } = await ordersOf(asked);
  const orders = (await documentRows(asked, where)).filter(isChosen);
  return {
    rows: orders.map((row) => {
      const [state, advance] = [stateOf(row.id), row.received ?? 0n];
      // A completed order has no balance: the rest is due on its bill.
      const balance = Conversion.convertible(state) ? (row.total ?? 0n) - advance : 0n;
      return { ...row, status: `order_${state}`, advance, balance };
    }),
  };
};

export const orderItems: Report = async (asked) => {
  const { where, isChosen } = await ordersOf(asked);
  const parts = itemLinesOf((await readBills(asked, where)).filter(isChosen)).map(({ bill, cells, line }) => ({
    ...cells,
    type: bill.type,
    qty: line.qty,
    free: line.free,
    amount: line.net + gstOf(line) + line.other,
  }));
  return { rows: byName(summedBy(parts, 'item_key', { money: ['amount'], qty: ['qty', 'free'] }), 'item_name') };
};
