/*
 * Shows the draft held by `roles.editor` in a sheet, either read-only with a button to copy it, or
 * as a form with saving and deleting. Text and ticks go straight into the editor, which also
 * counts the permissions and finds errors in the name. Results of saving and deleting are told by
 * messages, except for errors that belong to the name field. Closing a changed form asks about the
 * unsaved changes first.
 */
import { useT } from '@/core/messages/useT';
import { ROLE_DESCRIPTION_MAX, ROLE_NAME_MAX, type RoleDraft } from '@/core/team/roleDraft';
import { roleDescId } from '@/core/team/teamLabels';
import type { RolesModel } from '@/core/team/useRolesScreen';
import { useAction } from '@/features/shared/editing/useAction';
import { useDropQuestion } from '@/features/shared/editing/useDropQuestion';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { SideBySide } from '@/ui/page/SideBySide';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { PermissionGroups } from './PermissionGroups';
import { TeamSheet } from './TeamSheet';
import { useTell } from './useTell';

interface DraftProps {
  readonly roles: RolesModel;
  readonly draft: RoleDraft;
}

function DefaultRole({ roles, draft: { name, permissions, basedOn } }: DraftProps) {
  const t = useT();
  // A default role has no id of its own, so the copy is described by `basedOn` and a null
  // `customRoleId`. Copying the role "Biller", for example, opens a draft named "Biller (copy)"
  // that is based on `biller`.
  const copy = () => roles.openCopy({ choice: { role: basedOn, customRoleId: null }, permissions, isCustom: false });
  return (
    <TeamSheet
      title={name}
      onClose={roles.editor.close}
      footer={<Button icon="copy" label={t('roles_duplicate')} onPress={copy} />}
    >
      <Note icon="info">{t('roles_readOnly')}</Note>
      <Text variant="muted">{t(roleDescId(basedOn))}</Text>
      <PermissionGroups roles={roles} />
    </TeamSheet>
  );
}

function OwnRole({ roles, draft }: DraftProps) {
  const t = useT();
  const tell = useTell();
  const { editor } = roles;
  // Undefined for a new role, and also for a role that has left the list in the meantime. The form
  // then has no button for deleting.
  const stored = roles.customRoles.find(({ id }) => id === draft.id);
  const saving = useAction(async () => {
    const result = await editor.save();
    // These two errors appear at the name field through `editor.nameError`, so a message would
    // only repeat them. Other failures and a success are told.
    const shownByName = !result.ok && ['roles_nameRequired', 'roles_nameTaken'].includes(result.error.message);
    if (!shownByName) tell(result, t('roles_saved'));
  });
  // The sheet closes through this `close`, not through `editor.close` directly. Otherwise Cancel
  // or the browser's Back would drop a changed draft without asking.
  const { close, question } = useDropQuestion({
    typed: editor.isChanged,
    save: () => void saving.run(),
    close: editor.close,
  });
  // The test of `stored` also narrows its type, as the action can be called without a stored role
  // as far as TypeScript knows.
  const deleting = useAction(async () => stored && tell(await roles.remove(stored), t('roles_deleted')));
  // While one action runs, the button of the other is disabled, so a role can't be deleted in the
  // middle of being saved.
  const footer = (
    <SideBySide>
      {stored && (
        <Button
          variant="ghost"
          icon="trash"
          label={t('roles_delete')}
          busy={deleting.busy}
          disabled={saving.busy}
          onPress={() => void deleting.run()}
        />
      )}
      <Button
        icon="check"
        label={t('save')}
        busy={saving.busy}
        disabled={deleting.busy}
        onPress={() => void saving.run()}
      />
    </SideBySide>
  );
  // The question about unsaved changes needs a name to show. If the field is empty or holds only
  // spaces, it uses the text for a new role.
  return (
    <>
      <TeamSheet
        title={t(draft.id ? 'roles_edit' : 'roles_new')}
        subtitle={t('roles_selected', { count: editor.count, total: roles.total })}
        onClose={close}
        unsaved={editor.isChanged}
        busy={editor.busy}
        refusals={editor.attempts}
        footer={footer}
      >
        <FieldWithHelp required label={t('roles_name')} error={editor.nameError ? t(editor.nameError) : undefined}>
          <Input
            value={draft.name}
            onChangeText={editor.setName}
            maxLength={ROLE_NAME_MAX}
            invalid={editor.nameError !== null}
          />
        </FieldWithHelp>
        <FieldWithHelp label={t('roles_description')}>
          <Input value={draft.description} onChangeText={editor.setDescription} maxLength={ROLE_DESCRIPTION_MAX} />
        </FieldWithHelp>
        <PermissionGroups roles={roles} />
      </TeamSheet>
      <UnsavedSheet {...question} name={draft.name.trim() || t('roles_new')} />
    </>
  );
}

/** Shows the role that is open in `roles.editor`: a default role to read and copy, or a custom role to edit. */
export function RoleEditor({ roles }: { readonly roles: RolesModel }) {
  const { draft, mode } = roles.editor;
  // These are two components, not two branches, because they call different hooks. Going from a
  // default role to its copy also changes the component, so React mounts the form with fresh
  // state. A null draft shows nothing.
  const Shown = mode === 'view' ? DefaultRole : OwnRole;
  return draft && <Shown roles={roles} draft={draft} />;
}
