import { Schema } from '@powersync/common';
import { accountsTables } from './accounts';
import { assistantTables } from './assistant';
import type { ColumnForm } from './columns';
import { companyTables } from './company';
import { documentsTables } from './documents';
import { itemsTables } from './items';
import { localTables } from './local';
import { partiesTables } from './parties';
import { paymentsTables } from './payments';
import { stockTables } from './stock';
import { syncTables } from './sync';
import { taxesTables } from './taxes';

// Suffixes of column names: `_minor` is in minor units of the currency, e.g. paise, and `_c` in hundredths of a loyalty
// point.
const tables = {
  ...companyTables,
  ...itemsTables,
  ...taxesTables,
  ...accountsTables,
  ...partiesTables,
  ...documentsTables,
  ...assistantTables,
  ...stockTables,
  ...paymentsTables,
  ...syncTables,
  ...localTables,
};

export type TableName = keyof typeof tables;

/**
 * All tables of a company's database. Never remove or rename a column of a synced table: older versions of the app
 * still use it.
 */
export const AppSchema = new Schema(tables);

/** The column names of each table, e.g. to check names that become part of an SQL statement. */
export const tableColumns = Object.fromEntries(
  Object.entries(tables).map(([name, table]) => [name, new Set(['id', ...table.columns.map((column) => column.name)])]),
) as unknown as Readonly<Record<TableName, ReadonlySet<string>>>;

export const columnForm = (table: TableName, column: string): ColumnForm => tables[table].formOf(column);
