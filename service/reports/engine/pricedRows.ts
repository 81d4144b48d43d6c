import { pricedAtCost } from '@/domain/documents/docTypeSets';
import type { Cells } from './report';

/** What was paid at once also stands in the lists of cash and bank, which everybody reads, and counts in their totals. */
const amounts = ['total', 'received', 'balance', 'txn_balance', 'debit', 'credit', 'advance', 'amount'];
const unpriced = Object.fromEntries(amounts.map((id) => [id, null]));

const isPricedAtCost = ({ type }: Cells): boolean => typeof type === 'string' && pricedAtCost(type);

/** The rows for whoever may not see costs: a purchase among them is listed without its amounts and its items. */
export const withoutCosts = (rows: readonly Cells[]): Cells[] =>
  rows.map((row) => (isPricedAtCost(row) ? { ...row, ...unpriced, unpriced: true } : row));

/** Columns that lack an amount of some row have no total either. */
export const totalsWithoutCosts = (rows: readonly Cells[]) => (rows.some((row) => row.unpriced) ? unpriced : {});
