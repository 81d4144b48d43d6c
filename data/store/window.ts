import type { Row } from './database';
import { int } from './rowReaders';

/** A part of a long list. It carries its own offset, since rows that arrive late may belong to an earlier place. */
export interface RowWindow<T> {
  readonly offset: number;
  readonly rows: readonly T[];
}

/** Rows of one window, unless a list asks for another number. */
export const windowSize = 200;

/** Reads the rows of a query that selects its offset as `window_offset`. */
export function mapRowWindow<T>(rows: readonly Row[], mapRow: (row: Row) => T): RowWindow<T> {
  return { offset: int(rows[0] ?? {}, 'window_offset') ?? 0, rows: rows.map(mapRow) };
}

/** The `n` of a counting query. */
export function mapRowCount(rows: readonly Row[]): number {
  return int(rows[0] ?? {}, 'n') ?? 0;
}
