export interface PermissionGroup {
  readonly key: string;
  readonly permissions: readonly string[];
}

/** Permissions and roles that an edition of the app adds. The main edition adds none. */
export const productPermissionKeys: readonly string[] = [];
export const productPermissionGroupKeys: readonly string[] = [];
export const productPermissionGroups: readonly PermissionGroup[] = [];
export const productOwnerOnly: readonly string[] = [];

interface RoleTemplate {
  readonly name: string;
  readonly permissions: readonly string[];
}
export const productRoleTemplates: readonly RoleTemplate[] = [];
