import type { TableName } from '@/data/schema/schema';
import { indiaTime } from '@/data/store/indiaTime';
import { pastOf } from '@/data/store/pastOf';
import { compareText } from '@/domain/shared/compareText';
import { rememberValues } from '@/domain/shared/formerValues';
import type { RowData } from '../../store/companyRows';
import { stampOf } from '../columnEdits';
import type { AppliedChange, Upload, Written } from '../upload';
import { settingOf } from './settings';

/** What reports ask of a day gone by: whether an item was stock then, who bought and who sold, under which GSTIN, where an account stood. */
const remembered: Partial<Record<TableName, readonly string[]>> = {
  items: ['kind', 'track_stock', 'category_id', 'deleted_at'],
  parties: ['kind', 'group_id', 'gstin', 'gst_type'],
  accounts: ['group_code', 'parent_ledger_code'],
};

/** When an edit was made. One that arrives after the books were closed counts from the first open day. */
function dayOf(stamp: string, lock: unknown): string {
  const madeOn = indiaTime(new Date(Number(stamp.slice(0, 13))).toISOString()).date;
  return typeof lock === 'string' && compareText(lock, madeOn) > 0 ? lock : madeOn;
}

/**
 * Notes in the column `past` what a row was until it was changed, by a device or by the rules themselves. The service does so
 * and not the devices: an older phone knows nothing of that column, and of two that edit apart neither knows what the other has
 * made of the row.
 */
export function rememberPast(upload: Upload, changes: readonly (AppliedChange | Written)[]): void {
  const lock = settingOf(upload, 'tax.lock_before');
  for (const change of changes) {
    const { table, id, before, after } = change;
    const columns = remembered[table];
    if (!columns || !before || !after) continue;
    const valuesIn = (row: RowData) => Object.fromEntries(columns.map((column) => [column, row[column] ?? null]));
    const [was, now] = [valuesIn(before), valuesIn(after)];
    if (columns.every((column) => was[column] === now[column])) continue;
    const day = dayOf(stampOf('data' in change ? change.data : {}), lock);
    const past = rememberValues(pastOf(upload.row(table, id) ?? {}), { before: was, now, day });
    upload.write([{ table, id, data: { past: past.length > 0 ? JSON.stringify(past) : null } }]);
  }
}
