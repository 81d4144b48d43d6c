import type { Row } from '@/data/store/database';
import { pastOf } from '@/data/store/pastOf';
import { raw, type SqlQuery, sql } from '@/data/store/sql';
import { valuesOn } from '@/domain/shared/formerValues';

/**
 * The value that a column had at the end of a day, for columns whose former values are stored in `past`. If the column
 * was empty then, today's value counts: many shops put their items and parties into groups only later.
 */
export const heldOn = (row: Row, column: string, day: string): unknown =>
  (row.past && valuesOn(pastOf(row), row, day)[column]) || (row[column] ?? null);

/** SQL for the value that `heldOn` returns. `row` is the table's name in the statement. */
export const heldOnSql = (row: string, column: string, day: string): SqlQuery =>
  sql`COALESCE((SELECT NULLIF(former.value ->> ${`$.${column}`}, '')
    FROM json_each(CASE WHEN json_valid(${raw(row)}.past) THEN ${raw(row)}.past END) former
    WHERE former.value ->> '$.until' > ${day} ORDER BY former.key LIMIT 1), ${raw(`${row}.${column}`)})`;
