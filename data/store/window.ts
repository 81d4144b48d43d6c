import type { Row } from './database';
import { int } from './rowReaders';

/** Part of a long list. Includes its offset, because rows may arrive after the user has scrolled on. */
export interface RowWindow<T> {
  readonly offset: number;
  readonly rows: readonly T[];
  /** Length of the whole list, if the query computes it anyway. */
  readonly total?: number;
}

/** Default number of rows in a window. */
export const windowSize = 200;

/**
 * Maps the rows of a window. The query selects the offset as `window_offset`, and optionally the list's length as
 * `window_total`.
 */
export function mapRowWindow<T>(rows: readonly Row[], mapRow: (row: Row) => T): RowWindow<T> {
  const [first = {}] = rows;
  const total = int(first, 'window_total') ?? undefined;
  return { offset: int(first, 'window_offset') ?? 0, rows: rows.map(mapRow), total };
}

/** Reads `n` from the result of a counting query. */
export function mapRowCount(rows: readonly Row[]): number {
  return int(rows[0] ?? {}, 'n') ?? 0;
}
