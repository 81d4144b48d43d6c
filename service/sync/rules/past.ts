import type { TableName } from '@/data/schema/schema';
import { indiaTime } from '@/data/store/indiaTime';
import { pastOf } from '@/data/store/pastOf';
import { compareText } from '@/domain/shared/compareText';
import { rememberValues } from '@/domain/shared/formerValues';
import type { RowData } from '../../store/companyRows';
import { stampOf } from '../columnEdits';
import type { AppliedChange, Upload, Written } from '../upload';
import { settingOf } from './settings';

/**
 * Columns whose earlier values are needed by reports of past days: e.g. whether an item's stock was tracked, the GSTIN
 * of a party, or the group of an account.
 */
const remembered: Partial<Record<TableName, readonly string[]>> = {
  items: ['kind', 'track_stock', 'category_id', 'deleted_at'],
  parties: ['kind', 'group_id', 'gstin', 'gst_type'],
  accounts: ['group_code', 'parent_ledger_code'],
};

/**
 * The day from which an edit counts: the day on which it was made or, if that is in a locked period, the first open
 * day.
 */
function dayOf(stamp: string, lock: unknown): string {
  const madeOn = indiaTime(new Date(Number(stamp.slice(0, 13))).toISOString()).date;
  return typeof lock === 'string' && compareText(lock, madeOn) > 0 ? lock : madeOn;
}

/**
 * Stores the earlier values of changed rows in their column `past`. Devices cannot do this: an offline device does not
 * know the edits of others.
 */
export function rememberPast(upload: Upload, changes: readonly (AppliedChange | Written)[]): void {
  const lock = settingOf(upload, 'tax.lock_before');
  for (const change of changes) {
    const { table, id, before, after } = change;
    const columns = remembered[table];
    if (!columns || !before || !after) continue;
    const valuesIn = (row: RowData) => Object.fromEntries(columns.map((column) => [column, row[column] ?? null]));
    const [former, current] = [valuesIn(before), valuesIn(after)];
    if (columns.every((column) => former[column] === current[column])) continue;
    const day = dayOf(stampOf('data' in change ? change.data : {}), lock);
    const past = rememberValues(pastOf(upload.row(table, id) ?? {}), { before: former, now: current, day });
    upload.write([{ table, id, data: { past: past.length > 0 ? JSON.stringify(past) : null } }]);
  }
}
