import { type Decimal, toDecimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import type { Row } from './database';

/** Text, or null if the column is NULL. */
export function str(row: Row, column: string): string | null {
  const value = row[column] ?? null;
  return value === null ? null : String(value);
}

/** Text, empty if the column is NULL. */
export function text(row: Row, column: string): string {
  return str(row, column) ?? '';
}

/** The date part of a date or timestamp. Null if the column is empty. */
export function day(row: Row, column: string): string | null {
  return str(row, column)?.slice(0, 10) || null;
}

/** A number, or an integer that is stored as text. Null for anything else. */
export function int(row: Row, column: string): number | null {
  const value = row[column];
  if (typeof value === 'string') return /^[+-]?\d+$/.test(value.trim()) ? Number(value) : null;
  return typeof value === 'number' || typeof value === 'bigint' ? Number(value) : null;
}

export function bool(row: Row, column: string): boolean {
  const value = row[column];
  return value === 1 || value === true || value === 1n;
}

/** A decimal, such as a quantity, price or rate. Null if the column holds none. */
export function dec(row: Row, column: string): Decimal | null {
  const value = row[column];
  if (typeof value !== 'string' && typeof value !== 'number' && typeof value !== 'bigint') return null;
  try {
    return toDecimal(String(value).trim());
  } catch {
    return null;
  }
}

/** Like `dec`, but 0 if the column holds no decimal. */
export function num(row: Row, column: string): Decimal {
  return dec(row, column) ?? zero;
}

/** A sum that SQLite computed in floating point, rounded: 0.1 + 0.2 gives 0.3 and not 0.30000000000000004. */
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
