import { fixedString, toDecimal } from '@/domain/money/decimal';
import { type SqlQuery, sql } from './sql';

/** Finds the typed text anywhere in a column. Null when nothing was typed. A "%" or "_" in it works as a wildcard. */
export function searchPattern(search: string | null | undefined): string | null {
  const typed = search?.trim();
  return typed ? `%${typed}%` : null;
}

/** `searchPattern` where a "%" or "_" that was typed must not match everything. */
export function plainPattern(search: string): string {
  return `%${search.trim().replace(/[%_]/g, '')}%`;
}

/** The amount in minor units that the text reads as: 125050 for "1,250.5". Null when it is not an amount. */
export function searchAmount(search: string | null | undefined): number | null {
  const typed = search?.trim().replaceAll(',', '') ?? '';
  if (!/^\d+(\.\d{1,2})?$/.test(typed)) return null;
  const amount = Number(fixedString(toDecimal(typed).times(100), 0));
  return Number.isSafeInteger(amount) ? amount : null;
}

/**
 * Finds typed digits in a phone number, to compare with `phoneDigitsSql`. Null without a digit: "-" alone would find
 * everybody.
 */
export function phonePattern(search: string | null | undefined): string | null {
  const typed = search?.replace(/[\s()-]/g, '') ?? '';
  return /\d/.test(typed) ? `%${typed}%` : null;
}

/** A stored phone number as searches compare it. */
export function phoneDigitsSql(column: string): string {
  return `REPLACE(REPLACE(${column}, ' ', ''), '-', '')`;
}

/** The ids of the parties whose name matches. A name is never below '': that leads SQLite to the index of the names. */
export function partiesNamed(companyId: string | SqlQuery, pattern: string): SqlQuery {
  return sql`SELECT id FROM parties WHERE company_id = ${companyId} AND name >= '' AND name LIKE ${pattern}`;
}
