/*
 * Holds the chart of accounts of a new company as two constant tables and turns them into rows for
 * the `accounts` table. A group states its type and its place in the tree. A ledger states only a
 * name and a group code, and `accountRows` looks up the rest in that group. `companyRows` stores
 * the result for a new company, and `moveAdjustmentsToCapital` picks the adjustment rows out of
 * the same result for older companies.
 */
import type { Accounts } from '@/domain/ledger/accounts';
import { ChartGroups } from '@/domain/ledger/chart';
import type { AdjustmentAccounts } from '@/domain/ledger/transfer';

type AccountType = 'asset' | 'liability' | 'equity' | 'income' | 'expense';

/** Name, type, parent group, and the group's name in TallyPrime if it differs. */
type Group = readonly [name: string, type: AccountType, parent?: string, tally?: string];

/**
 * The keys are the codes under which the groups are stored. The parent has to be another key of
 * this table, but its type is a plain string, so the compiler does not check it. `satisfies`
 * checks the shape of the entries without widening the table, which `GroupCode` relies on.
 */
export const systemGroups = {
  G_CURRENT_ASSETS: ['Current Assets', 'asset'],
  [ChartGroups.sundryDebtors]: ['Sundry Debtors', 'asset', 'G_CURRENT_ASSETS'],
  G_CASH: ['Cash in Hand', 'asset', 'G_CURRENT_ASSETS', 'Cash-in-Hand'],
  G_BANKS: ['Bank Accounts', 'asset', 'G_CURRENT_ASSETS'],
  G_STOCK: ['Stock in Hand', 'asset', 'G_CURRENT_ASSETS', 'Stock-in-Hand'],
  G_INPUT_TAX: ['Input Tax Credit', 'asset', 'G_CURRENT_ASSETS', 'Duties & Taxes'],
  G_LOANS_GIVEN: ['Loans and Advances Given', 'asset', 'G_CURRENT_ASSETS', 'Loans & Advances (Asset)'],
  G_FIXED_ASSETS: ['Fixed Assets', 'asset'],
  G_INVESTMENTS: ['Investments', 'asset'],
  G_CURRENT_LIABILITIES: ['Current Liabilities', 'liability'],
  [ChartGroups.sundryCreditors]: ['Sundry Creditors', 'liability', 'G_CURRENT_LIABILITIES'],
  G_TAXES: ['Duties and Taxes', 'liability', 'G_CURRENT_LIABILITIES', 'Duties & Taxes'],
  G_LOANS_TAKEN: ['Loans Taken', 'liability', '', 'Loans (Liability)'],
  G_CAPITAL: ['Capital Account', 'equity'],
  // Corrections of the cash or of a bank balance are part of the capital: they are neither income nor expense.
  G_ADJUSTMENTS: ['Adjustments', 'equity', 'G_CAPITAL', 'Capital Account'],
  G_SALES: ['Sales Accounts', 'income'],
  G_DIRECT_INCOMES: ['Direct Incomes', 'income'],
  G_INDIRECT_INCOMES: ['Indirect Incomes', 'income'],
  G_PURCHASES: ['Purchase Accounts', 'expense'],
  G_DIRECT_EXPENSES: ['Direct Expenses', 'expense'],
  G_INDIRECT_EXPENSES: ['Indirect Expenses', 'expense'],
} as const satisfies Readonly<Record<string, Group>>;

/**
 * Follows the keys of the table, so `systemLedgers` has to change together with a renamed or
 * removed group.
 */
type GroupCode = keyof typeof systemGroups;
/**
 * The values of both objects, not their keys. The objects are imported as types only, so this
 * module does not load theirs at run time.
 */
type LedgerCode =
  (typeof Accounts)[keyof typeof Accounts] | (typeof AdjustmentAccounts)[keyof typeof AdjustmentAccounts];

/**
 * The ledger accounts of a new company. If an account to which the app posts by itself is missing here, the code does
 * not compile.
 */
export const systemLedgers: Readonly<Record<LedgerCode, readonly [name: string, group: GroupCode]>> = {
  AR: ['Accounts Receivable', ChartGroups.sundryDebtors],
  AP: ['Accounts Payable', ChartGroups.sundryCreditors],
  CASH: ['Cash', 'G_CASH'],
  BANK: ['Bank Accounts', 'G_BANKS'],
  SALES: ['Sales', 'G_SALES'],
  PURCHASES: ['Purchases', 'G_PURCHASES'],
  CHARGES_SALE: ['Additional Charges on Sales', 'G_DIRECT_INCOMES'],
  CHARGES_PURCHASE: ['Additional Charges on Purchases', 'G_DIRECT_EXPENSES'],
  ROUND_OFF: ['Round Off', 'G_INDIRECT_EXPENSES'],
  FX_GAIN: ['Exchange Gain', 'G_INDIRECT_INCOMES'],
  FX_LOSS: ['Exchange Loss', 'G_INDIRECT_EXPENSES'],
  GST_OUT_CGST: ['Output CGST', 'G_TAXES'],
  GST_OUT_SGST: ['Output SGST', 'G_TAXES'],
  GST_OUT_IGST: ['Output IGST', 'G_TAXES'],
  GST_OUT_CESS: ['Output Cess', 'G_TAXES'],
  GST_IN_CGST: ['Input CGST', 'G_INPUT_TAX'],
  GST_IN_SGST: ['Input SGST', 'G_INPUT_TAX'],
  GST_IN_IGST: ['Input IGST', 'G_INPUT_TAX'],
  GST_IN_CESS: ['Input Cess', 'G_INPUT_TAX'],
  OTHER_TAX_OUT: ['Other Taxes on Sales', 'G_TAXES'],
  OTHER_TAX_IN: ['Other Taxes on Purchases', 'G_INPUT_TAX'],
  GST_RCM_CGST: ['Reverse Charge CGST', 'G_TAXES'],
  GST_RCM_SGST: ['Reverse Charge SGST', 'G_TAXES'],
  GST_RCM_IGST: ['Reverse Charge IGST', 'G_TAXES'],
  GST_RCM_CESS: ['Reverse Charge Cess', 'G_TAXES'],
  DISC_RECV: ['Discount Received', 'G_INDIRECT_INCOMES'],
  DISC_ALLOWED: ['Discount Allowed', 'G_INDIRECT_EXPENSES'],
  INVENTORY: ['Stock', 'G_STOCK'],
  OPENING_EQ: ['Opening Balance Equity', 'G_CAPITAL'],
  STOCK_ADJ: ['Stock Adjustments', 'G_DIRECT_EXPENSES'],
  CHQ_UNDEPOSITED: ['Cheques to Deposit', 'G_CURRENT_ASSETS'],
  CHQ_UNWITHDRAWN: ['Cheques Issued', 'G_CURRENT_LIABILITIES'],
  LOYALTY_REDEEMED: ['Loyalty Points Redeemed', 'G_INDIRECT_EXPENSES'],
  ORDER_ADV_IN: ['Advances on Sale Orders', 'G_CURRENT_LIABILITIES'],
  ORDER_ADV_OUT: ['Advances on Purchase Orders', 'G_CURRENT_ASSETS'],
  CASH_ADJ_ADD: ['Cash Added', 'G_ADJUSTMENTS'],
  CASH_ADJ_REDUCE: ['Cash Reduced', 'G_ADJUSTMENTS'],
  BANK_ADJ_INC: ['Bank Balance Increased', 'G_ADJUSTMENTS'],
  BANK_ADJ_DEC: ['Bank Balance Reduced', 'G_ADJUSTMENTS'],
};

/**
 * Columns that groups and ledgers have in common. Ledgers start from it too and replace `kind`.
 */
const ownGroup = { kind: 'group', parent_ledger_code: '', display_code: '', is_system: 1, enabled: 1 };

/**
 * The defaults apply only where an entry leaves a position out. `G_CASH` gets the `tally_group`
 * "Cash-in-Hand", while `G_BANKS` names none and gets its own name, "Bank Accounts". The rows have
 * no id: whoever stores them adds one.
 */
export function accountRows() {
  const groups = Object.entries<Group>(systemGroups).map(([code, [name, type, parent = '', tally = name]]) => ({
    ...ownGroup,
    code,
    name,
    type,
    group_code: parent,
    tally_group: tally,
  }));
  // A ledger takes its type from its group, so the two cannot disagree. `CASH` is in `G_CASH` and
  // becomes an asset with the `tally_group` "Cash-in-Hand".
  const ledgers = Object.entries(systemLedgers).map(([code, [name, group]]) => {
    // Annotated as `Group` so that entries of two, three or four elements can be taken apart
    // alike. The skipped element is the group's own parent: a ledger's `group_code` is the group
    // itself.
    const [groupName, type, , tally = groupName]: Group = systemGroups[group];
    // `kind` has to follow the spread, which would otherwise set it back to "group".
    return { ...ownGroup, kind: 'ledger', code, name, type, group_code: group, tally_group: tally };
  });
  return [...groups, ...ledgers];
}
