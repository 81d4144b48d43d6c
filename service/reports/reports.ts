/*
 * Links each report id to the function that computes it and hands out that function together with
 * the catalogue's definition. The functions come from the folders for accounts, GST, money,
 * parties, stock and trade, and all share the type `Report`. The map is built once, when the
 * module loads, and `reportOf` joins it to `reportsById` by id, so a report works only if both
 * have an entry under the same id.
 */
import { reportsById } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import { balanceSheet } from './accounts/balanceSheet';
import { profitLoss } from './accounts/profitLoss';
import { trialBalance } from './accounts/trialBalance';
import type { Report } from './engine/report';
import { hsnSummary, sacSummary } from './gst/byCode';
import { gstr1, gstr2, gstr3b, gstr9 } from './gst/returns';
import { taxByParty, taxByRate } from './gst/taxTotals';
import { bankStatement, cashFlow } from './money/cashAndBank';
import { dayBook } from './money/dayBook';
import { expenseCategories, expenseItems, expenses } from './money/expenses';
import { allTransactions, payments } from './money/transactions';
import { allParties, groupTotals, partyTotals } from './parties/balances';
import { loyaltyPoints } from './parties/points';
import { partyStatement } from './parties/statement';
import { categoryProfit, itemProfit } from './stock/itemProfit';
import { itemDetail, stockDetail, stockTransfers } from './stock/movements';
import { lowStock, stockByCategory, stockSummary } from './stock/onHand';
import { itemBatches, itemSerials } from './stock/tracked';
import { purchaseAging, saleAging } from './trade/aging';
import { billProfit, partyProfit } from './trade/billProfit';
import { itemDiscounts, partyDiscounts } from './trade/discounts';
import { categoryTotals, itemByParty, partyItems } from './trade/itemTotals';
import { monthTotals } from './trade/monthTotals';
import { orderItems, orderList } from './trade/orders';
import { purchaseRegister, saleRegister } from './trade/registers';

/**
 * The keys are the ids that callers and the catalogue use, so renaming an imported function is
 * harmless, but changing a key breaks the lookup. Entries written in shorthand, such as `payments`
 * or `gstr1`, take their id from the import's name. Because this is a Map, an id such as
 * `constructor` finds nothing, where a plain object would return an inherited member.
 */
const reports = new Map<string, Report>(
  Object.entries({
    sale: saleRegister,
    purchase: purchaseRegister,
    party_statement: partyStatement,
    month_totals: monthTotals,
    sale_aging: saleAging,
    purchase_aging: purchaseAging,
    bill_profit: billProfit,
    party_profit: partyProfit,
    order_list: orderList,
    order_items: orderItems,
    discount: partyDiscounts,
    item_discount: itemDiscounts,
    party_items: partyItems,
    item_by_party: itemByParty,
    category_totals: categoryTotals,
    day_book: dayBook,
    all_transactions: allTransactions,
    payments,
    cash_flow: cashFlow,
    bank_statement: bankStatement,
    expense: expenses,
    expense_category: expenseCategories,
    expense_item: expenseItems,
    all_parties: allParties,
    party_totals: partyTotals,
    group_totals: groupTotals,
    loyalty: loyaltyPoints,
    stock_summary: stockSummary,
    stock_by_category: stockByCategory,
    low_stock: lowStock,
    item_serial: itemSerials,
    item_batch: itemBatches,
    stock_detail: stockDetail,
    item_detail: itemDetail,
    stock_transfer: stockTransfers,
    item_profit: itemProfit,
    category_profit: categoryProfit,
    trial_balance: trialBalance,
    profit_loss: profitLoss,
    balance_sheet: balanceSheet,
    gstr1,
    gstr2,
    gstr3b,
    gstr9,
    hsn_summary: hsnSummary,
    sac: sacSummary,
    gst_report: taxByParty,
    gst_rate_report: taxByRate,
  }),
);

/** A report's definition in the catalogue, and the function that computes it. */
export function reportOf(id: string): { readonly def: ReportDef; readonly compute: Report } {
  const [def, compute] = [reportsById.get(id), reports.get(id)];
  // Either half may be absent: an id that is in the catalogue but not in the map above ends here,
  // and so does the reverse. It is a plain error and not a `Problem`, since the routes have
  // already answered 404 for ids that the catalogue does not know.
  if (!def || !compute) throw new Error(`Nothing computes the report ${id}.`);
  return { def, compute };
}
