import { readJson } from '@/data/store/jsonText';
import { isRealDay } from '@/domain/shared/dateShape';

// SQLite adds up a text that is no number as 0, and leaves a row without a real day out of every period. So no device may
// send one, and none gets into what reports read. These are the texts that reports add up or pick by; whole numbers have
// columns of their own.

const numbers: ReadonlySet<string> = new Set([
  ...['qty', 'qty_delta', 'base_qty', 'unit_qty', 'base_free_qty', 'unit_factor', 'min_stock', 'opening_qty'],
  ...['unit_price', 'sale_price', 'purchase_price', 'opening_price', 'mrp', 'exchange_rate'],
  ...['discount', 'discount_pct', 'doc_discount', 'taxable', 'taxable_total', 'gst_rate', 'cess_rate'],
  ...['igst', 'cgst', 'sgst', 'cess', 'other'],
]);
const datesOfRecords: ReadonlySet<string> = new Set(['doc_date', 'pay_date', 'entry_date', 'transfer_date']);
const otherDates: ReadonlySet<string> = new Set(['due_date', 'ref_invoice_date', 'expires_at', 'opening_as_of']);
const moneyRows: ReadonlySet<string> = new Set(['received_split', 'amount_split']);

const isDay = (column: string) => `${column} GLOB '[0-9]*' AND date(${column}) = ${column}`;

/** The condition under which reports can read what a column holds. Null when they take it as it is. */
export function readableSql(column: string): string | null {
  // Beside a number a text is compared as one if it can be. Any other sorts behind all numbers.
  if (numbers.has(column)) return `${column} = '' OR ${column} < CAST(9e999 AS REAL)`;
  if (datesOfRecords.has(column)) return `COALESCE(${isDay(column)}, 0)`;
  if (otherDates.has(column)) return `${column} = '' OR ${isDay(column)}`;
  if (column === 'moved_at') return `COALESCE(${column} GLOB '[0-9][0-9][0-9][0-9]-*' AND date(${column}) > '', 0)`;
  if (column === 'tax_components') return `${column} = '' OR json_valid(${column})`;
  if (!moneyRows.has(column)) return null;
  return `${column} = '' OR json_valid(${column}) AND json(${column}) GLOB '[[]*'
    AND json(${column}) NOT GLOB '*"amount_minor":[^0-9-]*'`;
}

/** What takes the place of what cannot be read: nothing, but a record still counts on the day on which it was made. */
export function standInSql(column: string): string {
  if (datesOfRecords.has(column)) return `COALESCE(date(created_at, '+330 minutes'), '1970-01-01')`;
  return column === 'moved_at' ? `COALESCE(datetime(created_at), '1970-01-01')` : 'NULL';
}

const number = /^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i;
const time = /^(\d{4}-\d\d-\d\d)(T\d\d:\d\d:\d\d(\.\d+)?Z)?$/;

function isMoneyRows(text: string): boolean {
  const rows = readJson(text);
  return Array.isArray(rows) && rows.every((row) => Number.isSafeInteger(row?.amount_minor));
}

/** Whether a device may send a text for a column. It is never laxer than `readableSql`. Nothing at all may always be sent. */
export function isReadable(column: string, text: string): boolean {
  if (text === '') return true;
  if (numbers.has(column)) return number.test(text) && Number.isFinite(Number(text));
  if (datesOfRecords.has(column) || otherDates.has(column)) return isRealDay(text);
  if (column === 'moved_at') return isRealDay(time.exec(text)?.[1] ?? '') && !Number.isNaN(Date.parse(text));
  if (column === 'tax_components') return Array.isArray(readJson(text));
  return !moneyRows.has(column) || isMoneyRows(text);
}
