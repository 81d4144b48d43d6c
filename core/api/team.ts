import { apiPath } from './apiPath';
import type { ApiClient } from './client';
import { optionalText } from './records';

export interface Member {
  readonly userId: string;
  readonly companyId: string;
  readonly email: string;
  readonly name: string;
  readonly role: string;
  readonly joinedAt: Date;
  readonly customRoleId?: string;
}

interface WireMember {
  readonly user_id: string;
  readonly company_id: string;
  readonly email: string;
  readonly name: string;
  readonly role: string;
  readonly created_at: string;
  readonly custom_role_id?: string | null;
}

export const toMember = (wire: WireMember): Member => ({
  userId: wire.user_id,
  companyId: wire.company_id,
  email: wire.email,
  name: wire.name,
  role: wire.role,
  joinedAt: new Date(wire.created_at),
  ...optionalText('customRoleId', wire.custom_role_id),
});

export interface Invitation {
  readonly id: string;
  readonly email: string;
  readonly role: string;
  readonly expiresAt: Date;
  readonly createdAt: Date;
  readonly customRoleId?: string;
}

interface WireInvitation {
  readonly id: string;
  readonly email: string;
  readonly role: string;
  readonly expires_at: string;
  readonly created_at: string;
  readonly custom_role_id?: string | null;
}

export const toInvitation = (wire: WireInvitation): Invitation => ({
  id: wire.id,
  email: wire.email,
  role: wire.role,
  expiresAt: new Date(wire.expires_at),
  createdAt: new Date(wire.created_at),
  ...optionalText('customRoleId', wire.custom_role_id),
});

/** What an invitation link shows before the user joins. */
export interface InvitationPreview {
  readonly companyName: string;
  readonly email: string;
  readonly role: string;
  readonly expiresAt: Date;
  readonly roleName?: string;
}

interface WirePreview {
  readonly company_name: string;
  readonly email: string;
  readonly role: string;
  readonly expires_at: string;
  readonly role_name?: string | null;
}

export interface CustomRole {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly permissions: readonly string[];
  readonly basedOn: string;
  readonly updatedAt: Date;
}

interface WireCustomRole {
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly permissions: readonly string[];
  readonly based_on: string;
  readonly updated_at: string;
}

export const toCustomRole = (wire: WireCustomRole): CustomRole => ({
  id: wire.id,
  name: wire.name,
  description: wire.description,
  permissions: wire.permissions,
  basedOn: wire.based_on,
  updatedAt: new Date(wire.updated_at),
});

/** A built-in role, or "custom" with the id of one of the company's own roles. */
interface RoleChoice {
  readonly role: string;
  readonly customRoleId?: string | null;
}

const roleChoice = ({ role, customRoleId }: RoleChoice) => ({ role, custom_role_id: customRoleId || undefined });

interface RoleInput {
  readonly name: string;
  readonly permissions: readonly string[];
  readonly description?: string;
  readonly basedOn?: string | null;
}

export const roleBody = ({ name, permissions, description, basedOn }: RoleInput) => ({
  name,
  permissions,
  description,
  based_on: basedOn || undefined,
});

/** Calls for members, invitations and roles. */
export const teamCalls = (client: ApiClient) => ({
  async listMembers(companyId: string) {
    const call = { method: 'GET', path: apiPath`/v1/companies/${companyId}/members` } as const;
    return (await client.request<WireMember[]>(call)).map(toMember);
  },

  async addMember(companyId: string, member: RoleChoice & { email: string; name: string; password: string }) {
    const { email, name, password } = member;
    const reply = await client.request<{ member: WireMember; existing_login: boolean }>({
      method: 'POST',
      path: apiPath`/v1/companies/${companyId}/members`,
      body: { email, name, password, ...roleChoice(member) },
    });
    return { member: toMember(reply.member), existingLogin: reply.existing_login };
  },

  async updateMemberRole(companyId: string, userId: string, choice: RoleChoice) {
    const body = roleChoice(choice);
    return toMember(
      await client.request({ method: 'PATCH', path: apiPath`/v1/companies/${companyId}/members/${userId}`, body }),
    );
  },

  async removeMember(companyId: string, userId: string) {
    await client.request({ method: 'DELETE', path: apiPath`/v1/companies/${companyId}/members/${userId}` });
  },

  async listInvitations(companyId: string) {
    const call = { method: 'GET', path: apiPath`/v1/companies/${companyId}/invitations` } as const;
    return (await client.request<WireInvitation[]>(call)).map(toInvitation);
  },

  async inviteMember(companyId: string, invitation: RoleChoice & { email: string }) {
    const body = { email: invitation.email, ...roleChoice(invitation) };
    return toInvitation(
      await client.request({ method: 'POST', path: apiPath`/v1/companies/${companyId}/invitations`, body }),
    );
  },

  async revokeInvitation(companyId: string, invitationId: string) {
    await client.request({ method: 'DELETE', path: apiPath`/v1/companies/${companyId}/invitations/${invitationId}` });
  },

  async resendInvitation(companyId: string, invitationId: string) {
    const resend = apiPath`/v1/companies/${companyId}/invitations/${invitationId}/resend`;
    return toInvitation(await client.request({ method: 'POST', path: resend }));
  },

  async previewInvitation(token: string): Promise<InvitationPreview> {
    const call = { method: 'GET', path: apiPath`/v1/invitations/${token}`, public: true } as const;
    const wire = await client.request<WirePreview>(call);
    return {
      companyName: wire.company_name,
      email: wire.email,
      role: wire.role,
      expiresAt: new Date(wire.expires_at),
      ...optionalText('roleName', wire.role_name),
    };
  },

  async acceptInvitation(token: string) {
    return toMember(await client.request({ method: 'POST', path: apiPath`/v1/invitations/${token}/accept` }));
  },

  async createRole(companyId: string, role: RoleInput) {
    const body = roleBody(role);
    return toCustomRole(
      await client.request({ method: 'POST', path: apiPath`/v1/companies/${companyId}/roles`, body }),
    );
  },

  async updateRole(companyId: string, roleId: string, role: RoleInput) {
    const body = roleBody(role);
    return toCustomRole(
      await client.request({ method: 'PATCH', path: apiPath`/v1/companies/${companyId}/roles/${roleId}`, body }),
    );
  },

  async deleteRole(companyId: string, roleId: string) {
    await client.request({ method: 'DELETE', path: apiPath`/v1/companies/${companyId}/roles/${roleId}` });
  },
});
