/*
 * Lists the open invitations of a team, with buttons to send one again or withdraw it. The list
 * and its load error come from `users`, which also carries out both actions. Each result goes to
 * `tell`, whether it succeeded or not, and the row itself keeps only the progress of its two
 * actions.
 */
import { View } from 'react-native';
import type { Invitation } from '@/core/api/team';
import { useT } from '@/core/messages/useT';
import { choiceOf } from '@/core/team/roleChoice';
import type { UsersModel } from '@/core/team/useUsersScreen';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Divided, Group, Inset } from '../settings/blocks/Group';
import { RetryNote } from '../shared/page/RetryNote';
import { Avatar } from './TeamRow';
import { useTell } from './useTell';

const invitationStyles = themed(({ fontWeight, space }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: space[3] },
  texts: { flex: 1 },
  email: { fontWeight: fontWeight.medium },
}));

/**
 * A component of its own, so that the hooks below exist once per invitation and a busy button
 * affects just its own row. The key on the invitation's id keeps that state with the right
 * invitation when the list changes.
 */
function Invited({ users, invitation }: { readonly users: UsersModel; readonly invitation: Invitation }) {
  const styles = useStyles(invitationStyles);
  const t = useT();
  const tell = useTell();
  // The result is passed on unchecked: `tell` gets the outcome along with the text for success.
  const resending = useAction(async () => tell(await users.resend(invitation), t('users_resent')));
  const revoking = useAction(async () => tell(await users.revoke(invitation), t('users_revoked')));
  return (
    <Inset>
      <View style={styles.line}>
        <Avatar icon="mail" muted />
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.email}>
            {invitation.email}
          </Text>
          <Text variant="caption">{users.roles.labelOf(choiceOf(invitation))}</Text>
        </View>
      </View>
      <Wrap>
        <Button
          variant="secondary"
          icon="refresh"
          label={t('users_resend')}
          busy={resending.busy}
          onPress={() => void resending.run()}
        />
        <Button
          variant="ghost"
          icon="x"
          label={t('users_revoke')}
          busy={revoking.busy}
          onPress={() => void revoking.run()}
        />
      </Wrap>
    </Inset>
  );
}

/** Invitations that have not been accepted yet. */
export function Invitations({ users }: { readonly users: UsersModel }) {
  const t = useT();
  const { pending, pendingError } = users;
  // An empty list hides the whole group, unless loading failed. Then the group must still appear,
  // because it holds the retry button.
  if (pending.length === 0 && !pendingError) return null;
  // The error and the list don't exclude each other: invitations already at hand stay visible
  // below the retry note. The caption about mail needs at least one invitation, so it is absent
  // when there is only an error.
  return (
    <Group title={t('users_pending')}>
      {pending.length > 0 && (
        <Inset>
          <Text variant="caption">{t('auth_noMail', { what: 'link' })}</Text>
        </Inset>
      )}
      <Divided>
        {pendingError && (
          <Inset>
            <RetryNote error={pendingError} retry={users.retry} />
          </Inset>
        )}
        {pending.map((invitation) => (
          <Invited key={invitation.id} users={users} invitation={invitation} />
        ))}
      </Divided>
    </Group>
  );
}
