/*
 * Builds a PowerSync schema with a single table, `units`, that declares one text column.
 */
import { column, Schema, Table } from '@powersync/common';

export const AppSchema = new Schema({ units: new Table({ code: column.text }) });
