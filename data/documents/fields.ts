import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import type { Row, SqlValue } from '../store/database';
import { bool, dec, str, text } from '../store/rowReaders';
import type { ColumnRecord } from '../store/sql';

/**
 * Reads a number that the app has stored. An empty column gives `absent`. Throws for a text that is no number, since it
 * must not count as 0.
 */
export function storedDecimal(row: Row, column: string, absent = '0'): Decimal {
  return toDecimal(str(row, column) ?? absent);
}

/** Type of the value for each kind of field. */
interface KindValues {
  readonly text: string;
  /** A text that is stored exactly as typed. Other texts are trimmed. */
  readonly page: string;
  /** A date or a time. Null if empty. */
  readonly day: string | null;
  readonly id: string | null;
  readonly flag: boolean;
  /** 0 if the column is NULL. */
  readonly number: Decimal;
  readonly optional: Decimal | null;
}
export type FieldKind = keyof KindValues;

type Given<Value> = Value | null | undefined;

const kinds: {
  readonly [Kind in FieldKind]: {
    readonly read: (row: Row, column: string) => KindValues[Kind];
    readonly write: (value: Given<KindValues[Kind]>) => SqlValue;
  };
} = {
  text: { read: text, write: (value) => value?.trim() ?? '' },
  page: { read: text, write: (value) => value ?? '' },
  day: { read: str, write: (value) => value || null },
  id: { read: str, write: (value) => value || null },
  flag: { read: bool, write: (value) => (value ? 1 : 0) },
  number: { read: storedDecimal, write: (value) => (value ?? zero).toString() },
  optional: { read: dec, write: (value) => value?.toString() ?? null },
};

export interface Field<Kind extends FieldKind = FieldKind> {
  readonly kind: Kind;
  readonly column: string;
  /** Whether a copy of the document or line keeps the value. */
  readonly copied: boolean;
  /** Document types that have the field. Absent means all. */
  readonly on?: ReadonlySet<string>;
}

export type FieldTable = Readonly<Record<string, Field>>;

export type FieldValues<Table extends FieldTable> = {
  readonly [Name in keyof Table]: KindValues[Table[Name]['kind']];
};

const fieldOf =
  <Kind extends FieldKind>(kind: Kind) =>
  (column: string, copied: 'copied' | 'own', on?: ReadonlySet<string>): Field<Kind> => ({
    kind,
    column,
    copied: copied === 'copied',
    ...(on && { on }),
  });

export const field = {
  text: fieldOf('text'),
  page: fieldOf('page'),
  day: fieldOf('day'),
  id: fieldOf('id'),
  flag: fieldOf('flag'),
  number: fieldOf('number'),
  optional: fieldOf('optional'),
} as const;

export function readFields<Table extends FieldTable>(table: Table, row: Row): FieldValues<Table> {
  const read = ([name, { kind, column }]: [string, Field]) => [name, kinds[kind].read(row, column)];
  return Object.fromEntries(Object.entries(table).map(read)) as FieldValues<Table>;
}

/**
 * Returns the columns to store. Fields that do not exist on this type of document are stored empty, even if they have a
 * value.
 */
export function writeFields<Table extends FieldTable>(
  table: Table,
  values: { readonly [Name in keyof Table]?: Given<FieldValues<Table>[Name]> },
  docType: string,
): ColumnRecord {
  const write = ([name, { kind, column, on }]: [string, Field]) => {
    const value = on && !on.has(docType) ? null : values[name];
    return [column, (kinds[kind].write as (value: unknown) => SqlValue)(value)];
  };
  return Object.fromEntries(Object.entries(table).map(write));
}
