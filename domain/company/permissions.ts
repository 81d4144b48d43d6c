/*
 * Defines the permission keys and sorts them into groups, from which the flat list of all
 * permissions is derived. The roles build on that list: the owner holds all of it, and a custom
 * role can hold only keys that are in it and not reserved for the owner. An edition of the app can
 * add groups and reserved keys, and these are merged in here.
 */
import { type PermissionGroup, productOwnerOnly, productPermissionGroups } from './editionPermissions';

/** The permission keys. They are stored with custom roles and exchanged with the server. */
export const Perm = {
  salesInvoice: 'sales.invoice',
  salesEstimate: 'sales.estimate',
  salesCancel: 'sales.cancel',
  salesAmend: 'sales.amend',
  salesReturn: 'sales.return',
  paymentsIn: 'payments.in',
  purchasesCreate: 'purchases.create',
  purchasesCancel: 'purchases.cancel',
  purchasesAmend: 'purchases.amend',
  purchasesReturn: 'purchases.return',
  paymentsOut: 'payments.out',
  expensesWrite: 'expenses.write',
  itemsWrite: 'items.write',
  stockAdjust: 'stock.adjust',
  partiesWrite: 'parties.write',
  loyaltyAdjust: 'loyalty.adjust',
  costView: 'prices.cost.view',
  ledgerJournal: 'ledger.journal',
  periodsLock: 'periods.lock',
  cashbankBanks: 'cashbank.banks',
  cashbankTransfer: 'cashbank.transfer',
  cashbankAdjust: 'cashbank.adjust',
  reportsView: 'reports.view',
  reportsOwnSales: 'reports.own_sales',
  reportsStock: 'reports.stock',
  reportsExport: 'reports.export',
  print: 'print',
  assistantUse: 'assistant.use',
  settingsManage: 'settings.manage',
  membersManage: 'members.manage',
  branchesManage: 'branches.manage',
  activityViewAll: 'activity.view_all',
  companyManage: 'company.manage',
} as const;
/**
 * Covers only the keys above. Keys that an edition adds are plain strings, which is why the
 * combined lists are typed as strings.
 */
export type Perm = (typeof Perm)[keyof typeof Perm];

/**
 * A new key must also be added to a group. Otherwise it is missing from `allPermissions`, so the
 * owner does not get it and custom roles drop it. The order counts too: a custom role stored as
 * "reports.view", "sales.invoice" is normalized to "sales.invoice", "reports.view", because sales
 * come first. Groups of an edition follow at the end.
 */
export const permissionGroups: readonly PermissionGroup[] = [
  {
    key: 'sales',
    permissions: [
      Perm.salesInvoice,
      Perm.salesEstimate,
      Perm.salesCancel,
      Perm.salesAmend,
      Perm.salesReturn,
      Perm.paymentsIn,
    ],
  },
  {
    key: 'purchases',
    permissions: [
      Perm.purchasesCreate,
      Perm.purchasesCancel,
      Perm.purchasesAmend,
      Perm.purchasesReturn,
      Perm.paymentsOut,
      Perm.expensesWrite,
    ],
  },
  { key: 'items', permissions: [Perm.itemsWrite, Perm.stockAdjust] },
  { key: 'parties', permissions: [Perm.partiesWrite, Perm.loyaltyAdjust] },
  { key: 'accounts', permissions: [Perm.costView, Perm.ledgerJournal, Perm.periodsLock] },
  { key: 'cashbank', permissions: [Perm.cashbankBanks, Perm.cashbankTransfer, Perm.cashbankAdjust] },
  {
    key: 'reports',
    permissions: [
      Perm.reportsView,
      Perm.reportsOwnSales,
      Perm.reportsStock,
      Perm.reportsExport,
      Perm.print,
      Perm.assistantUse,
    ],
  },
  {
    key: 'company',
    permissions: [
      Perm.settingsManage,
      Perm.membersManage,
      Perm.branchesManage,
      Perm.activityViewAll,
      Perm.companyManage,
    ],
  },
  ...productPermissionGroups,
];

/** Either of these permissions opens the chart of accounts with its balances. */
export const bookRights: readonly Perm[] = [Perm.reportsView, Perm.ledgerJournal];

/** All permission keys, in the order in which custom roles are shown and saved. */
export const allPermissions: readonly string[] = permissionGroups.flatMap((group) => group.permissions);

/** Permissions that only the owner can hold. If a stored custom role lists one, it is ignored. */
export const OWNER_ONLY: readonly string[] = [Perm.companyManage, ...productOwnerOnly];
