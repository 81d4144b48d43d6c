import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import type { PartyGroup } from '@/data/parties/partyGroups';
import { PartyRepository } from '@/data/parties/partyRepository';
import { Perm } from '@/domain/company/permissions';
import { finds } from '@/domain/shared/finds';
import { useAction } from '../../shared/editing/useAction';
import { balanceView } from '../balanceView';
import { partiesHubCommands } from '../list/partiesHubStore';
import { usePartySettings } from '../partySettings';
import { useGroupEditor } from './useGroupEditor';

/**
 * Moves an id one place up or down in the list. Returns null if it can't be moved, e.g. because it is at the end
 * already.
 */
function swapped(ids: readonly string[], id: string, step: number): string[] | null {
  const at = ids.indexOf(id);
  const neighbour = at < 0 ? undefined : ids[at + step];
  if (neighbour === undefined) return null;
  return ids.map((each) => (each === id ? neighbour : each === neighbour ? id : each));
}

export type PartyGroups = ReturnType<typeof usePartyGroups>;

/** The company's party groups with their number of parties and total balance. */
export function usePartyGroups() {
  const { companyId, repos } = useCompanyData();
  const { grouping } = usePartySettings();
  const canManage = useCan(Perm.partiesWrite);
  const read = useRepoQuery(PartyRepository.groupsQuery(companyId), PartyRepository.mapGroups);
  const { data: all, isLoading, error, retry } = read;
  const [search, setSearch] = useState('');
  const [toDelete, setToDelete] = useState<PartyGroup | null>(null);

  const move = useAction(async (id: string, step: number) => {
    const ids = all.map((group) => group.id);
    const order = canManage && swapped(ids, id, step);
    if (order) await repos.parties.reorderGroups(order);
  });
  const remove = useAction(async () => {
    if (!toDelete || !canManage) return;
    await repos.parties.deleteGroup(toDelete.id);
    setToDelete(null);
  });

  return {
    enabled: grouping,
    groups: all.filter(({ name }) => finds(search, [name])),
    isLoading,
    error,
    retry,
    isEmpty: !isLoading && !error && all.length === 0,
    search,
    setSearch,
    balanceOf: (group: PartyGroup) => balanceView(group.balanceMinor),
    canManage,
    showParties: partiesHubCommands.showGroup,
    /** Moves a group up or down in the full list, even while a search hides some groups. */
    move: move.run,
    editor: useGroupEditor(canManage),
    remove: {
      target: toDelete,
      ask: (group: PartyGroup) => setToDelete(group),
      cancel: () => setToDelete(null),
      confirm: remove.run,
      busy: remove.busy,
    },
  };
}
