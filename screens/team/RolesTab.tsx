/*
 * Lists the custom roles and the default roles in two groups, each role with the number of people
 * who have it. Pressing a role only tells the `roles` model what to open; the editor is rendered
 * elsewhere and reacts to the model. Custom roles open for editing and default roles for viewing.
 */
import { useT } from '@/core/messages/useT';
import type { RolesModel } from '@/core/team/useRolesScreen';
import { Button } from '@/ui/controls/Button';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Text } from '@/ui/text/Text';
import { Divided, Group, Inset } from '../settings/blocks/Group';
import { OptionTexts } from './RoleList';
import { RoleTexts, TeamRow } from './TeamRow';

/** The company's custom roles, which can be edited, and the default roles, which can't. */
export function RolesTab({ roles }: { readonly roles: RolesModel }) {
  const t = useT();
  const { read, customRoles } = roles;
  // The error is tested before `isLoading`, so that a failed read always offers another try.
  if (read.error) return <ReadFailed error={read.error} retry={read.retry} />;
  if (read.isLoading) return <Loading />;
  // For a role with one member, the English text ends in "1 person".
  const usedBy = (count: number) => t('roles_usedBy', { count });
  // `filter(Boolean)` leaves out a missing or empty description, so the line doesn't begin with a
  // stray "·". A custom role is opened with its whole row, a default role by its role name alone.
  // The hint stands inside the first group, so its title stays visible when there are no custom
  // roles.
  return (
    <>
      <Button icon="plus" label={t('roles_new')} onPress={roles.openNew} />
      <Group title={t('roles_custom')}>
        <Divided>
          {customRoles.length === 0 && (
            <Inset>
              <Text variant="muted">{t('roles_emptyCustom')}</Text>
            </Inset>
          )}
          {customRoles.map((role) => (
            <TeamRow key={role.id} opens onPress={() => roles.openEdit(role)}>
              <RoleTexts
                title={role.name}
                about={[role.description, usedBy(role.memberCount)].filter(Boolean).join(' · ')}
              />
            </TeamRow>
          ))}
        </Divided>
      </Group>
      <Group title={t('roles_default')}>
        <Divided>
          {roles.systemRoles.map((option) => (
            <TeamRow key={option.value} opens onPress={() => roles.openView(option.choice.role)}>
              <OptionTexts option={option} />
              <Text variant="caption">{usedBy(option.memberCount)}</Text>
            </TeamRow>
          ))}
        </Divided>
      </Group>
      <Text variant="caption">{t('roles_ownerOnly')}</Text>
    </>
  );
}
