import { text } from '@/data/store/rowReaders';
import { readBills } from '../books/bills';
import { liveDocuments, salesSide, weightOf } from '../books/chosen';
import { partyCells } from '../books/names';
import type { Asked, Cells, Report } from '../engine/report';
import { byName, summedBy } from '../engine/sums';

async function profits(asked: Asked): Promise<Cells[]> {
  const bills = await readBills(asked, liveDocuments(asked, salesSide));
  const stock = await asked.stock.items();
  return bills.map(({ id, type, row, lines }) => {
    const sign = BigInt(weightOf(type));
    const items = lines.filter((line) => !line.isCharge);
    const total = sign * items.reduce((sum, { net }) => sum + net, 0n);
    const day = text(row, 'doc_date');
    const costs = items.map((line) => stock.get(text(line.row, 'item_id'))?.cost(text(line.row, 'id'), day) ?? 0n);
    const cost = sign * costs.reduce((sum, each) => sum + each, 0n);
    return {
      ref: { kind: 'invoice', id },
      date: row.doc_date,
      number: row.number,
      party_id: row.party_id,
      party_name: row.party_name,
      phone: row.party_phone,
      doc_type: type,
      total,
      cost,
      profit: total - cost,
    };
  });
}

export const billProfit: Report = async (asked) => ({ rows: await profits(asked) });

export const partyProfit: Report = async (asked) => {
  const parts = (await profits(asked)).map(({ total, profit, phone, ...bill }) => ({
    ...partyCells(bill.party_id, bill.party_name),
    phone,
    total,
    profit,
  }));
  return { rows: byName(summedBy(parts, 'party_id', { money: ['total', 'profit'] }), 'party_name') };
};
