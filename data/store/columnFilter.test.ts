/*
 * Runs the conditions from `columnFilterSql` in a real database, since their results depend on how
 * SQLite compares text, numbers, dates and nulls. Further tests check the SQL for several columns
 * and which texts count as numbers.
 */
import { expect, test } from 'vitest';
import { openTestDatabase } from '../testing/openTestDatabase';
import { type ColumnFilter, columnFilterSql, isNumberText } from './columnFilter';
import type { SqlValue } from './database';

// With `minor`, '12.345' becomes 1234.5 and is rounded to 1235, and '-0.005' becomes -0.5 and is
// rounded to -1, away from zero. 10 is greater than 9 only as a number, not as text. Dates lose
// their time first, so 23:59 on the last day is still in the range. An empty list filters nothing
// and even keeps null.
test.each<[ColumnFilter, matching: SqlValue[], among: SqlValue[], minor?: boolean]>([
  [{ kind: 'text', op: 'contains', value: ' 50%_off ' }, ['A50OFF'], ['A50OFF', '50%_off', null]],
  [{ kind: 'text', op: 'exact', value: ' Cash ' }, ['cash', 'CASH '], ['cash', 'CASH ', 'cash box', null]],
  [{ kind: 'text', op: 'contains', value: "x' OR 1=1 --" }, ["x' OR 1=1 --"], ["x' OR 1=1 --", 'x', '1']],
  [{ kind: 'number', op: 'eq', value: '12.345' }, [1235], [1234, 1235], true],
  [{ kind: 'number', op: 'eq', value: '-0.005' }, [-1], [-1, 0], true],
  [{ kind: 'number', op: 'eq', value: '12.345' }, [12.345], [12, 12.345, 1235]],
  [{ kind: 'number', op: 'gt', value: '9' }, [10], [9, 10, null]],
  [{ kind: 'number', op: 'range', value: '2', to: '10' }, [2, 10], [1, 2, 10, 11]],
  [{ kind: 'number', op: 'range', value: '2' }, [2], [1, 2, 3]],
  [
    { kind: 'date', op: 'lt', value: '2025-06-15' },
    ['2025-06-14T23:00:00.000Z'],
    ['2025-06-14T23:00:00.000Z', '2025-06-15'],
  ],
  [
    { kind: 'date', op: 'range', value: '2025-06-14', to: '2025-06-15' },
    ['2025-06-15T23:59:00.000Z'],
    ['2025-06-15T23:59:00.000Z', '2025-06-16'],
  ],
  [{ kind: 'status', value: 'paid' }, ['paid'], ['paid', 'unpaid', null]],
  [{ kind: 'list', values: ['a', 'b'] }, ['a', 'b'], ['a', 'b', 'c', null]],
  [{ kind: 'list', values: [] }, ['a', null], ['a', null]],
])('the filter %j finds %j', async (filter, matching, values, minor = false) => {
  const db = await openTestDatabase();
  const condition = columnFilterSql('v', filter, { minor });
  // The values become the rows of a one-column table. Their parameters must come before those of
  // the condition, because their placeholders come first in the statement.
  const rows = await db.getAll(
    `WITH list(v) AS (VALUES ${values.map(() => '(?)').join(', ')}) SELECT v FROM list WHERE ${condition?.sql}`,
    [...values, ...(condition?.params ?? [])],
  );
  expect(rows.map((row) => row.v)).toEqual(matching);
});

test('a text filter may match any of several columns, other filters use only the first', () => {
  const text = columnFilterSql(['a', 'b'], { kind: 'text', op: 'contains', value: 'x' });
  expect(text).toEqual({ sql: "(COALESCE(a, '') LIKE ? OR COALESCE(b, '') LIKE ?)", params: ['%x%', '%x%'] });
  expect(columnFilterSql(['a', 'b'], { kind: 'status', value: 'x' })).toEqual({ sql: 'a = ?', params: ['x'] });
});

test('number filters accept only plain numbers', () => {
  expect(['-12.50', ' 7 ', '1,000', '.5', '5.', '+5', ''].map(isNumberText)).toEqual([
    true,
    true,
    false,
    false,
    false,
    false,
    false,
  ]);
  // `columnFilterSql` throws on such text and does not return null, so callers need to check it
  // with `isNumberText` first.
  expect(() => columnFilterSql('v', { kind: 'number', op: 'eq', value: '1,000' })).toThrow('Invalid argument');
});
