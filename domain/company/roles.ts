import { productRoleTemplates } from './editionPermissions';
import { allPermissions, OWNER_ONLY, Perm } from './permissions';

/** The system roles. A member may also hold "custom", a role that the company defined. */
export const Role = {
  owner: 'owner',
  secondaryAdmin: 'secondary_admin',
  salesman: 'salesman',
  biller: 'biller',
  billerSalesman: 'biller_salesman',
  fieldSalesman: 'field_salesman',
  stockKeeper: 'stock_keeper',
  accountant: 'accountant',
  accountantEdit: 'accountant_edit',
} as const;
export type Role = (typeof Role)[keyof typeof Role];

export const roleOrder: readonly Role[] = [
  Role.owner,
  Role.secondaryAdmin,
  Role.biller,
  Role.salesman,
  Role.billerSalesman,
  Role.fieldSalesman,
  Role.stockKeeper,
  Role.accountant,
  Role.accountantEdit,
];

/** Role names of older versions, with the system role that replaced each. Read a stored name with `normalizeRole`. */
export const legacyRoleMap: Readonly<Record<string, Role>> = {
  admin: Role.secondaryAdmin,
  accountant: Role.accountantEdit,
  staff: Role.billerSalesman,
  viewer: Role.accountant,
};

export const roleTemplates = productRoleTemplates;

const sellerPermissions = [Perm.salesReturn, Perm.paymentsIn, Perm.partiesWrite, Perm.reportsOwnSales, Perm.print];
const viewerPermissions = [
  Perm.costView,
  Perm.reportsView,
  Perm.reportsOwnSales,
  Perm.reportsStock,
  Perm.reportsExport,
  Perm.print,
  Perm.assistantUse,
];

const permissionsOfRole: ReadonlyMap<string, readonly string[]> = new Map<Role, readonly string[]>([
  [Role.owner, allPermissions],
  [Role.secondaryAdmin, allPermissions.filter((key) => !OWNER_ONLY.includes(key))],
  [Role.biller, [Perm.salesInvoice, ...sellerPermissions]],
  [Role.salesman, [Perm.salesEstimate, ...sellerPermissions]],
  [Role.billerSalesman, [Perm.salesInvoice, Perm.salesEstimate, ...sellerPermissions]],
  [Role.fieldSalesman, [Perm.salesEstimate, ...sellerPermissions]],
  [
    Role.stockKeeper,
    [
      Perm.purchasesCreate,
      Perm.purchasesReturn,
      Perm.itemsWrite,
      Perm.stockAdjust,
      Perm.costView,
      Perm.reportsStock,
      Perm.print,
    ],
  ],
  [Role.accountant, viewerPermissions],
  [
    Role.accountantEdit,
    [
      Perm.salesInvoice,
      Perm.salesEstimate,
      Perm.salesCancel,
      Perm.salesAmend,
      Perm.salesReturn,
      Perm.paymentsIn,
      Perm.purchasesCreate,
      Perm.purchasesCancel,
      Perm.purchasesAmend,
      Perm.purchasesReturn,
      Perm.paymentsOut,
      Perm.expensesWrite,
      Perm.partiesWrite,
      Perm.ledgerJournal,
      Perm.periodsLock,
      Perm.cashbankBanks,
      Perm.cashbankTransfer,
      Perm.cashbankAdjust,
      ...viewerPermissions,
    ],
  ],
]);

export function isSystemRole(role: string): role is Role {
  return permissionsOfRole.has(role);
}

/**
 * Converts a stored role name to the current one. "accountant" is both an old and a current name, and counts as the
 * current one.
 */
export function normalizeRole(name: string): string {
  if (isSystemRole(name) || !Object.hasOwn(legacyRoleMap, name)) return name;
  return legacyRoleMap[name] ?? name;
}

/** Permissions of a system role. Empty for any other name. */
export function systemRolePermissions(role: string): Set<string> {
  return new Set(permissionsOfRole.get(role));
}

/** The given keys that a custom role may hold, without duplicates and in the order of `allPermissions`. */
export function normalizeCustomPermissions(keys: readonly string[]): string[] {
  const listed = new Set(keys);
  return allPermissions.filter((key) => listed.has(key) && !OWNER_ONLY.includes(key));
}

export function customRolePermissions(keys: readonly string[]): Set<string> {
  return new Set(normalizeCustomPermissions(keys));
}

export function memberPermissions(role: string, customKeys: readonly string[] | null): Set<string> {
  return role === 'custom' ? customRolePermissions(customKeys ?? []) : systemRolePermissions(role);
}

/** For system roles only. Use `memberPermissions` for custom roles. */
export function hasPermission(role: string, key: string): boolean {
  return permissionsOfRole.get(role)?.includes(key) ?? false;
}
