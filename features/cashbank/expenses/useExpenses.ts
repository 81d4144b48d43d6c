/*
 * Gathers everything the expenses screen needs: categories and items with their amounts, the
 * selected one, its bills and the totals. Data flows one way, from the tab and the searches to a
 * selection, from there to the query for bills, and on to rows and sums. Queries that depend on a
 * tab or a selection get null while they are not wanted. The hook only reads; changes are made
 * elsewhere and are reached through the navigation functions.
 */
import { useMemo, useState } from 'react';
import { useToday } from '@/core/calendar/clock';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { paths } from '@/core/navigation/paths';
import { AccountRepository } from '@/data/cashbank/accountRepository';
import { ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { Perm } from '@/domain/company/permissions';
import { useFirmFilter } from '../../shared/lists/firmFilter';
import { amountView } from '../../shared/values/amounts';
import { useNamedAccounts } from '../chart/systemAccounts';
import { expenseCategories, LOYALTY_REDEEMED_CODE } from './expenseCategories';
import { expenseBillRow, expenseTotals, loyaltyRedeemedRow } from './expenseRows';

/** Only this many bills are listed and added up, newest first. */
const BILLS_MAX = 500;

interface ExpensesOptions {
  readonly navigate: (path: string) => void;
  /**
   * Whether the first category or item is selected by default. False where the bills open in a sheet, so that none are
   * read before the user chooses.
   */
  readonly choosesFirst?: boolean;
}

/**
 * Derived from the hook, so that the type follows whenever a returned field is added or removed.
 */
export type Expenses = ReturnType<typeof useExpenses>;

/** The shop's expenses by category or by item, with the bills of the selected one. */
export function useExpenses({ navigate, choosesFirst = true }: ExpensesOptions) {
  const { companyId } = useCompanyData();
  const canManage = useCan(Perm.expensesWrite);
  const firmFilter = useFirmFilter();
  const today = useToday();
  const [tab, setTab] = useState<'category' | 'items'>('category');
  const [search, setSearch] = useState('');
  const [itemSearch, setItemSearch] = useState('');
  // Each tab has its own selection, so switching to the other tab and back loses neither.
  const [code, select] = useState<string | null>(null);
  const [itemId, selectItem] = useState<string | null>(null);
  const [firmId, setFirm] = useState<string | null>(null);
  const isItemsTab = tab === 'items';

  const accounts = useRepoQuery(AccountRepository.accountsQuery(companyId), AccountRepository.mapAccounts);
  const named = useNamedAccounts(accounts.data);
  // The same query as for the accounts, mapped to a lookup from code to id. Categories are
  // selected by code, while the category editor needs the id of the ledger.
  const ids = useRepoQuery(AccountRepository.accountsQuery(companyId), AccountRepository.mapAccountIds);
  const balances = useRepoQuery(AccountRepository.ledgerBalancesQuery(companyId), AccountRepository.mapLedgerBalances);
  const categories = useMemo(() => expenseCategories(named, balances.data, search), [named, balances.data, search]);
  // An open sheet keeps its category, even if the category is renamed and the search no longer finds it.
  const candidates = choosesFirst || code === null ? categories : expenseCategories(named, balances.data);
  const firstOf = <Row>(rows: readonly Row[]) => (choosesFirst ? (rows[0] ?? null) : null);
  // If the selected code is not among the candidates, the first category found takes its place, or
  // none if `choosesFirst` is false.
  const selected = candidates.find((category) => category.code === code) ?? firstOf(categories);

  const listed = useRepoQuery(ExpenseItemRepository.listQuery(companyId, itemSearch), ExpenseItemRepository.map);
  // This query reads the lines of all expenses, so it only runs for the tab that needs it.
  const spend = useRepoQuery(
    isItemsTab ? ExpenseItemRepository.spendQuery(companyId) : null,
    ExpenseItemRepository.mapSpend,
  );
  // An item without an entry in the spend map counts as zero.
  const items = useMemo(
    () => listed.data.map((item) => ({ ...item, amount: amountView(spend.data.get(item.id) ?? 0n) })),
    [listed.data, spend.data],
  );
  // Only the items found by the search are looked through. If the search drops the selected item,
  // the first one found is shown instead, but `itemId` is kept, so the selection returns once the
  // search is cleared.
  const selectedItem = items.find((item) => item.id === itemId) ?? firstOf(items);

  // The open tab decides whether the bills are filtered by item or by account. With nothing
  // selected this is null, and no bills are read.
  const chosen = isItemsTab
    ? selectedItem && { expenseItemId: selectedItem.id }
    : selected && { expenseAccountCode: selected.code };
  const bills = useRecordQuery(
    chosen && InvoiceRepository.invoicesQuery({ companyId, docType: 'expense', firmId, limit: BILLS_MAX, ...chosen }),
    InvoiceRepository.mapWindow,
  );
  const { rows } = bills.data;
  // Built again when the day changes, even if the bills stay the same, because the status of a row
  // depends on `today`.
  const transactions = useMemo(() => rows.map((bill) => expenseBillRow(bill, today)), [rows, today]);
  const totals = useMemo(() => expenseTotals(rows), [rows]);

  // The category of redeemed points additionally lists the sales on which they were redeemed. On
  // the items tab this is false even if that category is still selected.
  const isLoyaltyCategory = !isItemsTab && selected?.code === LOYALTY_REDEEMED_CODE;
  const redeemed = useRecordQuery(
    isLoyaltyCategory ? LoyaltyRepository.redeemedSalesQuery(companyId) : null,
    LoyaltyRepository.mapRedeemed,
  );
  const redeemedRows = useMemo(() => redeemed.data.map(loyaltyRedeemedRow), [redeemed.data]);
  // One error and one retry stand for all reads, so the screen needs a single message for
  // whichever of them fails.
  const { error, retry } = allReads(accounts, balances, listed, spend, bills, redeemed);

  // `isLoading` covers only the accounts and their balances. Items and bills have their own flags,
  // so the categories can be shown while a newly selected one still loads its bills.
  return {
    canManage,
    isLoading: accounts.isLoading || balances.isLoading,
    error,
    retry,
    tab,
    setTab,
    search,
    setSearch,
    categories,
    selected,
    select,
    idForCode: (accountCode: string) => ids.data.get(accountCode),
    items,
    itemsLoading: listed.isLoading || spend.isLoading,
    itemSearch,
    setItemSearch,
    selectedItem,
    selectItem,
    transactions,
    transactionsLoading: bills.isLoading || redeemed.isLoading,
    loyaltyRedeemed: isLoyaltyCategory ? redeemedRows : null,
    balance: totals.balance,
    firmFilter,
    firmId,
    setFirm,
    firmTotal: firmId === null ? null : totals.total,
    /** Expenses open as pages, not in editor tabs. */
    editorTabs: false,
    // For the rows in `loyaltyRedeemed`, which are sales and not expenses.
    openSale: (id: string) => navigate(paths.saleView(id)),
    openNew: () => navigate(paths.expenseNew),
    openEdit: (id: string) => navigate(paths.expenseEdit(id)),
    // The id goes into a query string and has to be encoded: "a b" becomes `copy=a%20b`.
    duplicate: (id: string) => navigate(`${paths.expenseNew}?copy=${encodeURIComponent(id)}`),
    openPrint: (id: string) => navigate(`${paths.expensePrint(id)}?run=view`),
  };
}
