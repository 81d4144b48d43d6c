import type { Row } from './database';
import { int } from './rowReaders';

/** A part of a long list. It carries its own offset, since rows that arrive late may belong to an earlier place. */
export interface RowWindow<T> {
  readonly offset: number;
  readonly rows: readonly T[];
  /** The length of the whole list, where its query has to find all of it anyway. */
  readonly total?: number;
}

/** Rows of one window, unless a list asks for another number. */
export const windowSize = 200;

/** Reads the rows of a query that selects its offset as `window_offset`, and the length of its list as `window_total`. */
export function mapRowWindow<T>(rows: readonly Row[], mapRow: (row: Row) => T): RowWindow<T> {
  const [first = {}] = rows;
  const total = int(first, 'window_total') ?? undefined;
  return { offset: int(first, 'window_offset') ?? 0, rows: rows.map(mapRow), total };
}

/** The `n` of a counting query. */
export function mapRowCount(rows: readonly Row[]): number {
  return int(rows[0] ?? {}, 'n') ?? 0;
}
