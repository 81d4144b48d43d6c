/*
 * Supplies summaries, columns, print options and a status parameter as constants that several
 * report definitions reuse. The aging constants form one set, and the register constants another,
 * in which the print options refer to the tail columns by id. An edit to a constant therefore
 * changes all reports that use it.
 */
import type { ReportColumnDef, ReportParamDef, ReportPrintOptionDef, ReportSummaryDef } from '../reportDef';

// Definitions that the sales reports and the purchase reports share.

export const agingSummary: readonly ReportSummaryDef[] = [
  { id: 'current', type: 'money', label: 'report_current' },
  { id: 'overdue', type: 'money', label: 'report_overdue' },
  { id: 'total', type: 'money', label: 'report_totalDue' },
  { id: 'unadjusted', type: 'money', label: 'report_unadjusted' },
  { id: 'count', type: 'count', label: 'report_partiesCount' },
  { id: 'bills', type: 'count', label: 'report_unpaidBills', asked: true },
  { id: 'overdue_bills', type: 'count', label: 'report_overdueBills', asked: true },
];

/**
 * One row stands for a party, with its dues split into a current part and four bands by days.
 * Apart from the party's name, the columns are money, so rankColumns offers all eight of them for
 * ranking.
 */
export const agingColumns: readonly ReportColumnDef[] = [
  { id: 'party_name', type: 'text', label: 'report_col_party' },
  { id: 'current', type: 'money', label: 'report_col_current' },
  { id: 'd1_30', type: 'money', label: 'report_col_d1_30' },
  { id: 'd31_60', type: 'money', label: 'report_col_d31_60' },
  { id: 'd61_90', type: 'money', label: 'report_col_d61_90' },
  { id: 'd90_plus', type: 'money', label: 'report_col_d90Plus' },
  { id: 'total', type: 'money', label: 'report_col_totalDue' },
  { id: 'unadjusted', type: 'money', label: 'report_col_unadjusted' },
  { id: 'net', type: 'money', label: 'report_col_netDue' },
];

/**
 * The first seven entries are fixed: their columns list is empty because the printout has those
 * columns anyway. The other seven are choices that start switched on. An option's id can differ
 * from the column it adds: order_number adds po_number, and party_gstin adds gstin. Renaming a
 * tail column means changing it here too, since the ids are plain strings that the compiler does
 * not compare.
 */
export const registerPrintOptions: readonly ReportPrintOptionDef[] = [
  { id: 'fix_date', label: 'report_col_date', columns: [], fixed: true },
  { id: 'fix_number', label: 'report_col_number', columns: [], fixed: true },
  { id: 'fix_party', label: 'report_col_party', columns: [], fixed: true },
  { id: 'fix_total', label: 'report_col_total', columns: [], fixed: true },
  { id: 'fix_payment_type', label: 'report_col_paymentType', columns: [], fixed: true },
  { id: 'fix_received', label: 'report_col_receivedPaid', columns: [], fixed: true },
  { id: 'fix_balance', label: 'report_col_balanceDue', columns: [], fixed: true },
  { id: 'item_details', label: 'report_printItemDetails', columns: [], details: true, default: true },
  { id: 'note', label: 'report_printDescription', columns: ['note'], default: true },
  { id: 'status', label: 'report_printPaymentStatus', columns: ['status'], default: true },
  { id: 'order_number', label: 'report_printOrderNumber', columns: ['po_number'], default: true },
  { id: 'party_phone', label: 'report_printPartyPhone', columns: ['party_phone'], default: true },
  { id: 'payment_breakup', label: 'report_printPaymentBreakup', columns: ['payment_breakup'], default: true },
  { id: 'party_gstin', label: 'report_printPartyGstin', columns: ['gstin'], default: true },
];

/**
 * Meant to follow a report's own leading columns. The last five are left off the screen, and their
 * filter is "none" because otherwise the column's type would decide on one. The status filter is
 * finer than registerStatusParam: it also offers overdue_30, overdue_60 and overdue_90.
 */
export const registerTailColumns: readonly ReportColumnDef[] = [
  { id: 'balance', type: 'money', label: 'report_col_balance' },
  { id: 'due_date', type: 'date', label: 'report_col_dueDate' },
  {
    id: 'status',
    type: 'status',
    label: 'report_col_status',
    choices: ['unpaid', 'partial', 'paid', 'cancelled', 'overdue', 'overdue_30', 'overdue_60', 'overdue_90'],
  },
  { id: 'overdue_days', type: 'days', label: 'report_col_overdueDays' },
  { id: 'po_number', type: 'text', label: 'report_col_orderNo', export_only: true, filter: 'none' },
  { id: 'party_phone', type: 'text', label: 'report_col_phone', export_only: true, filter: 'none' },
  { id: 'gstin', type: 'text', label: 'report_col_gstin', export_only: true, filter: 'none' },
  { id: 'note', type: 'text', label: 'report_col_description', export_only: true, filter: 'none' },
  { id: 'payment_breakup', type: 'breakup', label: 'report_col_paymentBreakup', export_only: true, filter: 'none' },
];

/**
 * Not required, so a request can leave it out. Its five values all occur among the status choices
 * of registerTailColumns, so a new value belongs in both lists.
 */
export const registerStatusParam: ReportParamDef = {
  id: 'status',
  type: 'enum',
  options: ['unpaid', 'partial', 'paid', 'overdue', 'cancelled'],
};
