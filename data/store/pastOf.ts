import { isRealDay } from '@/domain/shared/dateShape';
import type { FormerValues } from '@/domain/shared/formerValues';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { Row } from './database';
import { jsonList } from './jsonText';
import { str } from './rowReaders';

/** Former values of some columns, from the row's column `past`. Empty if those columns never changed. */
export const pastOf = (row: Row): readonly FormerValues[] =>
  jsonList(str(row, 'past')).filter(
    (entry): entry is FormerValues => isJsonObject(entry) && typeof entry.until === 'string' && isRealDay(entry.until),
  );
