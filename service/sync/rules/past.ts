import type { TableName } from '@/data/schema/schema';
import { indiaTime } from '@/data/store/indiaTime';
import { pastOf } from '@/data/store/pastOf';
import { compareText } from '@/domain/shared/compareText';
import { rememberValues } from '@/domain/shared/formerValues';
import type { RowData } from '../../store/companyRows';
import { stampOf } from '../columnEdits';
import type { Upload } from '../upload';
import type { Change } from '../uploadBody';
import { settingOf } from './settings';

/** What reports ask of a day gone by: whether an item was stock then, who bought and who sold, under which GSTIN, where an account stood. */
const remembered = {
  items: ['kind', 'track_stock', 'category_id', 'deleted_at'],
  parties: ['kind', 'group_id', 'gstin', 'gst_type'],
  accounts: ['group_code', 'parent_ledger_code'],
} satisfies Partial<Record<TableName, readonly string[]>>;

/** When an edit was made. One that arrives after the books were closed counts from the first open day. */
function dayOf(change: Change, lock: unknown): string {
  const madeOn = indiaTime(new Date(Number(stampOf(change).slice(0, 13))).toISOString()).date;
  return typeof lock === 'string' && compareText(lock, madeOn) > 0 ? lock : madeOn;
}

/**
 * Notes in the column `past` what a row was until it was changed. The service does so and not the devices: an older phone
 * knows nothing of that column, and of two that edit apart neither knows what the other has made of the row.
 */
export function rememberPast(upload: Upload): [] {
  const lock = settingOf(upload, 'tax.lock_before');
  for (const [table, columns] of Object.entries(remembered) as [TableName, readonly string[]][]) {
    const valuesIn = (row: RowData) => Object.fromEntries(columns.map((column) => [column, row[column] ?? null]));
    for (const change of upload.saved(table)) {
      if (!change.before) continue;
      const [before, now] = [valuesIn(change.before), valuesIn(change.after)];
      if (columns.every((column) => before[column] === now[column])) continue;
      const past = rememberValues(pastOf(upload.row(table, change.id) ?? {}), {
        before,
        now,
        day: dayOf(change, lock),
      });
      upload.write([{ table, id: change.id, data: { past: past.length > 0 ? JSON.stringify(past) : null } }]);
    }
  }
  return [];
}
