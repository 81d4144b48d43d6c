import type { SqlValue } from './database';
import type { ColumnRecord } from './sql';

/** The column of each field of a form, and how it is stored. */
export type FieldColumns<Fields> = {
  readonly [Field in keyof Fields]-?: readonly [column: string, stored: (value: Fields[Field]) => SqlValue];
};

export const trimmed = (value: string): string => value.trim();
export const flag = (value: boolean): number => (value ? 1 : 0);

/** The columns of the given fields alone: those that are absent stay as they are stored. */
export function columnsOf<Fields extends object>(columns: FieldColumns<Fields>, given: Partial<Fields>): ColumnRecord {
  const fields = (Object.keys(columns) as (keyof Fields)[]).filter((field) => given[field] !== undefined);
  return Object.fromEntries(
    fields.map((field) => {
      const [column, stored] = columns[field];
      return [column, stored(given[field] as Fields[keyof Fields])];
    }),
  );
}
