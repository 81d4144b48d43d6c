import { type Decimal, sum } from '@/domain/money/decimal';
import { isRealDay } from '@/domain/shared/dateShape';
import { groupedBy } from '@/domain/shared/groupedBy';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { Row } from '../store/database';
import { readJson } from '../store/jsonText';
import { dec, minor, str, text } from '../store/rowReaders';
import { type SqlQuery, sql } from '../store/sql';

/**
 * Contents of a refused payment, transfer, stock change or opening balance. The refused record is no longer in the
 * books, and the user has to enter it again.
 */
export interface RefusedRecord {
  readonly partyId: string | null;
  /** 0 if the record moves no money. */
  readonly amountMinor: bigint;
  readonly date: string | null;
  /** The items and quantities of a refused stock change. */
  readonly goods: readonly {
    readonly itemId: string;
    readonly qty: Decimal;
    /** Absent means the item's base unit. */
    readonly unit?: string;
  }[];
}

const rowsIn = (value: unknown): Row[] => (Array.isArray(value) ? value.filter(isJsonObject) : []);

/**
 * Reads the payload of a notice. The result is empty for an edit, whose record still exists, and for a document, which
 * is restored as a draft.
 */
export function refusedRecord(payload: string | null): RefusedRecord {
  const stored = readJson(payload);
  const contents = isJsonObject(stored) ? stored : {};
  const [record = {}] = rowsIn([contents.payment, contents.transfer, contents.stock_transfer, contents.opening]);
  // Leaves out the movements that reverse a former opening stock. The payload contains them if an opening stock was
  // changed.
  const movements = rowsIn(contents.stock_transfer ? contents.lines : contents.stock).filter(
    (row) => row.source_type !== 'reversal',
  );
  return {
    partyId: str(record, 'party_id'),
    amountMinor: minor(record, 'amount_minor'),
    // Null if the date is invalid, which may be the reason for the refusal.
    date: ['pay_date', 'transfer_date', 'as_of'].map((column) => text(record, column)).find(isRealDay) ?? null,
    goods: groupedBy(movements, (row) => row.item_id).map((rows) => ({
      itemId: text(rows[0], 'item_id'),
      qty: sum(rows.flatMap((row) => dec(row, 'unit_qty') ?? dec(row, 'qty') ?? dec(row, 'qty_delta') ?? [])),
      ...(rows[0]?.unit_code ? { unit: text(rows[0], 'unit_code') } : {}),
    })),
  };
}

/** The names of the parties and items in refused records. */
export function refusedNamesQuery(records: readonly RefusedRecord[]): SqlQuery {
  const ids = records.flatMap(({ partyId, goods }) => [
    ...(partyId ? [partyId] : []),
    ...goods.map((one) => one.itemId),
  ]);
  const among = sql`id IN (SELECT value FROM json_each(${JSON.stringify(ids)}))`;
  return sql`SELECT id, name FROM parties WHERE ${among} UNION ALL SELECT id, name FROM items WHERE ${among}`;
}
