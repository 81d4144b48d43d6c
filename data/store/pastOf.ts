import { isRealDay } from '@/domain/shared/dateShape';
import type { FormerValues } from '@/domain/shared/formerValues';
import { isJsonObject } from '@/domain/shared/isJsonObject';
import type { Row } from './database';
import { jsonList } from './jsonText';
import { str } from './rowReaders';

/** What some columns of a row held before, from its column `past`. A row that was never changed in them has none. */
export const pastOf = (row: Row): readonly FormerValues[] =>
  jsonList(str(row, 'past')).filter(
    (entry): entry is FormerValues => isJsonObject(entry) && typeof entry.until === 'string' && isRealDay(entry.until),
  );
