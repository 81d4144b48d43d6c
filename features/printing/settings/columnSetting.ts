import type { PlainMessageId, T } from '@/core/messages/useT';
import { readJson } from '@/data/store/jsonText';
import {
  availableColumnKeys,
  type ColumnKey,
  defaultColumnKeys,
  numericColumns,
  reservedColumnKeys,
} from '@/printing/model/columns';
import type { PrintColumn } from '@/printing/model/printModel';

/** A column of the item table, as the company has set it. */
export interface ColumnSetting {
  readonly key: ColumnKey;
  readonly on: boolean;
  /** The company's own heading. Empty for the default heading. */
  readonly label: string;
}

const reserved: ReadonlySet<unknown> = new Set(reservedColumnKeys);
const known: ReadonlySet<unknown> = new Set([...availableColumnKeys, ...reservedColumnKeys]);

function storedColumns(text: string): ColumnSetting[] {
  const stored = readJson(text);
  if (!Array.isArray(stored)) return [];
  return stored
    .filter((entry) => known.has(entry?.key))
    .map(({ key, on, label }) => ({ key, on: on !== false, label: typeof label === 'string' ? label : '' }));
}

/**
 * All columns that can be arranged: first those that the company has placed, in its order, then the others, switched
 * off.
 */
export function parseColumnSetting(text: string, defaultKeys = defaultColumnKeys): ColumnSetting[] {
  const stored = storedColumns(text);
  const placed = stored.length > 0 ? stored : defaultKeys.map((key) => ({ key, on: true, label: '' }));
  const unplaced = availableColumnKeys.filter((key) => !placed.some((column) => column.key === key));
  return [...placed, ...unplaced.map((key) => ({ key, on: false, label: '' }))]
    .filter(({ key }) => !reserved.has(key))
    .map((column) => (column.key === 'name' ? { ...column, on: true } : column));
}

export const serializeColumnSetting = (columns: readonly ColumnSetting[]): string =>
  JSON.stringify(columns.map(({ key, on, label }) => ({ key, on, label })));

export const columnLabelId = (key: ColumnKey): PlainMessageId => `printCol_${key}`;

export const resolveColumns = (columns: readonly ColumnSetting[], t: T): PrintColumn[] =>
  columns
    .filter(({ on }) => on)
    .map(({ key, label }) => ({ key, label: label.trim() || t(columnLabelId(key)), numeric: numericColumns.has(key) }));
