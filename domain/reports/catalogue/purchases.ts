/*
 * Defines a list of purchase documents and an aging report by party. The list has its own leading
 * columns, then takes its last columns, status parameter and print options from the shared
 * register definitions. The aging report uses the shared summary and columns unchanged, and needs
 * one date instead of a period.
 */
import type { ReportDef } from '../reportDef';
import { asOnParam, firmParam, fromParam, godownParam, partyParam, toParam, userParam } from './params';
import {
  agingColumns,
  agingSummary,
  registerPrintOptions,
  registerStatusParam,
  registerTailColumns,
} from './registers';

/**
 * The shared print options name columns such as po_number and gstin, which come from
 * registerTailColumns here, so the two have to be used together. The paid amount is read from the
 * row's key "received", whatever its label says. The purchase list also needs the permission to
 * see costs, but the aging report does not.
 */
export const purchaseReports: readonly ReportDef[] = [
  {
    id: 'purchase',
    group: 'purchases',
    title: 'report_purchase',
    description: 'report_purchaseDesc',
    perm: 'reports.view',
    cost: true,
    exports: ['xlsx', 'print'],
    drill: { number: 'document' },
    params: [fromParam, toParam, firmParam, partyParam, godownParam, userParam, registerStatusParam],
    summary: [
      { id: 'paid', type: 'money', label: 'report_paid' },
      { id: 'unpaid', type: 'money', label: 'report_unpaidNotDue' },
      { id: 'overdue', type: 'money', label: 'report_overdue' },
      { id: 'total', type: 'money', label: 'report_total' },
      { id: 'count', type: 'count', label: 'report_count' },
      { id: 'balance', type: 'money', label: 'report_balance', asked: true },
      { id: 'bills', type: 'count', label: 'report_bills', asked: true },
    ],
    columns: [
      { id: 'date', type: 'date', label: 'report_col_date' },
      { id: 'number', type: 'text', label: 'report_col_number' },
      { id: 'supplier_bill_no', type: 'text', label: 'report_col_supplierBillNo' },
      { id: 'party_name', type: 'text', label: 'report_col_party' },
      { id: 'doc_type', type: 'text', label: 'report_col_type', filter: 'list' },
      { id: 'payment_types', type: 'payment_types', label: 'report_col_paymentType' },
      { id: 'total', type: 'money', label: 'report_col_amount' },
      { id: 'received', type: 'money', label: 'report_col_paid' },
      ...registerTailColumns,
    ],
    print_options: registerPrintOptions,
  },
  {
    id: 'purchase_aging',
    group: 'purchases',
    title: 'report_purchaseAging',
    description: 'report_purchaseAgingDesc',
    perm: 'reports.view',
    exports: ['xlsx', 'print'],
    drill: { party_name: 'party' },
    params: [asOnParam, partyParam, godownParam],
    summary: agingSummary,
    columns: agingColumns,
  },
];
