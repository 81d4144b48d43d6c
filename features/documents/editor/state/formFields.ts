import type { Field, FieldKind, FieldTable, FieldValues } from '@/data/documents/fields';
import type { Decimal } from '@/domain/money/decimal';
import { amountOrZero, readAmount } from '../../../shared/values/parseAmount';

/** How a form holds each kind of field. Dates and numbers are text, since the user may still be typing them. */
interface Shown {
  readonly text: string;
  readonly page: string;
  readonly day: string;
  readonly id: string | null;
  readonly flag: boolean;
  readonly number: string;
  readonly optional: string;
}

export type FormFields<Table extends FieldTable> = { readonly [Name in keyof Table]: Shown[Table[Name]['kind']] };

const blanks: Shown = { text: '', page: '', day: '', id: null, flag: false, number: '', optional: '' };

type NumberNames<Table extends FieldTable> = {
  [Name in keyof Table]: Table[Name]['kind'] extends 'number' | 'optional' ? Name : never;
}[keyof Table];

/** How each number of a table is formatted for its input box. */
export type NumberTexts<Table extends FieldTable> = {
  readonly [Name in NumberNames<Table>]: (value: Decimal) => string;
};

const mapped = <Table extends FieldTable, Result>(table: Table, value: (name: string, field: Field) => unknown) =>
  Object.fromEntries(Object.entries(table).map(([name, field]) => [name, value(name, field)])) as Result;

export const blankFields = <Table extends FieldTable>(table: Table) =>
  mapped<Table, FormFields<Table>>(table, (_, { kind }) => blanks[kind]);

/** Converts a record to form fields. For a copy, fields that are not copied are left blank. */
export function filledFields<Table extends FieldTable>(
  table: Table,
  values: FieldValues<Table>,
  texts: NumberTexts<Table>,
  copy = false,
): FormFields<Table> {
  const textOf = texts as Readonly<Record<string, (value: Decimal) => string>>;
  return mapped(table, (name, { kind, copied }) => {
    const value: unknown = values[name];
    if (value === null || (copy && !copied)) return blanks[kind];
    return kind === 'number' || kind === 'optional' ? textOf[name]?.(value as Decimal) : value;
  });
}

const readers: { readonly [Kind in FieldKind]?: (text: string) => unknown } = {
  text: (text) => text.trim(),
  day: (text) => text.trim() || null,
  number: amountOrZero,
  optional: readAmount,
};

/** Converts form fields to the values of a record. Text that is not a number counts as 0 or blank. */
export const enteredFields = <Table extends FieldTable>(table: Table, form: FormFields<Table>) =>
  mapped<Table, FieldValues<Table>>(
    table,
    (name, { kind }) => readers[kind]?.(`${form[name]}`) ?? (readers[kind] ? null : form[name]),
  );
