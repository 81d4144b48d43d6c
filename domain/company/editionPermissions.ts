export interface PermissionGroup {
  readonly key: string;
  readonly permissions: readonly string[];
}

/** What an edition adds to the permissions and roles of the app. The main edition adds nothing. */
export const productPermissionKeys: readonly string[] = [];
export const productPermissionGroupKeys: readonly string[] = [];
export const productPermissionGroups: readonly PermissionGroup[] = [];
export const productOwnerOnly: readonly string[] = [];

interface RoleTemplate {
  readonly name: string;
  readonly permissions: readonly string[];
}
export const productRoleTemplates: readonly RoleTemplate[] = [];
