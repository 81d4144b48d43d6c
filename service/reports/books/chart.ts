import type { Row } from '@/data/store/database';
import { pastOf } from '@/data/store/pastOf';
import { text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { valuesOn } from '@/domain/shared/formerValues';
import { accountRows } from '../../company/seed/accounts';
import { type Asked, rowsOf } from '../engine/report';

export interface Account {
  readonly code: string;
  readonly name: string;
  readonly type: 'asset' | 'liability' | 'equity' | 'income' | 'expense';
  /** Whether the account belongs to one of `tradeGroups`, directly or through a parent account or group. */
  readonly direct: boolean;
}

const tradeGroups = ['G_SALES', 'G_DIRECT_INCOMES', 'G_PURCHASES', 'G_DIRECT_EXPENSES'];
const types = ['asset', 'liability', 'equity', 'income'] as const;

/**
 * Returns a function that finds an account by its code. It also finds deleted accounts, since the journal still uses
 * their codes.
 */
export async function readChart(asked: Asked): Promise<(code: string) => Account> {
  // If several accounts have the same code, the last row counts: the oldest account that is not deleted.
  const stored = await rowsOf(
    asked,
    sql`SELECT code, name, type, group_code, parent_ledger_code, past FROM accounts ORDER BY deleted_at IS NULL, id DESC`,
  );
  const builtIn = new Map<string, Row>(accountRows().map((row) => [row.code, row]));
  const storedByCode = new Map(
    stored.map((row) => [text(row, 'code'), row.past ? { ...row, ...valuesOn(pastOf(row), row, asked.to) } : row]),
  );
  const fact = (code: string, column: string) =>
    text(storedByCode.get(code) ?? {}, column) || text(builtIn.get(code) ?? {}, column);
  return (code) => {
    // A set, since two accounts may name each other as parent: the loop visits each code only once, and so ends.
    const ancestors = new Set([code]);
    for (const each of ancestors) ancestors.add(fact(each, 'parent_ledger_code') || fact(each, 'group_code'));
    return {
      code,
      name: fact(code, 'name') || code,
      type: types.find((type) => type === fact(code, 'type')) ?? 'expense',
      direct: tradeGroups.some((group) => ancestors.has(group)),
    };
  };
}
