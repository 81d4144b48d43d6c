import type { DbReader, Row } from '@/data/store/database';
import type { SqlQuery } from '@/data/store/sql';
import type { StockBook } from '../books/stockBook';

/** Checked values by parameter id. What was not chosen is absent. */
export type Params = Readonly<Record<string, string>>;

/** What a report is computed from. */
export interface Asked {
  /** Holds this company's rows and no others. */
  readonly db: DbReader;
  readonly companyId: string;
  readonly params: Params;
  /** The period; both are the one day of a report that stands on a day. */
  readonly from: string;
  readonly to: string;
  readonly today: string;
  readonly stock: StockBook;
}

/**
 * One row of a report, by column id. Money is a bigint of paise and a quantity a `Decimal`. It may hold more than its
 * columns, for filters and figures: only what the catalogue names leaves the service.
 */
export interface Cells {
  /** How it enters sums: -1 for a return that is shown positive, 0 for what was cancelled. 1 when absent. */
  readonly weight?: -1 | 0 | 1;
  readonly [column: string]: unknown;
}

export type Figures = Readonly<Record<string, unknown>>;

export interface Computed {
  readonly rows: readonly Cells[];
  /** The summary of the rows that the filters leave. A figure that it lacks is its column's total, and `count` the rows. */
  figures?(rows: readonly Cells[]): Figures;
  /** Totals that are not the sums of their columns. Null for a column that has none. */
  totals?(rows: readonly Cells[]): Figures;
  readonly footer?: readonly { readonly id: string; readonly column: string; readonly value: bigint }[];
  /** The rows of a sectioned report, by section id. */
  readonly sections?: Readonly<Record<string, readonly Cells[]>>;
}

export type Report = (asked: Asked) => Promise<Computed>;

export const rowsOf = ({ db }: Pick<Asked, 'db'>, query: SqlQuery): Promise<Row[]> =>
  db.getAll(query.sql, query.params);
