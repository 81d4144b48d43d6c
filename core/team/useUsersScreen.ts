/*
 * Loads members and open invitations with two separate queries and offers the actions that change
 * them. Each action goes through one helper, which checks the permission, calls the service and
 * then marks both lists as stale so that they load again. The roles to choose from come from
 * synced data instead, and inviting is left to useAddUser, which gets the same reload function.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { retryUnlessOffline, serviceFailure } from '../api/serviceReads';
import type { Invitation } from '../api/team';
import { useApi, useSession } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { useAddUser } from './addUser';
import { memberRows, membersKey, useMembers } from './members';
import { decodeChoice } from './roleChoice';
import { useRoleOptions } from './roleOptions';
import { useCanManageUsers, useTeamAction } from './teamAction';

export type UsersModel = ReturnType<typeof useUsersScreen>;

/** The company's members and open invitations, loaded from the service. */
export function useUsersScreen() {
  const api = useApi();
  const client = useQueryClient();
  const { companyId, membership } = useCompanyData();
  const signedInId = useSession(({ me }) => me?.user.id ?? '');
  // Without the permission neither query runs, and the actions below are refused as well.
  const enabled = useCanManageUsers();
  const { run } = useTeamAction();
  const members = useMembers(enabled);
  const invitationsKey = ['invitations', companyId];
  const invitations = useQuery({
    queryKey: invitationsKey,
    queryFn: () => api.listInvitations(companyId),
    enabled,
    retry: retryUnlessOffline,
  });

  /**
   * Loads the lists of members and invitations again after an action. Never throws: the action has succeeded even if a
   * list cannot be loaded. That list then shows its own error.
   */
  const reload = () =>
    Promise.all([membersKey(companyId), invitationsKey].map((queryKey) => client.invalidateQueries({ queryKey })));
  // The reload is part of the work, so the result arrives after the lists in use were fetched
  // again. If the call fails, nothing is reloaded.
  const change = (call: () => Promise<unknown>) => run(() => call().then(reload));

  // The failures are kept apart, so an error of the invitations does not hide the members. After
  // an error the invitations show as empty, while members that were loaded before stay visible.
  const [ofMembers, ofInvitations] = [serviceFailure(members.error), serviceFailure(invitations.error)];
  const offline = ofMembers.offline || ofInvitations.offline;
  // A disabled query stays pending, so isLoading also asks for the permission. Otherwise a user
  // without it would see the screen loading forever.
  return {
    companyName: membership.companyName,
    isLoading: enabled && (members.isPending || invitations.isPending),
    offline,
    loadError: offline ? null : ofMembers.error,
    pendingError: ofInvitations.error,
    retry: () => void reload(),
    members: memberRows(members.data ?? [], signedInId),
    pending: (!invitations.error && invitations.data) || [],
    roles: useRoleOptions(),
    invite: useAddUser(reload),
    // Takes the text from a picker: "custom:r7" is sent as role "custom" with the id "r7", any
    // text without the prefix as a system role.
    changeRole: (userId: string, value: string) =>
      change(() => api.updateMemberRole(companyId, userId, decodeChoice(value))),
    remove: (userId: string) => change(() => api.removeMember(companyId, userId)),
    resend: ({ id }: Pick<Invitation, 'id'>) => change(() => api.resendInvitation(companyId, id)),
    revoke: ({ id }: Pick<Invitation, 'id'>) => change(() => api.revokeInvitation(companyId, id)),
  };
}
