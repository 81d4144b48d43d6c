import { type Decimal, sum } from '@/domain/money/decimal';
import { isRealDay } from '@/domain/shared/dateShape';
import { groupedBy } from '@/domain/shared/groupedBy';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { dec, minor, str, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/** What a refused payment, transfer, count or opening said: it has left the books, and is entered again by hand. */
export interface RefusedRecord {
  readonly partyId: string | null;
  /** 0 for what moves no money. */
  readonly amountMinor: bigint;
  readonly date: string | null;
  /** Of a change to the stock, by item. */
  readonly goods: readonly {
    readonly itemId: string;
    readonly qty: Decimal;
    /** Absent for the base unit. */
    readonly unit?: string;
  }[];
}

const rowsIn = (value: unknown): Row[] => (Array.isArray(value) ? value.filter(isJsonObject) : []);

/** Reads a notice's payload. It says nothing of an edit, whose record is still there, and of a bill, which comes back as a draft. */
export function refusedRecord(payload: string | null): RefusedRecord {
  const stored = readJson(payload);
  const said = isJsonObject(stored) ? stored : {};
  const [record = {}] = rowsIn([said.payment, said.transfer, said.stock_transfer, said.opening]);
  // An opening stock that was stated anew also takes the former one back.
  const moved = rowsIn(said.stock_transfer ? said.lines : said.stock).filter((row) => row.source_type !== 'reversal');
  return {
    partyId: str(record, 'party_id'),
    amountMinor: minor(record, 'amount_minor'),
    // An unreadable date may be why it was refused.
    date: ['pay_date', 'transfer_date', 'as_of'].map((column) => text(record, column)).find(isRealDay) ?? null,
    goods: groupedBy(moved, (row) => row.item_id).map((rows) => ({
      itemId: text(rows[0], 'item_id'),
      qty: sum(rows.flatMap((row) => dec(row, 'unit_qty') ?? dec(row, 'qty') ?? dec(row, 'qty_delta') ?? [])),
      ...(rows[0]?.unit_code ? { unit: text(rows[0], 'unit_code') } : {}),
    })),
  };
}

/** What the parties and items of such records are called. */
export function refusedNamesQuery(records: readonly RefusedRecord[]): SqlQuery {
  const ids = records.flatMap(({ partyId, goods }) => [
    ...(partyId ? [partyId] : []),
    ...goods.map((one) => one.itemId),
  ]);
  const among = sql`id IN (SELECT value FROM json_each(${JSON.stringify(ids)}))`;
  return sql`SELECT id, name FROM parties WHERE ${among} UNION ALL SELECT id, name FROM items WHERE ${among}`;
}
