import type { PlainMessageId } from '@/core/messages/useT';
import { Accounts } from '@/domain/ledger/accounts';
import type { ChartAccount } from '@/domain/ledger/chart';
import type { FieldErrors } from '../../shared/editing/useForm';
import { amountView } from '../../shared/values/amounts';
import { accountNameError, byName } from '../chart/accountNames';

/** The group of the chart of accounts for each type of expense category. */
export const ExpenseGroups = { direct: 'G_DIRECT_EXPENSES', indirect: 'G_INDIRECT_EXPENSES' } as const;
export type ExpenseType = keyof typeof ExpenseGroups;

export const LOYALTY_REDEEMED_CODE = Accounts.loyaltyRedeemed;

/**
 * Built-in ledgers that are listed as expense categories, since users look for them among the expenses. The app posts
 * to these ledgers itself.
 */
export const featureExpenseCategoryCodes: ReadonlySet<string> = new Set([Accounts.discAllowed, LOYALTY_REDEEMED_CODE]);

export const expenseTypeLabel = (type: string): PlainMessageId =>
  type === 'direct' ? 'exp_directExpense' : 'exp_indirectExpense';

export const expenseTypeOf = (groupCode: string): ExpenseType =>
  groupCode === ExpenseGroups.direct ? 'direct' : 'indirect';

/** A ledger for expenses. */
export interface ExpenseCategory {
  readonly code: string;
  readonly name: string;
  readonly expenseType: ExpenseType;
  readonly system: boolean;
  readonly amountMinor: bigint;
  /** In rupees, with its sign. */
  readonly amount: string;
}

const isCategory = ({ kind, groupCode, isSystem, code }: ChartAccount) =>
  kind === 'ledger' &&
  groupCode === ExpenseGroups[expenseTypeOf(groupCode)] &&
  (!isSystem || featureExpenseCategoryCodes.has(code));

export function expenseCategories(
  accounts: readonly ChartAccount[],
  balances: ReadonlyMap<string, bigint>,
  search = '',
): ExpenseCategory[] {
  const query = search.trim().toLowerCase();
  return accounts
    .filter((account) => isCategory(account) && account.name.toLowerCase().includes(query))
    .map(({ code, name, groupCode, isSystem = false }) => {
      const amountMinor = balances.get(code) ?? 0n;
      const amount = amountView(amountMinor).value;
      return { code, name, expenseType: expenseTypeOf(groupCode), system: isSystem, amountMinor, amount };
    })
    .sort(byName);
}

export interface ExpenseCategoryForm {
  readonly name: string;
  readonly expenseType: ExpenseType;
}

export const emptyExpenseCategory = (): ExpenseCategoryForm => ({ name: '', expenseType: 'indirect' });

export function validateExpenseCategory(form: ExpenseCategoryForm): FieldErrors<ExpenseCategoryForm> {
  const name = accountNameError(form.name, 'exp_err_categoryRequired');
  return name ? { name } : {};
}
