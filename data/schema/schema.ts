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
 * Every table of a company's database. Names tell how a value is kept: `_minor` in paise, `_c` in hundredths of a point,
 * both as integers; quantities, prices and rates are decimal text. Synced tables only grow: other phones run older versions.
 */
export const AppSchema = new Schema(tables);

/** The columns that a statement may name, table by table. */
export const tableColumns = Object.fromEntries(
  Object.entries(tables).map(([name, table]) => [name, new Set(['id', ...table.columns.map((column) => column.name)])]),
) as unknown as Readonly<Record<TableName, ReadonlySet<string>>>;

/** How a column keeps its values. */
export const columnForm = (table: TableName, column: string): ColumnForm => tables[table].formOf(column);
