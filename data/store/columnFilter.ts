import { type Decimal, fixedString, toDecimal } from '@/domain/money/decimal';
import { plainDecimal } from '@/domain/money/plainDecimal';
import { plainPattern } from './search';
import { joinSql, raw, type SqlQuery, sql, sqlList } from './sql';

/** A user's filter for one column of a list. */
export type ColumnFilter =
  | { readonly kind: 'text'; readonly op: 'contains' | 'exact'; readonly value: string }
  | {
      readonly kind: 'number' | 'date';
      readonly op: 'eq' | 'lt' | 'gt' | 'range';
      readonly value: string;
      /** The end of a range. Absent means `value`. */
      readonly to?: string;
    }
  | { readonly kind: 'status'; readonly value: string }
  | { readonly kind: 'list'; readonly values: readonly string[] };

export type ColumnFilters = Readonly<Record<string, ColumnFilter | undefined>>;

export interface ColumnFilterOptions {
  /** The column holds minor units (paise), while the user types rupees. */
  readonly minor?: boolean;
}

const comparisons = { eq: '=', lt: '<', gt: '>' } as const;

/** Whether a number filter accepts the text. */
export function isNumberText(value: string): boolean {
  return plainDecimal(value) !== null;
}

/**
 * Builds the SQL condition for a column filter. `column` is an SQL expression, or several for a text filter that may
 * match any of them. Returns null for a kind of filter that this version does not know.
 */
export function columnFilterSql(
  column: string | readonly string[],
  filter: ColumnFilter,
  { minor = false }: ColumnFilterOptions = {},
): SqlQuery | null {
  const columns = (typeof column === 'string' ? [column] : column).map(raw);
  const first = columns[0] ?? raw('NULL');
  switch (filter.kind) {
    case 'text':
      return sql`(${joinSql(
        columns.map((each) => textFilter(each, filter)),
        ' OR ',
      )})`;
    case 'number':
      return compare(first, filter, (value) => numberValue(toDecimal(value.trim()), minor));
    case 'date':
      return compare(sql`date(${first})`, filter, (value) => sql`${value}`);
    case 'status':
      return sql`${first} = ${filter.value}`;
    case 'list':
      return filter.values.length > 0 ? sql`${first} IN (${sqlList(filter.values)})` : raw('1 = 1');
    default:
      return null;
  }
}

function textFilter(column: SqlQuery, { op, value }: ColumnFilter & { kind: 'text' }): SqlQuery {
  return op === 'exact'
    ? sql`LOWER(TRIM(COALESCE(${column}, ''))) = LOWER(${value.trim()})`
    : sql`COALESCE(${column}, '') LIKE ${plainPattern(value)}`;
}

/** Passes the number as text and casts it in SQL, since a JavaScript number could lose its last digits. */
function numberValue(value: Decimal, minor: boolean): SqlQuery {
  return minor ? sql`CAST(${fixedString(value.times(100), 0)} AS INTEGER)` : sql`CAST(${value.toFixed()} AS NUMERIC)`;
}

function compare(
  column: SqlQuery,
  { op, value, to = value }: ColumnFilter & { kind: 'number' | 'date' },
  toSql: (value: string) => SqlQuery,
): SqlQuery {
  return op === 'range'
    ? sql`(${column} BETWEEN ${toSql(value)} AND ${toSql(to)})`
    : sql`${column} ${raw(comparisons[op])} ${toSql(value)}`;
}
