/*
 * Joins the report definitions of the separate modules into one catalogue, and indexes them by id
 * for lookups.
 */
import { accountReports } from './catalogue/accounts';
import { expenseReports } from './catalogue/expenses';
import { gstReports } from './catalogue/gst';
import { moneyBookReports, paymentReports } from './catalogue/money';
import { orderReports } from './catalogue/orders';
import { partyReports } from './catalogue/parties';
import { purchaseReports } from './catalogue/purchases';
import { salesReports } from './catalogue/sales';
import { stockReports } from './catalogue/stock';
import { taxReports } from './catalogue/taxes';
import type { ReportCatalogue, ReportDef } from './reportDef';

/**
 * Sets the order of the groups, and their labels: "sales" gives reportGroup_sales. A report's
 * group is a plain string, so the compiler does not check that it occurs here.
 */
const groupIds = ['sales', 'purchases', 'money', 'parties', 'gst', 'stock', 'taxes', 'expenses', 'orders', 'accounts'];

/**
 * All reports, with their parameters and columns. The service computes the reports by these definitions, and the app
 * displays them.
 */
export const reportCatalogue: ReportCatalogue = {
  version: 1,
  groups: groupIds.map((id) => ({ id, label: `reportGroup_${id}` })),
  reports: [
    ...salesReports,
    ...purchaseReports,
    ...moneyBookReports,
    ...expenseReports,
    ...orderReports,
    ...paymentReports,
    ...partyReports,
    ...stockReports,
    ...accountReports,
    ...gstReports,
    ...taxReports,
  ],
};

/**
 * Ids have to be unique across all modules: with a duplicate, the later report would replace the
 * earlier one in this map, while the catalogue would still list both.
 */
export const reportsById: ReadonlyMap<string, ReportDef> = new Map(reportCatalogue.reports.map((def) => [def.id, def]));
