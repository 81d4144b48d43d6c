import type { ReportRow } from '@/core/api/reports';

// A row comes from a service that may be newer than this app: no value of it is trusted to have its type.

export const valueText = (value: unknown): string => (value == null ? '' : String(value));

export const valueRecord = (value: unknown): ReportRow =>
  typeof value === 'object' && value !== null ? (value as ReportRow) : {};

export const valueRecords = (value: unknown): ReportRow[] => (Array.isArray(value) ? value.map(valueRecord) : []);

/** What a table holds for a code. "constructor" is no code, although every object answers to it. */
export function entryFor<Entry>(table: Readonly<Record<string, Entry>>, code: unknown): Entry | null {
  const key = valueText(code);
  return Object.hasOwn(table, key) ? (table[key] ?? null) : null;
}
