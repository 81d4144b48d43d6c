import type { Row } from '@/data/store/database';
import { pastOf } from '@/data/store/pastOf';
import { raw, type SqlQuery, sql } from '@/data/store/sql';
import { valuesOn } from '@/domain/shared/formerValues';

/**
 * What a column of a record held at the end of a day, for those that are remembered in `past`. Where it was empty then and is
 * filled now, today's value counts: shops trade first, and sort their goods and customers later.
 */
export const heldOn = (row: Row, column: string, day: string): unknown =>
  (row.past && valuesOn(pastOf(row), row, day)[column]) || (row[column] ?? null);

/** The same for a condition on the row that a statement knows by this name. */
export const heldOnSql = (row: string, column: string, day: string): SqlQuery =>
  sql`COALESCE((SELECT NULLIF(former.value ->> ${`$.${column}`}, '')
    FROM json_each(CASE WHEN json_valid(${raw(row)}.past) THEN ${raw(row)}.past END) former
    WHERE former.value ->> '$.until' > ${day} ORDER BY former.key LIMIT 1), ${raw(`${row}.${column}`)})`;
