/** The device that a user signs in on. */
export interface DeviceInfo {
  readonly deviceId: string;
  readonly platform: string;
  readonly name: string;
  readonly appVersion?: string;
}

export function deviceToWire(device: DeviceInfo) {
  return {
    device_id: device.deviceId,
    platform: device.platform,
    name: device.name,
    app_version: device.appVersion,
  };
}

export interface TokenPair {
  readonly accessToken: string;
  readonly refreshToken: string;
  readonly expiresIn: number;
}

export interface WireTokens {
  readonly access_token: string;
  readonly refresh_token: string;
  readonly expires_in: number;
}

export function toTokenPair(wire: WireTokens): TokenPair {
  return { accessToken: wire.access_token, refreshToken: wire.refresh_token, expiresIn: wire.expires_in };
}

export type AccountType = 'seller' | 'ca';

export interface User {
  readonly id: string;
  readonly email: string;
  readonly name: string;
  readonly accountType: string;
}

/** A company that the user is a member of. */
export interface Membership {
  readonly orgId: string;
  readonly companyId: string;
  readonly companyName: string;
  readonly role: string;
  readonly customRoleId?: string;
}

/** The signed-in user and their companies. */
export interface Me {
  readonly user: User;
  readonly memberships: readonly Membership[];
}

interface WireMembership {
  readonly org_id: string;
  readonly company_id: string;
  readonly company_name: string;
  readonly role: string;
  readonly custom_role_id?: string | null;
}

export interface WireMe {
  readonly user: { readonly id: string; readonly email: string; readonly name: string; readonly account_type: string };
  readonly memberships: readonly WireMembership[];
}

/** Returns an object whose only field is `key`, or an empty object if the service sent no value. */
export function optionalText<Key extends string>(key: Key, value: string | null | undefined) {
  return (value ? { [key]: value } : {}) as { readonly [key in Key]?: string };
}

export function toMe({ user, memberships }: WireMe): Me {
  return {
    user: { id: user.id, email: user.email, name: user.name, accountType: user.account_type },
    memberships: memberships.map((wire) => ({
      orgId: wire.org_id,
      companyId: wire.company_id,
      companyName: wire.company_name,
      role: wire.role,
      ...optionalText('customRoleId', wire.custom_role_id),
    })),
  };
}
