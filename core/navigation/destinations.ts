/*
 * Holds the static tree of areas and tabs from which the navigation is built. The tab lists are
 * defined first and attached to their areas through `children`. `destinationRules` appends the
 * areas of products, filters them by permission and finds the area of a path, while
 * `screenTargets` flattens areas and tabs into one list. The order of `destinations` is the order
 * shown whenever no other order is given.
 */
import { bookRights, Perm } from '@/domain/company/permissions';
import type { DocType } from '@/domain/documents/documentTypes';
import type { PlainMessageId } from '../messages/useT';
import type { IconName } from '../theme/icons';
import { docPaths } from './docPaths';
import { paths } from './paths';

/** A tab of an area. */
export interface DestinationTab {
  /**
   * Unique only within its area: "payments", "orders" and "returns" occur under both sales and
   * purchases. Code that needs a unique id puts the area in front, as in "sales.orders" and
   * "purchases.orders".
   */
  readonly id: string;
  /**
   * May equal the path of the area, as with the first tab of each list here. `screenTargets` then
   * leaves the tab out, so that the same screen isn't listed twice.
   */
  readonly path: string;
  /**
   * Being a `PlainMessageId`, the label must be a text without values, because whoever shows it
   * has none to pass.
   */
  readonly label: PlainMessageId;
  /** Only shown if the company uses documents of this type. */
  readonly docType?: DocType;
  /** Only shown if the company uses godowns. */
  readonly godowns?: boolean;
  /** The "new" command of this tab, for users with the permission. */
  readonly add?: { readonly path: string; readonly label: PlainMessageId; readonly perm: Perm };
}

/**
 * `work` and `perm` are separate conditions, and an area that sets both must pass both. An area
 * with neither, such as `items` or `settings`, is visible to every user unless a given order omits
 * it.
 */
export interface Destination {
  /**
   * `visibleDestinations` looks areas up by this id when it is given an order, and
   * `activeDestination` returns it. Renaming an id therefore drops the area from any order that
   * still uses the old one, without an error.
   */
  readonly id: string;
  /**
   * An area covers its own path and everything below it, and the longest matching path wins. The
   * exception is "/", which covers only itself; otherwise the dashboard would claim every path
   * that no other area matches.
   */
  readonly path: string;
  /**
   * For an area that comes from a product, `withProductDestinations` fills this from the entry's
   * `labelId`.
   */
  readonly label: PlainMessageId;
  readonly icon: IconName;
  /** Id in the shortcut registry. */
  readonly shortcut: string;
  /**
   * Whether the area is in the phone's tab bar. `shellNav` replaces this value, because each edition of the app has its
   * own `phoneBar`.
   */
  readonly primaryOnPhone?: boolean;
  /** Hidden from users who may do nothing but print, see costs and use the assistant. */
  readonly work?: boolean;
  /** The user needs any one of these permissions. */
  readonly perm?: string | readonly string[];
  /** Opens above the current screen. */
  readonly overlay?: boolean;
  /**
   * `activeDestination` doesn't look at the paths of tabs. A tab's screen counts as part of this
   * area only if its path lies below the area's own.
   */
  readonly children?: readonly DestinationTab[];
}

/**
 * A tab with a `docType` takes its "new" path from `docPaths`, so the type named in both places
 * must be the same. Estimates, proformas, orders and challans share one permission,
 * `Perm.salesEstimate`, whereas invoices, payments and returns each have their own. Invoices and
 * payments name no `docType` and so don't depend on the document types that a company uses.
 */
const salesTabs: readonly DestinationTab[] = [
  {
    id: 'invoices',
    path: paths.sales,
    label: 'sales_tabInvoices',
    add: { path: paths.saleNew, label: 'sc_newSale', perm: Perm.salesInvoice },
  },
  {
    id: 'estimates',
    path: paths.estimates,
    label: 'sales_tabEstimates',
    docType: 'estimate',
    add: { path: docPaths('estimate').create, label: 'sc_newEstimate', perm: Perm.salesEstimate },
  },
  {
    id: 'proforma',
    path: paths.proformas,
    label: 'sales_tabProforma',
    docType: 'proforma',
    add: { path: docPaths('proforma').create, label: 'sc_newProforma', perm: Perm.salesEstimate },
  },
  {
    id: 'payments',
    path: paths.payments,
    label: 'sales_tabPayments',
    add: { path: paths.paymentNew, label: 'sc_newPayment', perm: Perm.paymentsIn },
  },
  {
    id: 'orders',
    path: paths.saleOrders,
    label: 'sales_tabOrders',
    docType: 'sale_order',
    add: { path: docPaths('sale_order').create, label: 'sc_newSaleOrder', perm: Perm.salesEstimate },
  },
  {
    id: 'challans',
    path: paths.challans,
    label: 'sales_tabChallans',
    docType: 'challan',
    add: { path: docPaths('challan').create, label: 'sc_newChallan', perm: Perm.salesEstimate },
  },
  {
    id: 'returns',
    path: paths.creditNotes,
    label: 'sales_tabReturns',
    docType: 'credit_note',
    add: { path: docPaths('credit_note').create, label: 'sc_newCreditNote', perm: Perm.salesReturn },
  },
];

/**
 * Bills and purchase orders share `Perm.purchasesCreate`; the other tabs each have a permission of
 * their own for adding.
 */
const purchaseTabs: readonly DestinationTab[] = [
  {
    id: 'bills',
    path: paths.purchases,
    label: 'purchase_tabBills',
    add: { path: paths.purchaseNew, label: 'sc_newPurchase', perm: Perm.purchasesCreate },
  },
  {
    id: 'payments',
    path: paths.paymentsOut,
    label: 'purchase_tabPayments',
    add: { path: paths.paymentOutNew, label: 'sc_newPaymentOut', perm: Perm.paymentsOut },
  },
  {
    id: 'expenses',
    path: paths.expenses,
    label: 'purchase_tabExpenses',
    add: { path: paths.expenseNew, label: 'exp_addExpense', perm: Perm.expensesWrite },
  },
  {
    id: 'orders',
    path: paths.purchaseOrders,
    label: 'purchase_tabOrders',
    docType: 'purchase_order',
    add: { path: docPaths('purchase_order').create, label: 'sc_newPurchaseOrder', perm: Perm.purchasesCreate },
  },
  {
    id: 'returns',
    path: paths.debitNotes,
    label: 'purchase_tabReturns',
    docType: 'debit_note',
    add: { path: docPaths('debit_note').create, label: 'sc_newDebitNote', perm: Perm.purchasesReturn },
  },
];

/**
 * Only the details tab has a "new" command. The godowns tab depends on the `godowns` flag instead
 * of a `docType`.
 */
const itemTabs: readonly DestinationTab[] = [
  {
    id: 'details',
    path: paths.items,
    label: 'nav_itemDetails',
    add: { path: paths.itemNew, label: 'newItem', perm: Perm.itemsWrite },
  },
  { id: 'godowns', path: paths.godowns, label: 'godown_manage', godowns: true },
  { id: 'barcodes', path: paths.barcodes, label: 'nav_barcodeGenerator' },
];

/**
 * Adding a bank and adjusting cash need different permissions, so a user may get the command on
 * one tab and not on the other. Cheques have no "new" command.
 */
const cashBankTabs: readonly DestinationTab[] = [
  {
    id: 'banks',
    path: paths.cashBank,
    label: 'nav_bankAccounts',
    add: { path: paths.bankAdd, label: 'bank_add', perm: Perm.cashbankBanks },
  },
  {
    id: 'cash',
    path: paths.cashInHand,
    label: 'nav_cashInHand',
    add: { path: paths.cashAdjust, label: 'xfer_titleCashAdjust', perm: Perm.cashbankAdjust },
  },
  { id: 'cheques', path: paths.cheques, label: 'nav_cheques' },
];

/** The areas of the app. The navigation and the commands are made from them. */
export const destinations: readonly Destination[] = [
  {
    id: 'dashboard',
    path: paths.dashboard,
    label: 'dashboard',
    icon: 'home',
    shortcut: 'nav.dashboard',
    primaryOnPhone: true,
    work: true,
  },
  {
    id: 'sales',
    path: paths.sales,
    label: 'sales',
    icon: 'receipt',
    shortcut: 'nav.sales',
    primaryOnPhone: true,
    work: true,
    children: salesTabs,
  },
  {
    id: 'purchases',
    path: paths.purchases,
    label: 'purchases',
    icon: 'shopping-cart',
    shortcut: 'nav.purchases',
    primaryOnPhone: false,
    work: true,
    children: purchaseTabs,
  },
  {
    id: 'parties',
    path: paths.parties,
    label: 'parties',
    icon: 'contact',
    shortcut: 'nav.parties',
    primaryOnPhone: true,
    work: true,
  },
  {
    id: 'items',
    path: paths.items,
    label: 'items',
    icon: 'package',
    shortcut: 'nav.items',
    primaryOnPhone: true,
    children: itemTabs,
  },
  {
    id: 'reports',
    path: paths.reports,
    label: 'reports',
    icon: 'chart',
    shortcut: 'nav.reports',
    primaryOnPhone: false,
    work: true,
  },
  {
    id: 'cashbank',
    path: paths.cashBank,
    label: 'nav_cashBank',
    icon: 'landmark',
    shortcut: 'nav.cashBank',
    primaryOnPhone: false,
    work: true,
    children: cashBankTabs,
  },
  {
    id: 'accounting',
    path: paths.accounting,
    label: 'nav_accounting',
    icon: 'book-open',
    shortcut: 'nav.accounting',
    primaryOnPhone: false,
    perm: bookRights,
  },
  {
    id: 'rejections',
    path: paths.rejections,
    label: 'rejections',
    icon: 'inbox',
    shortcut: 'nav.rejections',
    primaryOnPhone: false,
  },
  {
    id: 'activity',
    path: paths.activity,
    label: 'activity',
    icon: 'history',
    shortcut: 'nav.activity',
    primaryOnPhone: false,
    work: true,
  },
  {
    id: 'users',
    path: paths.users,
    label: 'nav_users',
    icon: 'users',
    shortcut: 'nav.users',
    primaryOnPhone: false,
    perm: Perm.membersManage,
  },
  {
    id: 'settings',
    path: paths.settings,
    label: 'settings',
    icon: 'settings',
    shortcut: 'nav.settings',
    primaryOnPhone: false,
    overlay: true,
  },
];
