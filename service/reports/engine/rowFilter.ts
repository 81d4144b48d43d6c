import type { ColumnFilter } from '@/data/store/columnFilter';
import { Decimal, toDecimal } from '@/domain/money/decimal';
import { rupeesToPaise } from '@/domain/money/paise';
import type { ReportColumnDef } from '@/domain/reports/reportDef';
import { compareText } from '@/domain/shared/compareText';
import type { MoneyPart } from '../books/moneyParts';
import type { Cells } from './report';
import { shownQty } from './sums';

// These filters must work like those of the app's lists. Otherwise an exported list would have other bills than the
// list on the screen.

type Keeps = (row: Cells) => boolean;

/** The values of a cell that a list or status filter can match. */
export function choicesOf(column: ReportColumnDef, row: Cells): string[] {
  const cell = row[column.id];
  if (column.type === 'payment_types') return ((cell ?? []) as MoneyPart[]).map(({ key }) => key);
  return typeof cell === 'string' && cell !== '' ? [cell] : [];
}

function amongValues(column: ReportColumnDef, values: readonly string[]): Keeps {
  if (values.length === 0) return () => true;
  const chosen = new Set(column.id === 'doc_type' ? values.flatMap((type) => [type, `${type}_cancelled`]) : values);
  const lateBy = column.type === 'status' ? values.flatMap((value) => /^overdue_(\d+)$/.exec(value)?.[1] ?? []) : [];
  return (row) =>
    choicesOf(column, row).some((value) => chosen.has(value)) ||
    lateBy.some((days) => row.status === 'overdue' && Number(row.overdue_days) >= Number(days));
}

function textsOf({ id, type }: ReportColumnDef, row: Cells): unknown[] {
  if (type === 'bank_txn') {
    const { name, bank } = row[id] as Cells;
    return [name, bank];
  }
  const also = id === 'number' ? row.supplier_bill_no : id === 'party_name' ? row.billing_name : undefined;
  return also ? [row[id], also] : [row[id]];
}

function withText(column: ReportColumnDef, { op, value }: ColumnFilter & { kind: 'text' }): Keeps {
  const plain = (text: unknown) => `${text ?? ''}`.trim().toLowerCase();
  const exact = plain(value);
  const parts = [exact, exact.replace(/[%_]/g, '')];
  const fits = (text: string) => (op === 'exact' ? text === exact : parts.some((part) => text.includes(part)));
  return (row) => textsOf(column, row).map(plain).some(fits);
}

/**
 * Returns a function that compares a cell with the typed value: below 0, 0 or above 0. For an empty cell it gives NaN,
 * which matches no filter.
 */
function comparedTo(kind: 'number' | 'date', typed: string): (cell: unknown) => number {
  if (kind === 'date') return (cell) => (typeof cell === 'string' ? compareText(cell, typed) : Number.NaN);
  const number = toDecimal(typed.trim());
  const minor = rupeesToPaise(number);
  return (cell) => {
    if (typeof cell === 'bigint') return Number(cell - minor);
    if (Decimal.isDecimal(cell)) return -number.comparedTo(shownQty(cell));
    return typeof cell === 'number' ? -number.comparedTo(cell) : Number.NaN;
  };
}

function inBounds({ id }: ReportColumnDef, filter: ColumnFilter & { kind: 'number' | 'date' }): Keeps {
  const [low, high] = [comparedTo(filter.kind, filter.value), comparedTo(filter.kind, filter.to ?? filter.value)];
  const fits = {
    eq: (cell: unknown) => low(cell) === 0,
    lt: (cell: unknown) => low(cell) < 0,
    gt: (cell: unknown) => low(cell) > 0,
    range: (cell: unknown) => low(cell) >= 0 && high(cell) <= 0,
  }[filter.op];
  // A paid bill matches no filter on the due date, since nothing is due any more.
  return (row) => fits(id === 'due_date' && row.status === 'paid' ? null : row[id]);
}

export function rowFilter(column: ReportColumnDef, filter: ColumnFilter): Keeps {
  switch (filter.kind) {
    case 'text':
      return withText(column, filter);
    case 'list':
      return amongValues(column, filter.values);
    case 'status':
      return amongValues(column, [filter.value]);
    default:
      return inBounds(column, filter);
  }
}
