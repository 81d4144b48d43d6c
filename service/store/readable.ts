import type { ColumnForm } from '@/data/schema/columns';
import type { SqlValue } from '@/data/store/database';
import { readJson } from '@/data/store/jsonText';
import { mostMinor } from '@/domain/money/mostMinor';
import { isRealDay } from '@/domain/shared/dateShape';
import { isJsonObject } from '@/domain/shared/isJsonObject';

// SQLite adds up a text that is no number as 0, and leaves a row without a real day out of every period. So no device may
// send one, and none gets into what reports read.

const isDay = (column: string) => `${column} GLOB '[0-9]*' AND date(${column}) = ${column}`;

/** The condition under which reports can read what a column of text holds. Null when they take it as it is. */
export function readableSql(column: string, form: ColumnForm): string | null {
  switch (form) {
    // Beside a number a text is compared as one if it can be. Any other sorts behind all numbers.
    case 'decimal':
    case 'rate':
      return `${column} = '' OR ${column} < CAST(9e999 AS REAL)`;
    case 'bookedDay':
      return `COALESCE(${isDay(column)}, 0)`;
    case 'day':
      return `${column} = '' OR ${isDay(column)}`;
    case 'bookedTime':
      return `COALESCE(${column} GLOB '[0-9][0-9][0-9][0-9]-*' AND date(${column}) > '', 0)`;
    case 'taxParts':
      return `${column} = '' OR json_valid(${column})`;
    case 'moneyRows':
      return `${column} = '' OR json_valid(${column}) AND json(${column}) GLOB '[[]*'
    AND json(${column}) NOT GLOB '*"amount_minor":[^0-9-]*'`;
    default:
      return null;
  }
}

/** What takes the place of what cannot be read: nothing, but a record still counts on the day on which it was made. */
export function standInSql(form: ColumnForm): string {
  if (form === 'bookedDay') return `COALESCE(date(created_at, '+330 minutes'), '1970-01-01')`;
  return form === 'bookedTime' ? `COALESCE(datetime(created_at), '1970-01-01')` : 'NULL';
}

const number = /^\s*[+-]?(\d{1,80}\.?\d{0,80}|\.\d{1,80})(e[+-]?\d{1,2})?\s*$/i;
/** Above it a number has no room for the decimals of what it is added to, and they would be gone for good. */
const mostNumber = 1e15;
const time = /^(\d{4}-\d\d-\d\d)(T\d\d:\d\d:\d\d(\.\d+)?Z)?$/;
/** The milliseconds come first: by them alone an edit is older or later. */
const stamp = /^(\d{1,13}|\d{13}-.*)$/;

const isNumber = (text: string) => number.test(text) && Math.abs(Number(text)) < mostNumber;
const isTime = (text: string) => isRealDay(time.exec(text)?.[1] ?? '') && !Number.isNaN(Date.parse(text));
const isAmount = (value: unknown) => Number.isSafeInteger(value) && Number(value) >= 0 && Number(value) <= mostMinor;

function isListOf(text: string, fits: (entry: Readonly<Record<string, unknown>>) => boolean): boolean {
  const entries = readJson(text);
  return Array.isArray(entries) && entries.every((entry) => isJsonObject(entry) && fits(entry));
}

function fitsText(form: ColumnForm, text: string): boolean {
  switch (form) {
    case 'decimal':
      return isNumber(text);
    case 'rate':
      return isNumber(text) && Number(text) > 0;
    case 'day':
    case 'bookedDay':
      return isRealDay(text);
    case 'bookedTime':
      return isTime(text);
    case 'stamp':
      return stamp.test(text);
    case 'record':
      return isJsonObject(readJson(text));
    case 'list':
      return Array.isArray(readJson(text));
    case 'taxParts':
      return isListOf(text, ({ kind, rate }) => typeof kind === 'string' && isNumber(`${rate}`));
    case 'moneyRows':
      return text === '' || isListOf(text, ({ amount_minor: minor }) => isAmount(minor));
    default:
      return typeof form === 'string' || form.includes(text);
  }
}

function fitsWhole(form: ColumnForm, value: unknown): boolean {
  if (!Number.isSafeInteger(value)) return false;
  switch (form) {
    case 'flag':
      return value === 0 || value === 1;
    case 'piece':
      return value === 1 || value === -1;
    case 'count':
      return Number(value) >= 0;
    case 'amount':
      return isAmount(value);
    case 'balance':
      return isAmount(Math.abs(Number(value)));
    default:
      return true;
  }
}

const wholes: ReadonlySet<ColumnForm> = new Set<ColumnForm>(['integer', 'flag', 'piece', 'count', 'amount', 'balance']);

/** What a device may send for a column of this form. It is never laxer than `readableSql`. */
export function fitsForm(form: ColumnForm, value: SqlValue): boolean {
  if (value === null) return typeof form === 'string';
  return wholes.has(form) ? fitsWhole(form, value) : fitsText(form, `${value}`);
}

/** An empty text is nothing where it stands for a number, a day or a time: readers differ over it. */
export const emptyIsNothing = (form: ColumnForm) => typeof form === 'string' && !['text', 'moneyRows'].includes(form);
