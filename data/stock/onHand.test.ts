import { expect, test } from 'vitest';
import { UnitConversion } from '@/domain/items/unitConversion';
import { sum, toDecimal } from '@/domain/money/decimal';
import { countedStock, wholePiecesIn } from '@/domain/stock/countedStock';
import { readQuery } from '../store/readQuery';
import { realDec } from '../store/rowReaders';
import { sql } from '../store/sql';
import { addRow, openTestCompany, shop } from '../testing/company';
import { onHandSql } from './onHand';

const place = { company_id: shop.companyId, item_id: shop.cup, branch_id: shop.godownId };
const goods: readonly (readonly [name: string, factor: string | null, decimals: readonly [number, number]])[] = [
  ['quintals of two bags', '2', [3, 0]],
  ['litres of three bottles', '3', [3, 0]],
  ['bags of 50 kilos', '50', [0, 3]],
  ['boxes of twelve', '12', [0, 0]],
  ['boxes of seven', '7', [0, 0]],
  ['pieces', null, [0, 0]],
];

test.each(goods)('the SQL for lists gives the same stock of %s as countedStock', async (_, factor, decimals) => {
  const db = await openTestCompany();
  await db.execute('UPDATE items SET conversion_factor = ? WHERE id = ?', [factor, shop.cup]);
  for (const [at, id] of ['box', 'pcs'].entries())
    await db.execute('UPDATE units SET decimals = ? WHERE id = ?', [decimals[at] ?? 0, id]);
  const pieces = wholePiecesIn(factor === null ? null : toDecimal(factor), decimals);
  const each = toDecimal(factor ?? '1');
  // Buys 3 base units. Then sells whole units, fractions of a unit, and single pieces. The quantity of a piece is
  // rounded as today (`toBase`) or as in older versions (`toFixed`).
  const sold = ['1', '0.24', '0.5', UnitConversion.toBase(toDecimal('1'), each), toDecimal('1').div(each).toFixed(4)];
  const moves = ['3', ...Array.from({ length: 30 }, (_, n) => `-${sold[(n * 7 + 3) % sold.length]}`)];
  for (const [n, qty_delta] of moves.entries()) {
    await addRow(db, 'stock_movements', { ...place, id: `${n}`, qty_delta });
    const counted = sql`SELECT ${onHandSql(sql`m.item_id = i.id`)} AS qty FROM items i WHERE i.id = ${shop.cup}`;
    const listed = await readQuery(db, counted, ([row = {}]) => realDec(row, 'qty').toFixed());
    const net = sum(moves.slice(0, n + 1).map(toDecimal));
    expect([n, listed]).toEqual([n, countedStock(net, n + 1, pieces).toFixed()]);
  }
});
