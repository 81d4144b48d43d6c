import type { ColumnForm } from '@/data/schema/columns';
import type { SqlValue } from '@/data/store/database';
import { readJson } from '@/data/store/jsonText';
import { mostMinor } from '@/domain/money/mostMinor';
import { isRealDay } from '@/domain/shared/dateShape';
import { isJsonObject } from '@/domain/shared/isJsonObject';

// SQLite adds up a text that is not a number as 0, and a row without a valid date is missing from every period. So
// uploads with such values are refused, and stored ones are replaced in the copy that reports read.

const isDay = (column: string) => `${column} GLOB '[0-9]*' AND date(${column}) = ${column}`;

/**
 * Returns the SQL condition under which reports can use the value of a text column, or null if they can use any value.
 */
export function readableSql(column: string, form: ColumnForm): string | null {
  switch (form) {
    // SQLite compares a text with a REAL as a number if it can. Any other text sorts after all numbers, and so fails
    // this condition.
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

/**
 * SQL for the value that replaces an unreadable one in reports: NULL or, for the date of a record, the time at which
 * the record was created, so that it still counts in a period.
 */
export function standInSql(form: ColumnForm): string {
  if (form === 'bookedDay') return `COALESCE(date(created_at, '+330 minutes'), '1970-01-01')`;
  return form === 'bookedTime' ? `COALESCE(datetime(created_at), '1970-01-01')` : 'NULL';
}

const number = /^\s*[+-]?(\d{1,80}\.?\d{0,80}|\.\d{1,80})(e[+-]?\d{1,2})?\s*$/i;
/**
 * Numbers must be below this limit. A larger float has hardly any room for decimals, so a sum that includes such a
 * number would lose its decimals.
 */
const maxNumber = 1e15;
const time = /^(\d{4}-\d\d-\d\d)(T\d\d:\d\d:\d\d(\.\d+)?Z)?$/;
/** An `hlc` must begin with its milliseconds, since they decide which of two edits is later. */
const stamp = /^(\d{1,13}|\d{13}-.*)$/;

const isNumber = (text: string) => number.test(text) && Math.abs(Number(text)) < maxNumber;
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

/**
 * Whether a device may upload this value in a column of this form. Returns false for a text that reports cannot read
 * (see `readableSql`). Null is allowed, unless the form is a list of words.
 */
export function fitsForm(form: ColumnForm, value: SqlValue): boolean {
  if (value === null) return typeof form === 'string';
  return wholes.has(form) ? fitsWhole(form, value) : fitsText(form, `${value}`);
}

/**
 * Whether a column of this form, e.g. for a number or a date, stores an empty text as null. Some queries would treat an
 * empty text as a value, and others as none.
 */
export const emptyIsNothing = (form: ColumnForm) => typeof form === 'string' && !['text', 'moneyRows'].includes(form);
