import type { Row } from '@/data/store/database';
import { pastOf } from '@/data/store/pastOf';
import { valuesOn } from '@/domain/shared/formerValues';

/**
 * What a column of a record held at the end of a day, for those that are remembered in `past`. Where it was empty then and is
 * filled now, today's value counts: shops trade first, and sort their goods and customers later.
 */
export const heldOn = (row: Row, column: string, day: string): unknown =>
  (row.past && valuesOn(pastOf(row), row, day)[column]) || (row[column] ?? null);
