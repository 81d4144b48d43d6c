import type { ReportRow } from '@/core/api/reports';

// Rows come from the service, which may be newer than this app. A value can therefore have another type than expected.

export const valueText = (value: unknown): string => (value == null ? '' : String(value));

export const valueRecord = (value: unknown): ReportRow =>
  typeof value === 'object' && value !== null ? (value as ReportRow) : {};

export const valueRecords = (value: unknown): ReportRow[] => (Array.isArray(value) ? value.map(valueRecord) : []);

/**
 * Looks up a code in a table. Only the table's own keys count: every object also has inherited ones, such as
 * "constructor".
 */
export function entryFor<Entry>(table: Readonly<Record<string, Entry>>, code: unknown): Entry | null {
  const key = valueText(code);
  return Object.hasOwn(table, key) ? (table[key] ?? null) : null;
}
