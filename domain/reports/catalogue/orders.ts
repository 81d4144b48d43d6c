/*
 * Describes an order list and a report of ordered items for the catalogue. Both take the same
 * seven parameter ids, so a request for one has the same keys as a request for the other. Five of
 * the parameters are shared with other reports, the order type is shared between these two, and
 * the state is written out in each, differing only in the label for no choice.
 */
import { DocTypeSets } from '../../documents/docTypeSets';
import type { ReportDef, ReportParamDef } from '../reportDef';
import { fromParam, godownParam, partyParam, toParam, userParam } from './params';

/**
 * A request has to name one kind of order, since the parameter is required and has no label for
 * "any". The options are copied from the document types in DocTypeSets, but the labels are listed
 * by hand with those types as keys. The labels are typed as a plain record of strings, so the
 * compiler does not notice when a type joins the set without a label here.
 */
const orderTypeParam: ReportParamDef = {
  id: 'order_type',
  type: 'enum',
  required: true,
  label: 'report_orderType',
  options: [...DocTypeSets.orders],
  option_labels: { sale_order: 'sales_tabOrders', purchase_order: 'purchase_tabOrders' },
};

/**
 * The state parameter and the status column use different strings: a request sends open, partial
 * or closed, while the column's filter offers order_open, order_partial and order_completed. The
 * two cannot be compared directly. The "po" print option adds po_number and po_date together,
 * which are otherwise only in Excel files. In the item report, the quantity column also reads the
 * row's key "free", so rows carry a value that has no column of its own.
 */
export const orderReports: readonly ReportDef[] = [
  {
    id: 'order_list',
    group: 'orders',
    title: 'report_orderList',
    description: 'report_orderListDesc',
    perm: 'reports.view',
    exports: ['xlsx', 'print'],
    params: [
      fromParam,
      toParam,
      userParam,
      partyParam,
      orderTypeParam,
      {
        id: 'state',
        type: 'enum',
        label: 'report_orderState',
        any_label: 'report_allOrders',
        options: ['open', 'partial', 'closed'],
        option_labels: {
          open: 'report_opt_openOrders',
          partial: 'report_opt_partialOrders',
          closed: 'report_opt_closedOrders',
        },
      },
      godownParam,
    ],
    summary: [
      { id: 'total', type: 'money', label: 'report_totalAmount' },
      { id: 'advance', type: 'money', label: 'report_col_advance' },
      { id: 'balance', type: 'money', label: 'report_col_balance' },
      { id: 'count', type: 'count', label: 'report_count' },
    ],
    columns: [
      { id: 'date', type: 'date', label: 'report_col_date' },
      { id: 'number', type: 'text', label: 'report_col_orderNo' },
      { id: 'po_number', type: 'text', label: 'report_col_poNumber', export_only: true },
      { id: 'po_date', type: 'date', label: 'report_col_poDate', export_only: true },
      { id: 'party_name', type: 'text', label: 'report_col_name' },
      { id: 'due_date', type: 'date', label: 'report_col_dueDate' },
      {
        id: 'status',
        type: 'status',
        label: 'report_col_status',
        choices: ['order_open', 'order_partial', 'order_completed'],
      },
      { id: 'doc_type', type: 'text', label: 'report_col_type', filter: 'list' },
      { id: 'total', type: 'money', label: 'report_col_total' },
      { id: 'advance', type: 'money', label: 'report_col_advance' },
      { id: 'balance', type: 'money', label: 'report_col_balance' },
      { id: 'note', type: 'text', label: 'report_col_note', export_only: true },
    ],
    print_options: [
      { id: 'item_details', label: 'report_printItemDetails', columns: [], details: true },
      { id: 'note', label: 'report_printDescription', columns: ['note'] },
      { id: 'po', label: 'report_printPoDetails', columns: ['po_number', 'po_date'] },
    ],
  },
  {
    id: 'order_items',
    group: 'orders',
    title: 'report_orderItems',
    description: 'report_orderItemsDesc',
    perm: 'reports.view',
    exports: ['xlsx', 'print'],
    params: [
      fromParam,
      toParam,
      userParam,
      partyParam,
      orderTypeParam,
      {
        id: 'state',
        type: 'enum',
        label: 'report_orderState',
        any_label: 'report_allStatus',
        options: ['open', 'partial', 'closed'],
        option_labels: {
          open: 'report_opt_openOrders',
          partial: 'report_opt_partialOrders',
          closed: 'report_opt_closedOrders',
        },
      },
      godownParam,
    ],
    summary: [
      { id: 'qty', type: 'qty', label: 'report_col_qty' },
      { id: 'amount', type: 'money', label: 'report_totalAmount' },
    ],
    columns: [
      { id: 'item_name', type: 'text', label: 'report_col_itemName' },
      { id: 'qty', type: 'qty', label: 'report_col_qty', free: 'free' },
      { id: 'amount', type: 'money', label: 'report_col_amount' },
    ],
  },
];
