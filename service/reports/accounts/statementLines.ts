import { Accounts } from '@/domain/ledger/accounts';
import type { Account } from '../books/chart';
import type { ItemStock } from '../books/stockBook';
import type { Cells } from '../engine/report';
import { byName, moneySum } from '../engine/sums';

/** An account with its balance. `net` is debits less credits. */
export type Balance = Account & { readonly net: bigint };

export const heading = (id: string): Cells => ({ line: { id, text: null }, amount: null, level: 0, kind: 'group' });

export const total = (id: string, amount: bigint): Cells => ({
  line: { id, text: null },
  amount,
  level: 0,
  kind: 'total',
});

export const line = (id: string, amount: bigint): Cells => ({
  line: { id, text: null },
  amount,
  level: 1,
  kind: 'line',
});

/** One line for each account whose balance is not 0. A `sign` of -1 shows credits as positive amounts. */
export const accountLines = (accounts: readonly Balance[], sign: 1n | -1n): Cells[] =>
  byName(
    accounts.filter(({ net }) => net !== 0n).map(({ code, name, net }) => ({ id: code, name, net })),
    'name',
  ).map(({ id, name, net }) => ({ ...line(id, sign * net), line: { id, text: name } }));

export const sumOfLines = (lines: readonly Cells[]): bigint => moneySum(lines, 'amount');

export const netOf = (accounts: readonly Balance[], picked: (code: string) => boolean): bigint =>
  accounts.reduce((sum, { code, net }) => (picked(code) ? sum + net : sum), 0n);

/**
 * Whether an account is one of the two stock accounts. Statements show the computed value of the stock in their place.
 */
export const isStockAccount = (code: string): boolean =>
  code === Accounts.inventory || code === Accounts.stockAdjustment;

export const isInputTax = (code: string): boolean => /^(GST_IN_(IGST|CGST|SGST|CESS)|OTHER_TAX_IN)$/.test(code);

export const isOutputTax = (code: string): boolean =>
  /^(GST_(OUT|RCM)_(IGST|CGST|SGST|CESS)|OTHER_TAX_OUT)$/.test(code);

export const isEarnedOrSpent = ({ code, type }: Account): boolean =>
  (type === 'income' || type === 'expense') && !isStockAccount(code);

export function stockValue(stock: ReadonlyMap<string, ItemStock>, day: string): bigint {
  let value = 0n;
  for (const item of stock.values()) value += item.value(day);
  return value;
}

/**
 * The profit of a period: income less costs, plus the increase of the stock's value, less the opening stock that was
 * entered in the period. `moved` has each account's change in the period.
 */
export const profitOf = (moved: readonly Balance[], stockBefore: bigint, stockAfter: bigint): bigint =>
  moved.reduce(
    (profit, account) => (isEarnedOrSpent(account) || isStockAccount(account.code) ? profit - account.net : profit),
    stockAfter - stockBefore,
  );
