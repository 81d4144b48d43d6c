import { pricedAtCost } from '@/domain/documents/docTypeSets';
import type { Cells } from './report';

/**
 * The amounts of a purchase that are hidden from users who may not see costs. Columns of cash and bank movements, e.g.
 * `money_in`, stay visible, as in the app's cash and bank lists.
 */
const amounts = ['total', 'received', 'balance', 'txn_balance', 'debit', 'credit', 'advance', 'amount'];
const unpriced = Object.fromEntries(amounts.map((id) => [id, null]));

const isPricedAtCost = ({ type }: Cells): boolean => typeof type === 'string' && pricedAtCost(type);

/** The rows for a user who may not see costs: purchases are listed without their amounts and items. */
export const withoutCosts = (rows: readonly Cells[]): Cells[] =>
  rows.map((row) => (isPricedAtCost(row) ? { ...row, ...unpriced, unpriced: true } : row));

/** If a column hides the amount of some row, its total is hidden as well. */
export const totalsWithoutCosts = (rows: readonly Cells[]) => (rows.some((row) => row.unpriced) ? unpriced : {});
