/*
 * Collects a name, email address, first password and role, and sends them to create a user. The
 * entries, their errors and the sending belong to `users.invite`; the sheet decides what to tell
 * the user and when to close. If the address turns out to have a login, `invite.taken` holds it,
 * and a second button appears that sends an invitation through `invite.offer`. On success either
 * path closes the sheet, and on failure it stays open with the entries in place.
 */
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { UsersModel } from '@/core/team/useUsersScreen';
import { useAction } from '@/features/shared/editing/useAction';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { Text } from '@/ui/text/Text';
import { PasswordField } from '../auth/PasswordField';
import { RoleList } from './RoleList';
import { TeamSheet } from './TeamSheet';
import { useTell } from './useTell';

/**
 * Errors that the form shows at its own fields. A message missing from this list is told
 * separately, so add one here only if a field displays it.
 */
const shownByFields: readonly PlainMessageId[] = [
  'err_nameRequired',
  'err_emailInvalid',
  'err_weakPassword',
  'err_emailTaken',
];

/**
 * Adds a user with a first password. If the email address already has a login, offers to send an invitation instead.
 */
export function AddUserSheet({ users, onClose }: { readonly users: UsersModel; readonly onClose: () => void }) {
  const t = useT();
  const tell = useTell();
  const { invite } = users;
  const errorOf = (message: PlainMessageId | null) => (message ? t(message) : undefined);
  // A failure returns before `onClose`, so the user can correct the entries. It is told here only
  // if no field shows it, which avoids saying the same thing twice.
  const adding = useAction(async () => {
    const result = await invite.send();
    if (!result.ok) return shownByFields.includes(result.error.message) ? undefined : tell(result, '');
    onClose();
    const { email, name, existingLogin } = result;
    // An address that already had a login gets a different message, which names the email address
    // instead of the typed name.
    tell(result, existingLogin ? t('users_linked', { email }) : t('users_added', { name }));
  });
  const add = () => void adding.run();
  const inviting = useAction(async () => {
    // Read before the offer is sent, so that the message names the address the button was shown
    // for, even if the form changes meanwhile.
    const email = invite.taken;
    const result = await invite.offer();
    if (result.ok) onClose();
    // Runs after success and failure alike, since the result itself says which one to report. Only
    // success closes the sheet.
    tell(result, t('users_invited', { email }));
  });
  // An empty `invite.taken` means that no login was found. Otherwise it marks the email field as
  // invalid, puts its own message before `emailError`, and brings up the invitation button. That
  // button shows the progress of `inviting`, while the footer button follows `invite.busy`.
  return (
    <TeamSheet
      title={t('users_addTitle')}
      onClose={onClose}
      unsaved={invite.isTyped}
      busy={invite.busy}
      refusals={invite.attempts}
      footer={<Button icon="plus" label={t('users_add')} busy={invite.busy} onPress={add} />}
    >
      <Text variant="muted">{t('users_addHint')}</Text>
      <FieldWithHelp label={t('users_name')} error={errorOf(invite.nameError)}>
        <Input
          value={invite.name}
          onChangeText={invite.setName}
          invalid={invite.nameError !== null}
          autoCapitalize="words"
          autoComplete="off"
        />
      </FieldWithHelp>
      <FieldWithHelp label={t('users_email')} error={invite.taken ? t('users_hasLogin') : errorOf(invite.emailError)}>
        <Input
          value={invite.email}
          onChangeText={invite.setEmail}
          invalid={invite.emailError !== null || invite.taken !== ''}
          placeholder={t('users_emailPlaceholder')}
          keyboardType="email-address"
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
        />
      </FieldWithHelp>
      {invite.taken !== '' && (
        <Button
          variant="secondary"
          icon="mail"
          label={t('users_invite')}
          busy={inviting.busy}
          onPress={() => void inviting.run()}
        />
      )}
      <FieldWithHelp label={t('users_password')} hint={t('users_passwordHint')} error={errorOf(invite.passwordError)}>
        {/* No `onSubmit`: the return key would submit the form before the user has chosen a role. */}
        <PasswordField
          newPassword
          value={invite.password}
          onChange={invite.setPassword}
          invalid={invite.passwordError !== null}
        />
      </FieldWithHelp>
      <FieldWithHelp label={t('users_role')}>
        <RoleList options={users.roles.options} value={invite.role} onPick={({ value }) => invite.setRole(value)} />
      </FieldWithHelp>
    </TeamSheet>
  );
}
