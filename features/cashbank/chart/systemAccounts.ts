/*
 * Shows the built-in accounts in the user's language, although they are stored under fixed English
 * names. A table leads from the stored name to a message id, and `accountName` is the one place
 * that looks it up. The word list for exports, the translation of a single account and the hook
 * for whole lists all go through it. A name that the table lacks comes back unchanged, so a
 * built-in account without an entry appears under its stored name. The keys must therefore match
 * the stored names exactly, including capitals and spaces.
 */
import { useMemo } from 'react';
import { type PlainMessageId, type T, useT } from '@/core/messages/useT';
import type { ChartAccount } from '@/domain/ledger/chart';

/** Texts for the built-in accounts, by the names under which they are stored. */
const words: Readonly<Record<string, PlainMessageId>> = {
  'Current Assets': 'account_currentAssets',
  'Sundry Debtors': 'account_sundryDebtors',
  'Cash in Hand': 'account_cashInHand',
  'Bank Accounts': 'account_bankAccounts',
  'Stock in Hand': 'account_stockInHand',
  'Input Tax Credit': 'account_inputTaxCredit',
  'Loans and Advances Given': 'account_loansAndAdvancesGiven',
  'Fixed Assets': 'account_fixedAssets',
  Investments: 'account_investments',
  'Current Liabilities': 'account_currentLiabilities',
  'Sundry Creditors': 'account_sundryCreditors',
  'Duties and Taxes': 'account_dutiesAndTaxes',
  'Loans Taken': 'account_loansTaken',
  'Capital Account': 'account_capitalAccount',
  Adjustments: 'account_adjustments',
  'Sales Accounts': 'account_salesAccounts',
  'Direct Incomes': 'account_directIncomes',
  'Indirect Incomes': 'account_indirectIncomes',
  'Purchase Accounts': 'account_purchaseAccounts',
  'Direct Expenses': 'account_directExpenses',
  'Indirect Expenses': 'account_indirectExpenses',
  'Accounts Receivable': 'account_accountsReceivable',
  'Accounts Payable': 'account_accountsPayable',
  Cash: 'account_cash',
  Sales: 'account_sales',
  Purchases: 'account_purchases',
  'Additional Charges on Sales': 'account_additionalChargesOnSales',
  'Additional Charges on Purchases': 'account_additionalChargesOnPurchases',
  'Round Off': 'account_roundOff',
  'Exchange Gain': 'account_exchangeGain',
  'Exchange Loss': 'account_exchangeLoss',
  'Output CGST': 'account_outputCgst',
  'Output SGST': 'account_outputSgst',
  'Output IGST': 'account_outputIgst',
  'Output Cess': 'account_outputCess',
  'Input CGST': 'account_inputCgst',
  'Input SGST': 'account_inputSgst',
  'Input IGST': 'account_inputIgst',
  'Input Cess': 'account_inputCess',
  'Other Taxes on Sales': 'account_otherTaxesOnSales',
  'Other Taxes on Purchases': 'account_otherTaxesOnPurchases',
  'Reverse Charge CGST': 'account_reverseChargeCgst',
  'Reverse Charge SGST': 'account_reverseChargeSgst',
  'Reverse Charge IGST': 'account_reverseChargeIgst',
  'Reverse Charge Cess': 'account_reverseChargeCess',
  'Discount Received': 'account_discountReceived',
  'Discount Allowed': 'account_discountAllowed',
  Stock: 'account_stock',
  'Opening Balance Equity': 'account_openingBalanceEquity',
  'Stock Adjustments': 'account_stockAdjustments',
  'Cheques to Deposit': 'account_chequesToDeposit',
  'Cheques Issued': 'account_chequesIssued',
  'Loyalty Points Redeemed': 'account_loyaltyPointsRedeemed',
  'Advances on Sale Orders': 'account_advancesOnSaleOrders',
  'Advances on Purchase Orders': 'account_advancesOnPurchaseOrders',
  'Cash Added': 'account_cashAdded',
  'Cash Reduced': 'account_cashReduced',
  'Bank Balance Increased': 'account_bankBalanceIncreased',
  'Bank Balance Reduced': 'account_bankBalanceReduced',
};

/** Translates the name of a built-in account. Users cannot rename these. */
export const accountName = (name: string, t: T): string => {
  // The check for an own key matters because `words` is a plain object: `words['constructor']`
  // would otherwise find the inherited function and pass it to `t` as a message id. For an unknown
  // name `id` is false, and the name itself is returned.
  const id = Object.hasOwn(words, name) && words[name];
  return id ? t(id) : name;
};

/**
 * The translated names of the built-in accounts. They are sent with each Excel export of a report, because the service
 * writes the file but does not translate.
 */
export const accountWords = (t: T): Readonly<Record<string, string>> =>
  Object.fromEntries(Object.keys(words).map((name) => [`account.${name}`, accountName(name, t)]));

/**
 * Decides by `isSystem` and not by the name, so a user's own ledger called "Cash" keeps the name
 * that was typed. A built-in account is copied with the new name and the given object stays as it
 * is, while other accounts are returned as the same object. The type parameter keeps additional
 * fields of the caller's account type.
 */
export const namedAccount = <Account extends ChartAccount>(account: Account, t: T): Account =>
  account.isSystem ? { ...account, name: accountName(account.name, t) } : account;

/** The accounts with translated names, as they are shown and searched. */
export function useNamedAccounts<Account extends ChartAccount>(accounts: readonly Account[]): readonly Account[] {
  const t = useT();
  // The list keeps its identity until `accounts` or `t` changes, so values that a caller derives
  // from it can be memoized too. This works only if the caller passes a stable array: one created
  // during each render would have all names translated again each time.
  return useMemo(() => accounts.map((account) => namedAccount(account, t)), [accounts, t]);
}
