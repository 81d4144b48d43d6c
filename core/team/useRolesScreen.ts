/*
 * Holds at most one role draft in state and offers the functions that open, change, save and
 * delete roles. Each way to open a role builds a draft and hands it to one function, which also
 * resets the mode, the failed attempts and the refused name. Edits replace the draft with a new
 * object, so drafts can be compared by identity. Saving checks the name on the device first, then
 * sends the role to the service, and closes the editor on success.
 */
import { useState } from 'react';
import type { CustomRoleSummary } from '@/data/company/roleQueries';
import { normalizeCustomPermissions, systemRolePermissions } from '@/domain/company/roles';
import { refusedAction } from '../api/userError';
import { useApi } from '../app/accessors';
import { useCompanyData } from '../company/companyContext';
import { useT } from '../messages/useT';
import {
  copyDraft,
  customRoleGroups,
  customRolePermissionCount,
  groupState,
  type RoleDraft,
  roleDraftError,
  toggleGroup,
  togglePermission,
} from './roleDraft';
import { type RoleOption, useRoleOptions } from './roleOptions';
import { type TeamResult, useTeamAction } from './teamAction';
import { roleLabelId } from './teamLabels';

export type RolesModel = ReturnType<typeof useRolesScreen>;

/**
 * The system roles and the company's custom roles, with their editor. A saved change is shown once it was synced to
 * this device.
 */
export function useRolesScreen() {
  const api = useApi();
  const t = useT();
  const { companyId } = useCompanyData();
  const { options, custom, labelOf, read } = useRoleOptions();
  const { busy, runAlone } = useTeamAction();
  const [draft, setDraft] = useState<RoleDraft | null>(null);
  // The draft as it was when the editor opened. It is compared with the current draft by identity,
  // not by content, so typing a letter and deleting it still counts as a change.
  const [opened, setOpened] = useState<RoleDraft | null>(null);
  const [mode, setMode] = useState<'edit' | 'view'>('edit');
  // Counts failed saves since the editor was opened. While it is 0 no name error is shown, so a
  // new role with an empty name does not start with an error.
  const [attempts, setAttempts] = useState(0);
  /** A name that the service refused because another role has it. That role was not synced to this device yet. */
  const [takenName, setTakenName] = useState<string | null>(null);

  // Sets all five states together. If one were left out, an error or the view mode of the role
  // opened before would carry over.
  function open(next: RoleDraft, as: typeof mode = 'edit') {
    setDraft(next);
    setOpened(next);
    setMode(as);
    setAttempts(0);
    setTakenName(null);
  }
  // Works on the latest draft, not on the one from the last render, so several edits in a row add
  // up. Does nothing when the editor is closed or in view mode.
  const edit = (change: (draft: RoleDraft) => RoleDraft) =>
    setDraft((shown) => (shown && mode === 'edit' ? change(shown) : shown));

  async function save(): Promise<TeamResult> {
    // Refused before anything is counted, so a save in view mode does not raise the number of
    // attempts.
    if (!draft || mode === 'view') return refusedAction('err_checkFields');
    // A wrong name ends the save without a request. The check knows just the synced custom roles,
    // so the service can still refuse a name that passes here.
    const wrong = roleDraftError(draft, custom);
    const { id, basedOn } = draft;
    const permissions = normalizeCustomPermissions([...draft.permissions]);
    const role = { name: draft.name.trim(), description: draft.description.trim(), permissions, basedOn };
    const result = wrong
      ? refusedAction(wrong)
      : await runAlone(() => (id ? api.updateRole(companyId, id, role) : api.createRole(companyId, role)));
    if (result.ok) {
      // Closes the editor, unless the user has opened another role in it while this one was being saved.
      setDraft((shown) => (shown === draft ? null : shown));
      return result;
    }
    // Remembers the trimmed name as it was sent, since the user may type another one while the
    // request is running.
    if (result.error.message === 'roles_nameTaken') setTakenName(role.name);
    setAttempts((count) => count + 1);
    return result;
  }

  async function remove({ id, memberCount }: Pick<CustomRoleSummary, 'id' | 'memberCount'>): Promise<TeamResult> {
    // A role that members still have is refused here, without a request. The count comes from the
    // caller.
    if (memberCount > 0) return refusedAction('err_roleInUse');
    const result = await runAlone(() => api.deleteRole(companyId, id));
    // Closes the editor if it shows the deleted role. A draft of another role stays open.
    if (result.ok) setDraft((shown) => (shown?.id === id ? null : shown));
    return result;
  }

  // The refusal applies to this one name: typing another hides the error, and typing the same name
  // again brings it back. Without a draft the comparison is between undefined and a text or null,
  // so it is false.
  const refused = draft?.name.trim() === takenName ? ('roles_nameTaken' as const) : null;
  return {
    read,
    systemRoles: options.filter(({ isCustom }) => !isCustom),
    customRoles: custom,
    groups: customRoleGroups,
    total: customRolePermissionCount,
    editor: {
      draft,
      /** True after any edit, because each edit creates a new draft. */
      isChanged: draft !== opened,
      mode,
      busy,
      attempts,
      nameError: draft && attempts > 0 ? (roleDraftError(draft, custom) ?? refused) : null,
      setName: (name: string) => edit((shown) => ({ ...shown, name })),
      setDescription: (description: string) => edit((shown) => ({ ...shown, description })),
      toggle: (key: string) => edit((shown) => togglePermission(shown, key)),
      toggleGroup: (group: string) => edit((shown) => toggleGroup(shown, group)),
      groupState: (group: string) => groupState(draft, group),
      count: normalizeCustomPermissions([...(draft?.permissions ?? [])]).length,
      save,
      close: () => setDraft(null),
    },
    // The empty draft has a null id, which makes save create a role instead of updating one.
    openNew: () => open(copyDraft({ permissions: [], basedOn: '' }, '')),
    openEdit: (role: CustomRoleSummary) =>
      open({ ...copyDraft(role, role.name), id: role.id, description: role.description }),
    // Shows a system role through the same editor. The view mode makes edit and save do nothing
    // for it.
    openView(role: string) {
      const permissions = systemRolePermissions(role);
      open({ id: null, name: t(roleLabelId(role)), description: '', permissions, basedOn: role }, 'view');
    },
    // A copy of a system role records that role in basedOn. A copy of a custom role leaves it
    // empty, because basedOn names system roles.
    openCopy({ choice, permissions, isCustom }: Pick<RoleOption, 'choice' | 'permissions' | 'isCustom'>) {
      const name = t('roles_copyOf', { name: labelOf(choice) });
      open(copyDraft({ permissions, basedOn: isCustom ? '' : choice.role }, name));
    },
    remove,
  };
}
