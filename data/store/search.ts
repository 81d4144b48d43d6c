import { fixedString, toDecimal } from '@/domain/money/decimal';
import { type SqlQuery, sql } from './sql';

/**
 * Returns a LIKE pattern that finds the typed text anywhere in a column, or null if nothing was typed. A typed "%" or
 * "_" works as a wildcard.
 */
export function searchPattern(search: string | null | undefined): string | null {
  const typed = search?.trim();
  return typed ? `%${typed}%` : null;
}

/** Like `searchPattern`, but drops a typed "%" or "_", which would work as a wildcard. */
export function plainPattern(search: string): string {
  return `%${search.trim().replace(/[%_]/g, '')}%`;
}

/** Reads the typed text as an amount in minor units, e.g. 125050 for "1,250.5". Returns null if it is not an amount. */
export function searchAmount(search: string | null | undefined): number | null {
  const typed = search?.trim().replaceAll(',', '') ?? '';
  if (!/^\d+(\.\d{1,2})?$/.test(typed)) return null;
  const amount = Number(fixedString(toDecimal(typed).times(100), 0));
  return Number.isSafeInteger(amount) ? amount : null;
}

/**
 * Returns a LIKE pattern that finds the typed digits in a phone number. Compare it with `phoneDigitsSql`. Returns null
 * if no digit was typed, since "-" alone would match every number.
 */
export function phonePattern(search: string | null | undefined): string | null {
  const typed = search?.replace(/[\s()-]/g, '') ?? '';
  return /\d/.test(typed) ? `%${typed}%` : null;
}

/** SQL expression of a phone number without spaces and hyphens, for `phonePattern`. */
export function phoneDigitsSql(column: string): string {
  return `REPLACE(REPLACE(${column}, ' ', ''), '-', '')`;
}

/**
 * Query for the ids of the parties whose name matches. `name >= ''` does not change the result: it makes SQLite use the
 * index on names.
 */
export function partiesNamed(companyId: string | SqlQuery, pattern: string): SqlQuery {
  return sql`SELECT id FROM parties WHERE company_id = ${companyId} AND name >= '' AND name LIKE ${pattern}`;
}
