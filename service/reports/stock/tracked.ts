/*
 * Lists the serial numbers and the batches of items with the quantity of each. Both reports build
 * a subquery that computes the quantity for one row `t`, and pass it to `tracked`, which runs the
 * query and makes the cells. The batch report first reads two date formats from the company's
 * settings and puts them on each of its rows.
 */
import { onHandSql } from '@/data/stock/onHand';
import type { Row } from '@/data/store/database';
import { readJson } from '@/data/store/jsonText';
import { day, dec, realDec, str } from '@/data/store/rowReaders';
import { raw, type SqlQuery, sql } from '@/data/store/sql';
import { rupeesToPaise } from '@/domain/money/paise';
import { chosenItem } from '../books/chosen';
import { type Asked, type Cells, type Report, rowsOf } from '../engine/report';
import { byName } from '../engine/sums';

/**
 * The serial numbers or batches (`t`) of items that are not deleted, each with its stock. They are sorted by item, then
 * by the column `sorted`.
 */
async function tracked(asked: Asked, table: string, sorted: string, moved: SqlQuery, more: (row: Row) => Cells) {
  // `moved` is placed inside this SELECT, so it can refer to the columns of `t`. `table` and
  // `sorted` become raw SQL, so callers must pass names written in the code.
  const rows = await rowsOf(
    asked,
    sql`SELECT t.*, item.name, (${moved}) AS qty FROM ${raw(table)} t JOIN items item ON item.id = t.item_id
      WHERE t.deleted_at IS NULL AND item.deleted_at IS NULL AND ${chosenItem(asked, 'item.id')}
      ORDER BY t.${raw(sorted)} COLLATE NOCASE, t.id`,
  );
  // With `in_stock` set, rows with a zero or negative quantity are dropped.
  const cells = rows
    .map((row) => {
      // The reference is to the item, so several serials or batches can share one `id`.
      const ref = { kind: 'item', id: row.item_id };
      return { ...more(row), id: row.item_id, ref, item_name: row.name, qty: realDec(row, 'qty') };
    })
    .filter(({ qty }) => !asked.params.in_stock || qty.gt(0));
  return { rows: byName(cells, 'item_name') };
}

export const itemSerials: Report = (asked) => {
  const moved = sql`SELECT SUM(m.qty_delta) FROM serial_movements m WHERE m.company_id = t.company_id AND m.serial_id = t.id`;
  return tracked(asked, 'item_serials', 'serial_no', moved, ({ serial_no }) => ({ serial_no }));
};

async function dateFormat(asked: Asked, key: string, otherwise: string): Promise<unknown> {
  // If a key has several rows, the one with the latest `hlc` counts.
  const [row = {}] = await rowsOf(
    asked,
    sql`SELECT value FROM company_settings WHERE key = ${key} ORDER BY hlc DESC, updated_at DESC LIMIT 1`,
  );
  const format = readJson(str(row, 'value'));
  // Any other stored value gives way to the default.
  return format === 'mm_yy' || format === 'dd_mm_yy' ? format : otherwise;
}

export const itemBatches: Report = async (asked) => {
  const formats = {
    mfg_format: await dateFormat(asked, 'item_fields.mfg_format', 'dd_mm_yy'),
    exp_format: await dateFormat(asked, 'item_fields.expiry_format', 'mm_yy'),
  };
  const held = onHandSql(sql`m.company_id = t.company_id AND m.batch_id = t.id`);
  const moved = sql`SELECT ${held} FROM items i WHERE i.id = t.item_id`;
  return tracked(asked, 'item_batches', 'batch_no', moved, (row) => {
    // The price is stored in rupees.
    const mrp = dec(row, 'mrp');
    return {
      ...formats,
      mrp: mrp && rupeesToPaise(mrp),
      batch_no: row.batch_no,
      model_no: row.model_no,
      size: row.size,
      mfg_date: day(row, 'mfg_date'),
      exp_date: day(row, 'exp_date'),
    };
  });
};
