import type { TableName } from '@/data/schema/schema';
import { indiaTime } from '@/data/store/indiaTime';
import { pastOf } from '@/data/store/pastOf';
import { rememberValues } from '@/domain/shared/formerValues';
import type { RowData } from '../store/companyRows';
import { stampOf } from './columnEdits';
import type { Change } from './uploadBody';

/** What reports ask of a closed year: whether an item was stock then, under which GSTIN a supplier sold, where an account stood. */
const remembered: Partial<Record<TableName, readonly string[]>> = {
  items: ['kind', 'track_stock'],
  parties: ['gstin', 'gst_type'],
  accounts: ['group_code', 'parent_ledger_code'],
};

/**
 * The past of a row that an edit changes, for its column `past`. It is kept here and not by the devices: an older phone knows
 * nothing of that column, and of two that edit apart neither knows what the other has made of the row.
 */
export function rememberedPast(change: Change, before: RowData, after: RowData): RowData {
  const columns = remembered[change.table] ?? [];
  const valuesIn = (row: RowData) => Object.fromEntries(columns.map((column) => [column, row[column] ?? null]));
  const day = indiaTime(new Date(Number(stampOf(change).slice(0, 13))).toISOString()).date;
  const former = pastOf(before);
  const past = rememberValues(former, { before: valuesIn(before), now: valuesIn(after), day });
  return past === former ? {} : { past: JSON.stringify(past) };
}
