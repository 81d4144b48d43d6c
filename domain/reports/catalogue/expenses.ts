/*
 * Declares the reports on expenses as plain data: a list of expenses, one report by category and
 * one by expense item. The catalogue spreads this array into its own list, and the service and the
 * app work from the definitions there. Each column id is also the key of a value in the result
 * rows, so an id can only change together with the code that fills those rows.
 */
import type { ReportDef } from '../reportDef';
import { firmParam, fromParam, toParam, userParam } from './params';

/**
 * Only the first report can be narrowed to a firm, and only it has print options. Its columns
 * gstin, paid and note are kept off the screen. A print option adds note, but none lists gstin or
 * paid, so these two reach Excel files and not printouts. The status option adds two columns at
 * once, and the item details option adds none, since it brings in item lines instead. By the rule
 * in rankColumns, the first report can be ranked by total, paid, balance and overdue_days, but the
 * category report only by amount.
 */
export const expenseReports: readonly ReportDef[] = [
  {
    id: 'expense',
    group: 'expenses',
    title: 'report_expense',
    description: 'report_expenseDesc',
    perm: 'reports.view',
    exports: ['xlsx', 'print'],
    drill: { number: 'document' },
    params: [fromParam, toParam, firmParam, userParam],
    summary: [
      { id: 'total', type: 'money', label: 'report_total' },
      { id: 'count', type: 'count', label: 'report_count' },
    ],
    columns: [
      { id: 'date', type: 'date', label: 'report_col_date' },
      { id: 'number', type: 'text', label: 'report_col_expNo' },
      { id: 'party_name', type: 'text', label: 'report_col_party' },
      { id: 'gstin', type: 'text', label: 'report_col_gstin', export_only: true },
      { id: 'category', type: 'text', label: 'report_col_category' },
      { id: 'payment_types', type: 'payment_types', label: 'report_col_paymentType' },
      { id: 'total', type: 'money', label: 'report_col_amount' },
      { id: 'paid', type: 'money', label: 'report_col_paid', export_only: true },
      { id: 'balance', type: 'money', label: 'report_col_balanceDue' },
      { id: 'due_date', type: 'date', label: 'report_col_dueDate' },
      { id: 'status', type: 'status', label: 'report_col_status', choices: ['unpaid', 'partial', 'paid', 'overdue'] },
      { id: 'overdue_days', type: 'days', label: 'report_col_overdue' },
      { id: 'note', type: 'text', label: 'report_col_note', export_only: true },
    ],
    print_options: [
      { id: 'item_details', label: 'report_printItemDetails', columns: [], details: true },
      { id: 'note', label: 'report_printDescription', columns: ['note'] },
      { id: 'status', label: 'report_printPaymentStatus', columns: ['status', 'overdue_days'] },
    ],
  },
  {
    id: 'expense_category',
    group: 'expenses',
    title: 'report_expenseCategory',
    description: 'report_expenseCategoryDesc',
    perm: 'reports.view',
    exports: ['xlsx', 'print'],
    params: [fromParam, toParam, userParam],
    summary: [{ id: 'total', type: 'money', label: 'report_totalExpense' }],
    columns: [
      { id: 'category', type: 'text', label: 'report_col_expenseCategory' },
      { id: 'category_type', type: 'text', label: 'report_col_categoryType', filter: 'list' },
      { id: 'amount', type: 'money', label: 'report_col_amount' },
    ],
  },
  {
    id: 'expense_item',
    group: 'expenses',
    title: 'report_expenseItem',
    description: 'report_expenseItemDesc',
    perm: 'reports.view',
    exports: ['xlsx', 'print'],
    params: [fromParam, toParam, userParam],
    summary: [
      { id: 'qty', type: 'qty', label: 'report_totalQty' },
      { id: 'amount', type: 'money', label: 'report_totalAmount' },
    ],
    columns: [
      { id: 'item_name', type: 'text', label: 'report_col_expenseItem' },
      { id: 'unit_price', type: 'money', label: 'report_col_unitPrice' },
      { id: 'qty', type: 'qty', label: 'report_col_qty' },
      { id: 'amount', type: 'money', label: 'report_col_amount' },
    ],
  },
];
