import type { PlainMessageId, T } from '@/core/messages/useT';
import { type ColumnFilter, type ColumnFilters, isNumberText } from '@/data/store/columnFilter';
import { toDecimal } from '@/domain/money/decimal';
import { isDateShaped } from '@/domain/shared/dateShape';
import { dmyDate } from '../values/dmyDate';

export type { ColumnFilter };

type FilterKind = ColumnFilter['kind'];
export type FilterOp = 'contains' | 'exact' | 'eq' | 'lt' | 'gt' | 'range';

export interface FilterOption {
  readonly id: string;
  /** The text to show, not a message id. */
  readonly label: string;
}

/** A column by which a list can be filtered. */
export interface FilterColumn {
  readonly id: string;
  readonly label: PlainMessageId;
  readonly kind: FilterKind;
  readonly options?: readonly FilterOption[];
}

/** A filter while the user edits it. */
export interface ColumnFilterDraft {
  readonly op: FilterOp;
  readonly value: string;
  readonly to: string;
  readonly values: readonly string[];
}

const textOps = [
  { id: 'contains', label: 'cf_contains' },
  { id: 'exact', label: 'cf_exact' },
] as const;

const orderOps = [
  { id: 'eq', label: 'cf_equalTo' },
  { id: 'lt', label: 'cf_lessThan' },
  { id: 'gt', label: 'cf_greaterThan' },
  { id: 'range', label: 'cf_range' },
] as const;

const ops = { text: textOps, number: orderOps, date: orderOps, list: [], status: [] };

export const filterOps = (kind: FilterKind): readonly { readonly id: FilterOp; readonly label: PlainMessageId }[] =>
  ops[kind];

export function draftOf(kind: FilterKind, filter?: ColumnFilter | null): ColumnFilterDraft {
  const blank = { op: filterOps(kind)[0]?.id ?? 'eq', value: '', to: '', values: [] };
  if (filter?.kind !== kind) return blank;
  const { kind: _, ...fields } = filter;
  return { ...blank, ...fields };
}

/** The error of a draft. A draft without a value means no filter, so it has no error. */
export function draftError(kind: FilterKind, { op, value, to }: ColumnFilterDraft): 'number' | 'date' | 'range' | null {
  const isRange = op === 'range';
  if (kind === 'number' && value.trim()) {
    if (!isNumberText(value) || (isRange && !isNumberText(to))) return 'number';
    return isRange && toDecimal(to.trim()).lt(toDecimal(value.trim())) ? 'range' : null;
  }
  if (kind === 'date' && value) {
    // A date that does not exist, such as 2025-02-31, is accepted: it can do no harm.
    if (!isDateShaped(value) || (isRange && !isDateShaped(to))) return 'date';
    return isRange && to < value ? 'range' : null;
  }
  return null;
}

/** Returns null if the draft means no filter or has an error. */
export function filterOf(kind: FilterKind, draft: ColumnFilterDraft): ColumnFilter | null {
  const { op, values } = draft;
  const value = draft.value.trim();
  if (kind === 'list') return values.length > 0 ? { kind, values } : null;
  if (!value || draftError(kind, draft)) return null;
  if (kind === 'status') return { kind, value };
  if (kind === 'text') return { kind, op: op === 'exact' ? op : 'contains', value };
  if (op === 'range') return { kind, op, value, to: draft.to.trim() };
  return { kind, op: op === 'lt' || op === 'gt' ? op : 'eq', value };
}

/** Describes an applied filter in one line. */
export function describeFilter(column: FilterColumn, filter: ColumnFilter, t: T): string {
  const name = t(column.label);
  const optionLabel = (id: string) => column.options?.find((option) => option.id === id)?.label ?? id;
  if (filter.kind === 'list') return `${name}: ${filter.values.map(optionLabel).join(', ')}`;
  if (filter.kind === 'status') return `${name}: ${optionLabel(filter.value)}`;

  const formatValue = filter.kind === 'date' ? dmyDate : (value: string) => value;
  if (filter.op === 'range') return `${name} ${formatValue(filter.value)} – ${formatValue(filter.to ?? filter.value)}`;
  const op = filterOps(filter.kind).find(({ id }) => id === filter.op);
  const word = op ? t(op.label).toLowerCase() : filter.op;
  return `${name} ${word} ${filter.kind === 'text' ? `"${filter.value}"` : formatValue(filter.value)}`;
}

/**
 * The filters as the JSON text that the service expects for a report. They are sorted by column, so that equal filters
 * always give the same text.
 */
export function filtersParam(filters: ColumnFilters): string {
  const entries = Object.entries(filters).filter(([, filter]) => filter);
  entries.sort(([a], [b]) => (a < b ? -1 : 1));
  return entries.length > 0 ? JSON.stringify(Object.fromEntries(entries)) : '';
}
