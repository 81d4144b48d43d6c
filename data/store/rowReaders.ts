import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { Row } from './database';

/** Text, or null where the column holds none. */
export function str(row: Row, column: string): string | null {
  const value = row[column] ?? null;
  return value === null ? null : String(value);
}

/** Text, empty where the column holds none. */
export function text(row: Row, column: string): string {
  return str(row, column) ?? '';
}

/** The day of a date that may carry a time. Null where the column holds none. */
export function day(row: Row, column: string): string | null {
  return str(row, column)?.slice(0, 10) || null;
}

/** A count, also where it was stored as text. Null for anything else, so that callers name their own default. */
export function int(row: Row, column: string): number | null {
  const value = row[column];
  if (typeof value === 'string') return /^[+-]?\d+$/.test(value.trim()) ? Number(value) : null;
  return typeof value === 'number' || typeof value === 'bigint' ? Number(value) : null;
}

export function bool(row: Row, column: string): boolean {
  const value = row[column];
  return value === 1 || value === true || value === 1n;
}

/** A quantity, price or rate. */
export function dec(row: Row, column: string): Decimal | null {
  const value = row[column];
  if (typeof value !== 'string' && typeof value !== 'number' && typeof value !== 'bigint') return null;
  try {
    return toDecimal(String(value).trim());
  } catch {
    return null;
  }
}

/** The same, 0 where the column holds none. */
export function num(row: Row, column: string): Decimal {
  return dec(row, column) ?? zero;
}

/** A sum that SQLite worked out in floating point: 0.1 and 0.2 must read as 0.3, without the remainder. */
export function realDec(row: Row, column: string, places: number = Rounding.line): Decimal {
  const value = row[column];
  if (typeof value === 'bigint') return toDecimal(String(value));
  if (typeof value !== 'number' || !Number.isFinite(value)) return zero;
  return Rounding.round(toDecimal(String(value)), places);
}

/** An amount in minor units. */
export function minor(row: Row, column: string): bigint {
  const value = row[column];
  if (typeof value === 'bigint') return value;
  return typeof value === 'number' && Number.isFinite(value) ? BigInt(Math.trunc(value)) : 0n;
}
