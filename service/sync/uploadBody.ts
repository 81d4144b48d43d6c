import * as v from 'valibot';
import { AppSchema, columnForm, type TableName, tableColumns } from '@/data/schema/schema';
import type { SqlValue } from '@/data/store/database';
import { Problem } from '../http/problem';
import { type RowData, readRow } from '../store/companyRows';
import { emptyIsNothing, fitsForm } from '../store/readable';
import type { Store } from '../store/store';

/** A shop may change all its items at once, and their pictures with them. A transaction turned away would block all later ones. */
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

/** One change to one row, known to fit the schema and the company. */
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

/** The changes of an upload. One that names what the schema or the company does not have turns the whole upload away. */
export function changesOf(store: Store, companyId: string, { ops }: UploadBody, left = ownColumns): Change[] {
  const owner = { company_id: companyId, org_id: readRow(store, companyId, 'companies', companyId)?.org_id ?? null };
  return ops.map(({ op_id: opId, table, op, row_id: id, data }) => {
    if (!isSynced(table)) throw refused(`${table} is no synced table.`);
    const unknown = Object.keys(data).find((column) => !tableColumns[table].has(column));
    if (unknown !== undefined) throw refused(`${table} has no column ${unknown}.`);
    for (const [column, value] of Object.entries<SqlValue>(owner)) {
      if (column in data && data[column] !== value) throw refused(`${table} ${id} belongs to another ${column}.`);
    }
    // Data on a deletion would let it pass for an edit.
    return { table, op, id, data: op === 'DELETE' ? {} : typed(table, data, left), opId };
  });
}

const refused = (detail: string) => new Problem(422, 'VALIDATION_FAILED', detail);

const isWhole = new Set(
  AppSchema.tables.flatMap(({ name, columns }) =>
    columns.flatMap((column) => (column.type === 'INTEGER' ? [`${name}.${column.name}`] : [])),
  ),
);

/**
 * What the service alone notes on a row that devices write. From a device, `past` could change the figures of a closed year, and
 * `locked_reason` make a bill that nobody can cancel.
 */
const ownColumns: ReadonlySet<string> = new Set(['past', 'locked_reason']);

/** A device's database takes 5 for "5" and the other way round, and sends on what it was given. */
function typed(table: TableName, data: RowData, left: ReadonlySet<string>): RowData {
  const fitted = (column: string, value: SqlValue) => {
    if (value === null || (value === '' && emptyIsNothing(columnForm(table, column)))) return null;
    if (!isWhole.has(`${table}.${column}`)) return `${value}`;
    return typeof value === 'string' && /^-?\d+$/.test(value) ? Number(value) : value;
  };
  const sent = Object.entries(data).filter(([column]) => !left.has(column));
  return Object.fromEntries(sent.map(([column, value]) => [column, fitted(column, value)]));
}

/** The columns that every row of a table fills, since readers differ over what nothing means there. */
const filledColumns = new Map(
  syncedTables.map((table) => [
    table,
    [...tableColumns[table]].filter((name) => !fitsForm(columnForm(table, name), null)),
  ]),
);

/** Says which value of a change does not have the form of its column; null when all have. */
export function misfitOf({ table, op, data }: Change): string | null {
  const missing = op === 'PUT' ? filledColumns.get(table)?.find((column) => !(column in data)) : undefined;
  const misfit =
    missing ?? Object.keys(data).find((column) => !fitsForm(columnForm(table, column), data[column] ?? null));
  return misfit === undefined ? null : `${table}.${misfit} cannot be read.`;
}
