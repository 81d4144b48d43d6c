import type { ColumnFilters } from '@/data/store/columnFilter';
import type { DbReader, Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import type { StockBook } from '../books/stockBook';

/** Checked parameter values by id. Parameters without a value are absent. */
export type Params = Readonly<Record<string, string>>;

/** The input from which a report is computed. */
export interface Asked {
  /** A database that holds only this company's rows. */
  readonly db: DbReader;
  readonly companyId: string;
  readonly params: Params;
  /** The period. For a report about a single day, `from` and `to` are both that day. */
  readonly from: string;
  readonly to: string;
  readonly today: string;
  readonly stock: StockBook;
}

/**
 * One row of a report, by column id. Money is a bigint of paise, and a quantity a `Decimal`. A row may have further
 * values, e.g. for filters and totals: the app receives only the report's columns and the fields that `page.ts` lists.
 */
export interface Cells {
  /**
   * The factor of this row in sums: -1 for a return with positive amounts, 0 for a row that does not count, e.g. a
   * cancelled record. Default: 1.
   */
  readonly weight?: -1 | 0 | 1;
  readonly [column: string]: unknown;
}

export type Figures = Readonly<Record<string, unknown>>;

export interface Computed {
  readonly rows: readonly Cells[];
  /**
   * The rows as they read under these column filters, if amounts depend on them: a day book filtered by "Cash" shows
   * the cash part of each bill. The filters are applied afterwards.
   */
  rowsUnder?(filters: ColumnFilters): readonly Cells[];
  /**
   * Summary figures for the rows that match the filters. For a figure that is missing here, the column's total is used,
   * and for `count` the number of rows.
   */
  figures?(rows: readonly Cells[]): Figures;
  /** Totals that are not the sum of their column. Null for a column without a total. */
  totals?(rows: readonly Cells[]): Figures;
  readonly footer?: readonly { readonly id: string; readonly column: string; readonly value: bigint }[];
  /** The rows of a sectioned report, by section id. */
  readonly sections?: Readonly<Record<string, readonly Cells[]>>;
}

export type Report = (asked: Asked) => Promise<Computed>;

export const rowsOf = ({ db }: Pick<Asked, 'db'>, query: SqlQuery): Promise<Row[]> =>
  db.getAll(query.sql, query.params);
