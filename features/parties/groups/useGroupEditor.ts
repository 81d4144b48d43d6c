import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import type { PlainMessageId } from '@/core/messages/useT';
import type { PartyGroup } from '@/data/parties/partyGroups';
import { type ActionResult, useAction } from '../../shared/editing/useAction';
import { failedWrite } from '../failedWrite';
import { validateGroupName } from './groupName';

interface Draft {
  /** Null while the editor is closed. */
  readonly target: PartyGroup | 'new' | null;
  readonly name: string;
  readonly submitted: boolean;
  /** Another group has this name. */
  readonly taken: boolean;
}

type Saved = ActionResult & { readonly id?: string; readonly taken?: boolean };

const draftOf = (target: Draft['target'], name = ''): Draft => ({ target, name, submitted: false, taken: false });

/** Names a new group, or renames one. What is wrong with the name shows under its field, not as a message. */
export function useGroupEditor(canManage: boolean) {
  const { orgId, companyId, repos } = useCompanyData();
  const [draft, setDraft] = useState(() => draftOf(null));
  const change = (changes: Partial<Draft>) => setDraft((last) => ({ ...last, ...changes }));
  const { target, name, submitted, taken } = draft;
  const wrong = validateGroupName(name);

  const write = useAction(async (groupId: string | null): Promise<Saved> => {
    try {
      if (await repos.parties.groupNamed(companyId, name, groupId)) return { ok: false, taken: true };
      if (groupId) await repos.parties.renameGroup(groupId, name);
      const id = groupId ?? (await repos.parties.createGroup({ orgId, companyId, name }));
      change({ target: null });
      return { ok: true, id };
    } catch (error) {
      return failedWrite('save group', error);
    }
  });

  async function save(): Promise<Saved> {
    change({ submitted: true });
    const mayWrite = canManage && target !== null && !wrong;
    const result: Saved | null = mayWrite ? await write.run(target === 'new' ? null : target.id) : null;
    if (!result?.taken) return result ?? { ok: false, message: wrong ?? 'err_unknown' };
    change({ taken: true });
    return { ok: false, message: 'parties_groupExists' };
  }

  const error: PlainMessageId | null = wrong ?? (taken ? 'parties_groupExists' : null);
  return {
    open: target !== null,
    isNew: target === 'new',
    name,
    setName: (text: string) => change({ name: text, taken: false }),
    error: submitted ? error : null,
    busy: write.busy,
    openNew: () => setDraft(draftOf('new')),
    openRename: (group: PartyGroup) => setDraft(draftOf(group, group.name)),
    close: () => change({ target: null }),
    save,
  };
}
