import { type BaseColumnType, type ColumnsType, column, Table as SyncedTable } from '@powersync/common';

/**
 * The kind of value that a column holds. The service refuses any other value from a device: a malformed number, for
 * instance, would count as 0 in a report. NULL is valid for every kind except a list of words.
 */
export type ColumnForm =
  | 'text'
  /** A number as decimal text, e.g. a quantity or a price. */
  | 'decimal'
  /** A factor for money, e.g. an exchange rate. Must be above 0, since amounts are also divided by it. */
  | 'rate'
  /** YYYY-MM-DD. */
  | 'day'
  /** The date that a record is booked on, as YYYY-MM-DD. Reports pick their rows by it. */
  | 'bookedDay'
  /** When something was done. Any text is valid. */
  | 'time'
  /** The timestamp of a stock movement. Reports pick their rows by it. */
  | 'bookedTime'
  /** A stamp of the writing device's clock (`Hlc`). Of two edits, the one with the later stamp wins. */
  | 'stamp'
  /** A JSON object. */
  | 'record'
  | 'list'
  /** JSON list: the components of a line's tax, each with its kind and rate. */
  | 'taxParts'
  /** JSON list: the parts in which an amount was paid, e.g. in cash and by cheque. */
  | 'moneyRows'
  | 'integer'
  /** 0 or 1. */
  | 'flag'
  /** Quantity of a serial number's movement: 1 for in, -1 for out. */
  | 'piece'
  /** 0 or more. */
  | 'count'
  /** An amount in paise, or points in hundredths. May be negative. */
  | 'balance'
  /** Paise, 0 or more, e.g. an amount paid or linked. */
  | 'amount'
  /** One of these words. Never NULL. */
  | readonly string[];

interface FormedColumn<Value extends string | number | null> extends BaseColumnType<Value> {
  readonly form: ColumnForm;
}

/** A table that knows the `ColumnForm` of each of its columns. */
export class CompanyTable<Columns extends ColumnsType> extends SyncedTable<Columns> {
  formOf(name: string): ColumnForm {
    return (this._mappedColumns[name] as FormedColumn<string> | undefined)?.form ?? 'text';
  }
}

const textColumn = (form: ColumnForm): FormedColumn<string | null> => ({ ...column.text, form });
const integerColumn = (form: ColumnForm): FormedColumn<number | null> => ({ ...column.integer, form });

// Destructured, so that `scripts/faces.mjs` leaves these short names out of `data/index.ts`, where they could clash
// with other names.
export const {
  text,
  decimal,
  rate,
  day,
  bookedDay,
  time,
  bookedTime,
  stamp,
  record,
  list,
  taxParts,
  moneyRows,
  oneOf,
  integer,
  flag,
  piece,
  count,
  balance,
  amount,
} = {
  text: textColumn('text'),
  decimal: textColumn('decimal'),
  rate: textColumn('rate'),
  day: textColumn('day'),
  bookedDay: textColumn('bookedDay'),
  time: textColumn('time'),
  bookedTime: textColumn('bookedTime'),
  stamp: textColumn('stamp'),
  record: textColumn('record'),
  list: textColumn('list'),
  taxParts: textColumn('taxParts'),
  moneyRows: textColumn('moneyRows'),
  oneOf: (...words: string[]) => textColumn(words),
  integer: integerColumn('integer'),
  flag: integerColumn('flag'),
  piece: integerColumn('piece'),
  count: integerColumn('count'),
  balance: integerColumn('balance'),
  amount: integerColumn('amount'),
};

/** The columns that nearly every synced table has: owner, timestamps and sync status. */
export const rowMeta = {
  org_id: text,
  company_id: text,
  hlc: stamp,
  sync_status: text,
  created_at: time,
  updated_at: time,
  deleted_at: time,
};
