import { useQuery } from '@tanstack/react-query';
import { useRef } from 'react';
import { ApiError } from '../api/errors';
import type { InvitationPreview } from '../api/team';
import { toUserError } from '../api/userError';
import { useApi, useSession } from '../app/accessors';
import { useCoreInternal } from '../app/coreContext';
import { useSubmission } from '../forms/submission';
import { type PlainMessageId, type T, useT } from '../messages/useT';
import { mayDropUnsaved } from '../navigation/leaveQuestions';
import { roleLabel } from '../team/teamLabels';

interface Offer {
  readonly companyName: string;
  readonly roleLabel: string;
  /** The email address that was invited. */
  readonly email: string;
}

/** What the page of an invitation link shows. */
export type InvitationState =
  | { readonly kind: 'loading' }
  | { readonly kind: 'invalid'; readonly message: PlainMessageId }
  | ({ readonly kind: 'signedOut' | 'ready' } & Offer)
  | ({ readonly kind: 'wrongAccount'; readonly signedInAs: string } & Offer);

const reasons: Partial<Record<PlainMessageId, PlainMessageId>> = {
  err_inviteExpired: 'invite_expired',
  err_network: 'err_network',
};

function stateOf(preview: InvitationPreview, userEmail: string | null, t: T): InvitationState {
  const { companyName, email, role, roleName } = preview;
  const offer = { companyName, email, roleLabel: (role === 'custom' && roleName) || t(roleLabel(role)) };
  if (userEmail === null) return { kind: 'signedOut', ...offer };
  if (userEmail.toLowerCase() === email.toLowerCase()) return { kind: 'ready', ...offer };
  return { kind: 'wrongAccount', signedInAs: userEmail, ...offer };
}

interface InvitationOptions {
  /** `companyId` is null if the user has several companies with the name of the one that was joined. */
  readonly onJoined: (companyId: string | null, companyName: string) => void;
}

/** Loads the invitation of a link, and lets the user join if it was sent to their email address. */
export function useInvitation(token: string, { onJoined }: InvitationOptions) {
  const api = useApi();
  const t = useT();
  const userEmail = useSession(({ status, me }) => (status === 'signedIn' && me ? me.user.email : null));
  const { session } = useCoreInternal();
  const { busy, error, run } = useSubmission();
  /**
   * The company that the user has joined on this page. From then on, the invitation must not be loaded or accepted
   * again.
   */
  const joined = useRef<{ readonly companyId: string | null } | null>(null);
  const preview = useQuery({
    queryKey: ['invite', token],
    queryFn: () => api.previewInvitation(token),
    retry: false,
    // Signing out empties the query cache. The page keeps showing the invitation until it is loaded again.
    placeholderData: (previous, query) => (query?.queryKey[1] === token ? previous : undefined),
    enabled: () => joined.current === null,
  });

  const failure = preview.error && toUserError(preview.error).message;
  let state: InvitationState = { kind: 'loading' };
  // The query is repeated in the background. If it fails for lack of a network, the first answer still holds.
  if (preview.data && (!failure || failure === 'err_network')) state = stateOf(preview.data, userEmail, t);
  else if (failure) state = { kind: 'invalid', message: reasons[failure] ?? 'invite_notFound' };

  /**
   * Finds the company if the user is a member already, e.g. because an earlier answer was lost. Throws any other
   * refusal.
   */
  async function companyOfMember(companyName: string, refusal: unknown): Promise<{ companyId: string | null }> {
    if (!(refusal instanceof ApiError) || refusal.code !== 'ALREADY_MEMBER') throw refusal;
    await session.getState().refreshMe();
    const memberships = session.getState().me?.memberships ?? [];
    const [found, other] = memberships.filter((membership) => membership.companyName === companyName);
    if (!found) throw refusal;
    return { companyId: other ? null : found.companyId };
  }

  return {
    state,
    busy,
    error,
    async accept() {
      if (state.kind !== 'ready' || !(await mayDropUnsaved())) return;
      const { companyName } = state;
      const acceptOnce = () => api.acceptInvitation(token).catch((refusal) => companyOfMember(companyName, refusal));
      const join = async () => {
        joined.current ??= await acceptOnce();
        await session.getState().refreshMe();
        return joined.current;
      };
      await run(join, ({ companyId }) => onJoined(companyId, companyName));
    },
  };
}
