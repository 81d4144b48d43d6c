import type { SqlValue } from './database';
import type { ColumnRecord } from './sql';

/** For each field of a form: its column, and how to convert its value for storage. */
export type FieldColumns<Fields> = {
  readonly [Field in keyof Fields]-?: readonly [column: string, stored: (value: Fields[Field]) => SqlValue];
};

export const trimmed = (value: string): string => value.trim();
export const flag = (value: boolean): number => (value ? 1 : 0);

/**
 * The columns to write for the given fields. Absent fields are left out, so that their columns keep the stored values.
 */
export function columnsOf<Fields extends object>(columns: FieldColumns<Fields>, given: Partial<Fields>): ColumnRecord {
  const fields = (Object.keys(columns) as (keyof Fields)[]).filter((field) => given[field] !== undefined);
  return Object.fromEntries(
    fields.map((field) => {
      const [column, stored] = columns[field];
      return [column, stored(given[field] as Fields[keyof Fields])];
    }),
  );
}
