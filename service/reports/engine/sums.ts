import { type Decimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { compareText } from '@/domain/shared/compareText';
import type { Cells } from './report';

export function moneySum(rows: readonly Cells[], column: string): bigint {
  let total = 0n;
  for (const row of rows) {
    const amount = row[column];
    if (typeof amount === 'bigint' && row.weight !== 0) total += row.weight === -1 ? -amount : amount;
  }
  return total;
}

export function qtySum(rows: readonly Cells[], column: string): Decimal {
  return rows.reduce((total, row) => {
    const qty = row[column] as Decimal | null | undefined;
    if (!qty || qty.isZero() || row.weight === 0) return total;
    return row.weight === -1 ? total.minus(qty) : total.plus(qty);
  }, zero);
}

/**
 * Rounds a quantity for display and filters. Quantities are stored with eight decimals, so that twelve twelfths of a
 * box add up to one box.
 */
export const shownQty = (qty: Decimal): Decimal => Rounding.round(qty, Rounding.line);

/**
 * Sums of columns that stand for one direction of money, such as `money_in` and `money_out`. Returns are added here,
 * not subtracted: a refund is money out, not less money in.
 */
export const sidedSums = (rows: readonly Cells[], ...columns: readonly string[]): Record<string, bigint> => {
  const unweighted = rows.map((row) => (row.weight === -1 ? { ...row, weight: 1 as const } : row));
  return Object.fromEntries(columns.map((column) => [column, moneySum(unweighted, column)]));
};

/**
 * The number of rows that count in sums. If the report is filtered by the status "cancelled", the number of all rows.
 */
export const countOf = (rows: readonly Cells[], status: unknown): number =>
  status === 'cancelled' ? rows.length : rows.filter((row) => row.weight !== 0).length;

/** Whether any of these amounts or quantities is not 0. */
export const holdsAny = (row: Cells, columns: readonly string[]): boolean =>
  columns.some((column) => {
    const value = row[column] as bigint | Decimal | null | undefined;
    return typeof value === 'bigint' ? value !== 0n : value?.isZero() === false;
  });

/** Sorts rows by a name, ignoring upper and lower case, then by `id`. */
export function byName<Named extends Cells>(rows: readonly Named[], column: string): Named[] {
  return rows
    .map((row) => ({ row, name: `${row[column] ?? ''}`.toLowerCase() }))
    .sort((a, b) => compareText(a.name, b.name) || compareText(`${a.row.id}`, `${b.row.id}`))
    .map(({ row }) => row);
}

/** Sorts rows by `date`, `time`, `created_at` and `id`. */
export function byDate<Dated extends Cells>(rows: readonly Dated[]): Dated[] {
  const by = (a: Cells, b: Cells, column: string) => compareText(`${a[column] ?? ''}`, `${b[column] ?? ''}`);
  return rows.toSorted((a, b) => by(a, b, 'date') || by(a, b, 'time') || by(a, b, 'created_at') || by(a, b, 'id'));
}

/**
 * Groups rows by the column `key`: one row for each value, with the sums of the listed columns. Other cells come from
 * the first row of the group. Groups whose sums are all 0 are left out.
 */
export function summedBy(
  rows: readonly Cells[],
  key: string,
  { money = [], qty = [] }: { readonly money?: readonly string[]; readonly qty?: readonly string[] },
): Cells[] {
  return Array.from(
    Map.groupBy(rows, (row) => row[key] ?? ''),
    ([id, group]): Cells => ({
      ...group[0],
      id,
      weight: 1,
      ...Object.fromEntries(money.map((column) => [column, moneySum(group, column)])),
      ...Object.fromEntries(qty.map((column) => [column, qtySum(group, column)])),
    }),
  ).filter((row) => holdsAny(row, [...money, ...qty]));
}

/** The sum of a column over the records of some types. */
export const sumOfTypes = (rows: readonly Cells[], types: readonly unknown[], column = 'total'): bigint =>
  moneySum(
    rows.filter((row) => types.includes(row.type)),
    column,
  );
