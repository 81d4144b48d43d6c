import { readJson } from '@/data/store/jsonText';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import type { RowData } from '../store/companyRows';

/** By field, what it held and what it holds. */
export type FieldChanges = Readonly<Record<string, { readonly from: unknown; readonly to: unknown }>>;

/** What changes with every save, and pictures, which have entries of their own. */
const silent = new Set(
  'hlc sync_status created_at updated_at deleted_at revision amended_at device_id created_by image_thumb past'.split(
    ' ',
  ),
);
const isFlag = /^(is|track|print|show)_|_inclusive$|^(tax_on_mrp|required|exempt)$/;
const holdsJson = /address|^options$/;

/** A list or an address that is stored as text goes as what it is: the app would show its brackets, cut off. */
function unpacked(value: unknown): unknown {
  const inner = typeof value === 'string' ? readJson(value) : null;
  if (typeof inner !== 'object' || inner === null) return value;
  return Object.values(inner).every((part) => part === '' || part === null) ? null : inner;
}

/** No value and an empty one read the same, and so are no change. */
export const changeOf = (field: string, from: unknown, to: unknown): FieldChanges =>
  JSON.stringify(from ?? '') === JSON.stringify(to ?? '') ? {} : { [field]: { from, to } };

export function columnChanges(before: RowData, after: RowData): FieldChanges {
  function shown(column: string, row: RowData) {
    const value = row[column] ?? null;
    if (isFlag.test(column)) return value === 1;
    return holdsJson.test(column) ? unpacked(value) : value;
  }
  const columns = Object.keys(after).filter((column) => !silent.has(column));
  return Object.assign({}, ...columns.map((column) => changeOf(column, shown(column, before), shown(column, after))));
}

/** Between the values in force: a setting that was never stored has had its default. */
export function settingChanges(before: RowData | null, after: RowData): FieldChanges {
  const def = SettingsRegistry.lookup(`${after.key}`);
  const inForce = (row: RowData | null) => unpacked(readJson(`${row?.value ?? ''}`) ?? def?.defaultValue ?? null);
  return changeOf(def?.type === 'money' ? 'amount_minor' : 'value', inForce(before), inForce(after));
}
