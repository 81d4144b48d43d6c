import type { Row } from '@/data/store/database';
import { indiaTime } from '@/data/store/indiaTime';
import { text } from '@/data/store/rowReaders';

const dayOf = (row: Row, column: string) => text(row, column) && indiaTime(text(row, column)).date;

/** Whether a record had been made by the end of a day, and not deleted yet. Reads `created_at` and `deleted_at`. */
export const wasOnFile = (row: Row, day: string): boolean =>
  dayOf(row, 'created_at') <= day && (!row.deleted_at || day < dayOf(row, 'deleted_at'));
