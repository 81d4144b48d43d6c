import { readJson } from '@/data/store/jsonText';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import type { RowData } from '../store/companyRows';

/** The old and the new value of each changed field. */
export type FieldChanges = Readonly<Record<string, { readonly from: unknown; readonly to: unknown }>>;

/**
 * Columns that the log leaves out: those that are filled automatically, e.g. times, and pictures, which have entries of
 * their own.
 */
const ignoredColumns = new Set(
  'hlc sync_status created_at updated_at deleted_at revision amended_at device_id created_by image_thumb past'.split(
    ' ',
  ),
);
const isFlag = /^(is|track|print|show)_|_inclusive$|^(tax_on_mrp|required|exempt)$/;
const holdsJson = /address|^options$/;

/**
 * Parses lists and addresses, which are stored as JSON texts: the app would otherwise show the JSON itself. Returns
 * null if all parts are empty.
 */
function unpacked(value: unknown): unknown {
  const inner = typeof value === 'string' ? readJson(value) : null;
  if (typeof inner !== 'object' || inner === null) return value;
  return Object.values(inner).every((part) => part === '' || part === null) ? null : inner;
}

/** The change of a field. Empty if its value is the same; null and an empty text count as the same. */
export const changeOf = (field: string, from: unknown, to: unknown): FieldChanges =>
  JSON.stringify(from ?? '') === JSON.stringify(to ?? '') ? {} : { [field]: { from, to } };

export function columnChanges(before: RowData, after: RowData): FieldChanges {
  function shown(column: string, row: RowData) {
    const value = row[column] ?? null;
    if (isFlag.test(column)) return value === 1;
    return holdsJson.test(column) ? unpacked(value) : value;
  }
  const columns = Object.keys(after).filter((column) => !ignoredColumns.has(column));
  return Object.assign({}, ...columns.map((column) => changeOf(column, shown(column, before), shown(column, after))));
}

/** The change of a setting. If it was never stored before, its default counts as the old value. */
export function settingChanges(before: RowData | null, after: RowData): FieldChanges {
  const def = SettingsRegistry.lookup(`${after.key}`);
  const inForce = (row: RowData | null) => unpacked(readJson(`${row?.value ?? ''}`) ?? def?.defaultValue ?? null);
  return changeOf(def?.type === 'money' ? 'amount_minor' : 'value', inForce(before), inForce(after));
}
