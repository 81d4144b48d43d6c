import * as v from 'valibot';
import { AppSchema, columnForm, type TableName, tableColumns } from '@/data/schema/schema';
import type { SqlValue } from '@/data/store/database';
import { Problem } from '../http/problem';
import { type RowData, readRow } from '../store/companyRows';
import { emptyIsNothing, fitsForm } from '../store/readable';
import type { Store } from '../store/store';

/**
 * A shop may change all its items at once, with their thumbnails. If the service refused such an upload for its size,
 * the device could not upload anything after it.
 */
export const maxUploadBytes = 64 * 1024 * 1024;

const Value = v.union([
  v.string(),
  v.number(),
  v.null(),
  v.pipe(
    v.boolean(),
    v.transform((flag) => (flag ? 1 : 0)),
  ),
]);

export const UploadBody = v.object({
  device_id: v.pipe(v.string(), v.minLength(1)),
  app_version: v.optional(v.string()),
  ops: v.array(
    v.object({
      op_id: v.string(),
      table: v.string(),
      op: v.picklist(['PUT', 'PATCH', 'DELETE']),
      row_id: v.pipe(v.string(), v.minLength(1)),
      hlc: v.string(),
      data: v.record(v.string(), Value),
    }),
  ),
});
export type UploadBody = v.InferOutput<typeof UploadBody>;

/** One change of one row. Its table, columns and company have been checked. */
export interface Change {
  readonly table: TableName;
  readonly op: 'PUT' | 'PATCH' | 'DELETE';
  readonly id: string;
  readonly data: RowData;
  readonly opId: string;
}

export const syncedTables = AppSchema.tables
  .filter((table) => !table.localOnly)
  .map((table) => table.name as TableName);
const synced: ReadonlySet<string> = new Set(syncedTables);
const isSynced = (name: string): name is TableName => synced.has(name);

/**
 * Checks and converts the changes of an upload. Refuses all of them if one names an unknown table or column, or another
 * company.
 */
export function changesOf(store: Store, companyId: string, { ops }: UploadBody, ignored = ownColumns): Change[] {
  const owner = { company_id: companyId, org_id: readRow(store, companyId, 'companies', companyId)?.org_id ?? null };
  return ops.map(({ op_id: opId, table, op, row_id: id, data }) => {
    if (!isSynced(table)) throw invalid(`${table} is no synced table.`);
    const unknown = Object.keys(data).find((column) => !tableColumns[table].has(column));
    if (unknown !== undefined) throw invalid(`${table} has no column ${unknown}.`);
    for (const [column, value] of Object.entries<SqlValue>(owner)) {
      if (column in data && data[column] !== value) throw invalid(`${table} ${id} belongs to another ${column}.`);
    }
    // Drops the data of a deletion, which would otherwise count as an edit.
    return { table, op, id, data: op === 'DELETE' ? {} : converted(table, data, ignored), opId };
  });
}

const invalid = (detail: string) => new Problem(422, 'VALIDATION_FAILED', detail);

const integerColumns = new Set(
  AppSchema.tables.flatMap(({ name, columns }) =>
    columns.flatMap((column) => (column.type === 'INTEGER' ? [`${name}.${column.name}`] : [])),
  ),
);

/**
 * Columns that only the service may write. If devices could, `past` could change the figures of a closed year, and
 * `locked_reason` could make a bill that nobody can cancel.
 */
const ownColumns: ReadonlySet<string> = new Set(['past', 'locked_reason']);

/**
 * Converts values to the type of their column. The device's database accepts "5" for a number and 5 for a text, and
 * uploads them unchanged.
 */
function converted(table: TableName, data: RowData, ignored: ReadonlySet<string>): RowData {
  const convert = (column: string, value: SqlValue) => {
    if (value === null || (value === '' && emptyIsNothing(columnForm(table, column)))) return null;
    if (!integerColumns.has(`${table}.${column}`)) return `${value}`;
    return typeof value === 'string' && /^-?\d+$/.test(value) ? Number(value) : value;
  };
  const sent = Object.entries(data).filter(([column]) => !ignored.has(column));
  return Object.fromEntries(sent.map(([column, value]) => [column, convert(column, value)]));
}

/** The columns of each table that need a value, because queries would disagree on what a missing value means. */
const filledColumns = new Map(
  syncedTables.map((table) => [
    table,
    [...tableColumns[table]].filter((name) => !fitsForm(columnForm(table, name), null)),
  ]),
);

/**
 * Returns a text that names the first column whose value is missing or invalid. Returns null if all values are valid.
 */
export function misfitOf({ table, op, data }: Change): string | null {
  const missing = op === 'PUT' ? filledColumns.get(table)?.find((column) => !(column in data)) : undefined;
  const misfit =
    missing ?? Object.keys(data).find((column) => !fitsForm(columnForm(table, column), data[column] ?? null));
  return misfit === undefined ? null : `${table}.${misfit} cannot be read.`;
}
