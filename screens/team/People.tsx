/*
 * Lists the members with their role badges and opens the sheets for adding, changing or removing
 * one. The data and the actions come from the `users` model; only which sheet is open is kept
 * here. Pressing a row stores that member in `chosen`, which opens `MemberSheets`, and closing the
 * sheet sets it back to null. The sheets are rendered beside the list, so they don't vanish when
 * the list gives way to a loading or error state.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { MemberRow } from '@/core/team/members';
import type { UsersModel } from '@/core/team/useUsersScreen';
import { useLayoutClass } from '@/core/theme/accessors';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { Loading } from '@/ui/page/PageStates';
import { StatusBadge } from '@/ui/text/StatusBadge';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { Divided, Group } from '../settings/blocks/Group';
import { RetryNote } from '../shared/page/RetryNote';
import { AddUserSheet } from './AddUserSheet';
import { Invitations } from './Invitations';
import { MemberSheets } from './MemberSheets';
import { Avatar, TeamRow, teamRowStyles } from './TeamRow';

/**
 * `cut` may shrink and `you` may not, so a long name is shortened while the mark on the user's own
 * row stays whole. `beside` keeps a long role from taking more than 45% of the row.
 */
const peopleStyles = themed(({ colors, space }) => ({
  name: { flexDirection: 'row', gap: space[1] },
  cut: { flexShrink: 1 },
  you: { flexShrink: 0, color: colors.textMuted },
  below: { paddingTop: space[1] },
  beside: { maxWidth: '45%' },
}));

interface PersonProps {
  readonly member: MemberRow;
  readonly role: string;
  readonly onPress: () => void;
}

/**
 * `editable` controls both the press and the arrow, so a row that can't be changed doesn't look as
 * if it opened something.
 */
function Person({ member: { name, email, isOwner, isYou, editable }, role, onPress }: PersonProps) {
  const styles = useStyles(peopleStyles);
  const row = useStyles(teamRowStyles);
  const t = useT();
  // On a phone a role such as "CA / Accountant (edit access)" would leave no room for the name.
  const narrow = useLayoutClass() === 'compact';
  // One element with two possible places: below the email address in a narrow window, otherwise to
  // the right of the texts.
  const badge = (
    <View style={narrow ? styles.below : styles.beside}>
      <StatusBadge tone={isOwner ? 'primary' : 'neutral'} label={role} lines={1} />
    </View>
  );
  // The avatar's letter is taken with `[...name]`, which splits by whole characters, so an emoji
  // stored as two code units isn't cut in half. An empty name gives undefined, hence the `?.`.
  return (
    <TeamRow
      accessibilityLabel={`${name}, ${role}`}
      disabled={!editable}
      opens={editable}
      before={<Avatar letter={[...name][0]?.toUpperCase()} />}
      after={!narrow && badge}
      onPress={onPress}
    >
      <View style={styles.name}>
        <Text numberOfLines={1} style={[row.title, styles.cut]}>
          {name}
        </Text>
        {isYou && <Text style={styles.you}>{`· ${t('users_you')}`}</Text>}
      </View>
      <Text variant="caption" numberOfLines={1}>
        {email}
      </Text>
      {narrow && badge}
    </TeamRow>
  );
}

/** The company's members with their roles, and its open invitations. */
export function People({ users }: { readonly users: UsersModel }) {
  const t = useT();
  const [adding, setAdding] = useState(false);
  // The row as it was when pressed. It isn't looked up again in `members`, so a reload doesn't
  // change what an open sheet shows.
  const [chosen, choose] = useState<MemberRow | null>(null);
  const { members, offline, loadError } = users;

  function list() {
    // Checked before `isLoading`, so an offline user sees the note with a retry rather than an
    // endless loading state.
    if (offline || loadError) return <RetryNote error={loadError} offline={t('users_online')} retry={users.retry} />;
    if (users.isLoading) return <Loading />;
    // The hint for an empty team also requires that the invitations could be read. After an error,
    // an empty `pending` doesn't prove that nobody was invited.
    return (
      <>
        <Button icon="plus" label={t('users_add')} onPress={() => setAdding(true)} />
        <Group title={t('users_count', { count: members.length })}>
          <Divided>
            {members.map((member) => (
              <Person
                key={member.userId}
                member={member}
                role={users.roles.labelOf(member.choice)}
                onPress={() => choose(member)}
              />
            ))}
          </Divided>
        </Group>
        {members.length <= 1 && users.pending.length === 0 && !users.pendingError && (
          <Group>
            <EmptyState icon="users" title={t('users_emptyTitle')} body={t('users_emptyBody')} />
          </Group>
        )}
        <Invitations users={users} />
      </>
    );
  }

  // `AddUserSheet` exists only while it is open. `MemberSheets` stays mounted, because its
  // question about removal has to outlast `chosen`.
  return (
    <>
      {list()}
      {adding && <AddUserSheet users={users} onClose={() => setAdding(false)} />}
      <MemberSheets users={users} member={chosen} onClose={() => choose(null)} />
    </>
  );
}
