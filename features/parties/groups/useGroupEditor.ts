/*
 * Holds the draft behind the group sheet: which group is being edited, the name as typed and what
 * the last save attempt found. Opening replaces the whole draft, typing changes its name, and
 * `save` passes `write` to `useSave`, with closing the sheet as the step that follows. `write`
 * checks the name, then the right to edit, then the database for a duplicate, before it creates or
 * renames. Errors stay hidden until the first save attempt.
 */
import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { PartyGroup } from '@/data/parties/partyGroups';
import { refusal, type SaveResult } from '../../shared/editing/saveResult';
import { showResult } from '../../shared/editing/useAction';
import { useSave } from '../../shared/editing/useSave';
import { failedWrite } from '../failedWrite';
import { validateGroupName } from './groupName';

interface Draft {
  /** Null while the editor is closed. */
  readonly target: PartyGroup | 'new' | null;
  readonly name: string;
  readonly submitted: boolean;
  /** Whether a save was refused because another group has this name. */
  readonly taken: boolean;
}

/**
 * Starts with both flags off, so an error from the sheet's last use does not show when it opens
 * again.
 */
const draftOf = (target: Draft['target'], name = ''): Draft => ({ target, name, submitted: false, taken: false });

/** The sheet that adds or renames a group. Errors in the name show below its field, not in a snackbar. */
export function useGroupEditor(canManage: boolean) {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const [draft, setDraft] = useState(() => draftOf(null));
  // Merges into the latest draft, not the rendered one: `write` calls this after an await, when
  // the text may have changed.
  const change = (changes: Partial<Draft>) => setDraft((last) => ({ ...last, ...changes }));
  const { target, name, submitted, taken } = draft;
  // Null for a new group and also for a closed editor, so a null id alone does not mean "create".
  const group = target === 'new' ? null : target;
  const nameError = validateGroupName(name);
  const saving = useSave(group?.id ?? null);

  async function write(id: string | null): Promise<SaveResult> {
    // Set before the name is checked, or the error that stops this save would stay hidden.
    change({ submitted: true });
    if (nameError) return { ok: false, message: nameError, silent: true };
    // A closed editor also has a null id, so without the test of `target` a late save would create
    // a group.
    if (!canManage || target === null) return refusal('err_unknown');
    if (await repos.parties.groupNamed(companyId, name, id)) {
      change({ taken: true });
      return { ok: false, message: 'parties_groupExists', silent: true };
    }
    if (id === null) return { ok: true, id: await repos.parties.createGroup({ orgId, companyId, name }) };
    // Compares trimmed text: "Retail " for the group "Retail" writes nothing, but "RETAIL" is a
    // rename.
    if (name.trim() !== group?.name) await repos.parties.renameGroup(id, name);
    return { ok: true, id };
  }

  async function save(): Promise<SaveResult> {
    const after = () => change({ target: null });
    const result = await saving.run({ write, after, failed: (error) => failedWrite('save group', error) });
    showResult(t, result);
    return result;
  }

  function open(next: Draft) {
    saving.startAnother();
    setDraft(next);
  }

  // A problem in the text itself comes before a duplicate, which is known only after a save
  // attempt.
  const error: PlainMessageId | null = nameError ?? (taken ? 'parties_groupExists' : null);
  return {
    open: target !== null,
    isNew: target === 'new',
    name,
    // The duplicate was found for the old text, so typing drops it. `submitted` stays set:
    // emptying the field shows the required error at once.
    setName: (text: string) => change({ name: text, taken: false }),
    error: submitted ? error : null,
    busy: saving.busy,
    openNew: () => open(draftOf('new')),
    openRename: (renamed: PartyGroup) => open(draftOf(renamed, renamed.name)),
    close: () => change({ target: null }),
    save,
  };
}
