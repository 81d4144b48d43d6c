import type { ReportResult } from '@/core/api/reports';
import type { T } from '@/core/messages/useT';
import type { ColumnFilters } from '@/data/store/columnFilter';
import type { ReportColumnDef, ReportDef } from '@/domain/reports/reportDef';
import type { FilterColumn, FilterOption } from '../../shared/lists/columnFilters';
import {
  isReceiptMode,
  modesWithoutBank,
  type ReceiptModeOption,
  receiptModeOption,
} from '../../shared/payments/paymentModes';
import { cellAlign } from './cellView';
import { catalogueLabel, isStatement } from './reportDefs';
import { rowCell } from './rowCell';
import { valueText } from './rowValues';

export interface NamedChoice {
  readonly id: string;
  readonly name: string;
}

export const namedOption = ({ id, name }: NamedChoice): FilterOption => ({ id, label: name });

export function reportFilterKind(def: ReportDef, { filter, type }: ReportColumnDef): FilterColumn['kind'] | null {
  if (isStatement(def) || filter === 'none') return null;
  if (filter === 'list' || type === 'payment_types') return 'list';
  if (type === 'text' || type === 'bank_txn') return 'text';
  if (type === 'date' || type === 'status') return type;
  return cellAlign(type) === 'end' ? 'number' : null;
}

function paymentOptions(found: readonly string[], banks: readonly NamedChoice[], t: T): FilterOption[] {
  const option = ({ id, label }: ReceiptModeOption) => ({ id, label: t(label) });
  const others = found.filter(isReceiptMode).map(receiptModeOption);
  return [
    ...modesWithoutBank.map(option),
    ...banks.map(namedOption),
    ...others.filter(({ bankAccount }) => bankAccount).map(option),
  ];
}

/** Adds the chosen filter values to `facets`, so that the filter shows their labels even if no row has them. */
export function withChosenValues(facets: ReportResult['facets'], filters: ColumnFilters): ReportResult['facets'] {
  const all = { ...facets };
  for (const [id, filter] of Object.entries(filters)) {
    if (filter?.kind === 'list') all[id] = [...(all[id] ?? []), ...filter.values];
    if (filter?.kind === 'status') all[id] = [...(all[id] ?? []), filter.value];
  }
  return all;
}

/** The filter of a column, or null if it has none. `facets` are the values that occur in the whole report. */
export function reportFilterColumn(
  def: ReportDef,
  column: ReportColumnDef,
  facets: ReportResult['facets'],
  t: T,
  banks: readonly NamedChoice[],
): FilterColumn | null {
  const kind = reportFilterKind(def, column);
  if (!kind) return null;
  const filter = { id: column.id, label: catalogueLabel(column.label), kind };
  if (kind !== 'list' && kind !== 'status') return filter;
  const found = [...new Set(facets[column.id]?.map(valueText))];
  if (column.type === 'payment_types') return { ...filter, options: paymentOptions(found, banks, t) };
  const option = (id: string) => ({ id, label: rowCell(column, { [column.id]: id }, { t }).text || id });
  return { ...filter, options: (column.choices ?? found).map(option) };
}
