import { type BaseColumnType, type ColumnsType, column, Table as SyncedTable } from '@powersync/common';

/**
 * How a column keeps its values. The service takes no others from a device: what one reader takes for nothing and another
 * for something would count here and be missing there. Nothing at all fits every form but that of a word.
 */
export type ColumnForm =
  | 'text'
  /** A quantity, price, rate or share, as decimal text. */
  | 'decimal'
  /** What money is multiplied or divided by: above 0. */
  | 'rate'
  /** YYYY-MM-DD. */
  | 'day'
  /** The day on which a record counts. */
  | 'bookedDay'
  /** When something was done. That it was counts more than when, so any text will do. */
  | 'time'
  /** The time at which goods moved. */
  | 'bookedTime'
  /** A writer's clock, by which the later of two edits is known. */
  | 'stamp'
  /** JSON with named values, or with a list. */
  | 'record'
  | 'list'
  /** JSON: the parts of a line's tax. */
  | 'taxParts'
  /** JSON: the modes in which money came. */
  | 'moneyRows'
  | 'integer'
  /** 0 or 1. */
  | 'flag'
  /** 1 for a piece that comes, and -1 for one that goes. */
  | 'piece'
  /** Never below 0. */
  | 'count'
  /** Paise or points that may stand on either side. */
  | 'balance'
  /** Paise that are paid, billed or tied: never below 0. */
  | 'amount'
  /** One of these words, in every row. */
  | readonly string[];

interface FormedColumn<Value extends string | number | null> extends BaseColumnType<Value> {
  readonly form: ColumnForm;
}

/** A table that knows the forms of its columns. */
export class CompanyTable<Columns extends ColumnsType> extends SyncedTable<Columns> {
  formOf(name: string): ColumnForm {
    return (this._mappedColumns[name] as FormedColumn<string> | undefined)?.form ?? 'text';
  }
}

const textual = (form: ColumnForm): FormedColumn<string | null> => ({ ...column.text, form });
const whole = (form: ColumnForm): FormedColumn<number | null> => ({ ...column.integer, form });

// Taken apart, so that the face of this floor keeps such short names for others.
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
  text: textual('text'),
  decimal: textual('decimal'),
  rate: textual('rate'),
  day: textual('day'),
  bookedDay: textual('bookedDay'),
  time: textual('time'),
  bookedTime: textual('bookedTime'),
  stamp: textual('stamp'),
  record: textual('record'),
  list: textual('list'),
  taxParts: textual('taxParts'),
  moneyRows: textual('moneyRows'),
  oneOf: (...words: string[]) => textual(words),
  integer: whole('integer'),
  flag: whole('flag'),
  piece: whole('piece'),
  count: whole('count'),
  balance: whole('balance'),
  amount: whole('amount'),
};

/** Who owns a row, when it was written and whether it still waits for upload. */
export const rowMeta = {
  org_id: text,
  company_id: text,
  hlc: stamp,
  sync_status: text,
  created_at: time,
  updated_at: time,
  deleted_at: time,
};
