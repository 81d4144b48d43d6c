import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import type { Row, SqlValue } from '../store/database';
import { bool, dec, str, text } from '../store/rowReaders';
import type { ColumnRecord } from '../store/sql';

/** The number in a column that the books fill: one that is none must not pass for a zero. */
export function storedDecimal(row: Row, column: string, absent = '0'): Decimal {
  return toDecimal(str(row, column) ?? absent);
}

/** What a field of each kind holds. */
interface KindValues {
  readonly text: string;
  /** A text whose line breaks and spaces count. */
  readonly page: string;
  /** A day or a time; null for none. */
  readonly day: string | null;
  readonly id: string | null;
  readonly flag: boolean;
  /** 0 where the column holds none. */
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
  /** A copy of the record takes it over. */
  readonly copied: boolean;
  /** The only types of document that have it. */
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

/** The columns of a record. A field that its type of document does not have is left empty, whatever was handed over. */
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
