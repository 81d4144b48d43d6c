/*
 * Joins the stored state of the Parties tab with the company's settings, and derives from both the
 * filter that the queries use. The list, its count, the totals and the groups are read while the
 * parties tab shows; the selection builds on the list. User actions go back to the store through
 * `commands`, which renders the hook again with the new state. Opening the editor ends in a tab, a
 * page or an overlay, depending on the screen.
 */
import { useEffect } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { paths } from '@/core/navigation/paths';
import type { PartyListRow } from '@/data/parties/partyList';
import { PartyRepository } from '@/data/parties/partyRepository';
import { Perm } from '@/domain/company/permissions';
import { useTabOpener } from '../../shared/editorTabs/appEditorTabs';
import { useRowSelection } from '../../shared/lists/useRowSelection';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { balanceView } from '../balanceView';
import { type PartyEditorTarget, partyEditorTabs } from '../editor/partyEditorTabs';
import { partyEditorPath } from '../partyEditorPath';
import { usePartySettings } from '../partySettings';
import { useLiveParty } from '../useLiveParty';
import {
  isPartiesFilterActive,
  kindFilterOptions,
  type PartiesFilter,
  partiesTabs,
  partySortOptions,
  statusFilterOptions,
} from './partiesFilter';
import { partiesHubCommands as commands, partiesHubStore, usePartiesHubState } from './partiesHubStore';

export const partiesHubShortcuts = ['record.new', 'search.focus', 'record.edit', 'record.delete'] as const;

/**
 * Defined outside the hook, so the functions stay the same between renders. Each changes one part
 * of the stored filter and keeps the rest.
 */
const filterSetters = {
  setSearch: (search: string) => commands.setFilter({ search }),
  setKind: (kind: PartiesFilter['kind']) => commands.setFilter({ kind }),
  setGroup: (groupId: string | null) => commands.setFilter({ groupId }),
  setStatus: (status: PartiesFilter['status']) => commands.setFilter({ status }),
  setSort: (sort: PartiesFilter['sort']) => commands.setFilter({ sort }),
};

const openTab = (limit: number, _: unknown, target: PartyEditorTarget) => partyEditorTabs.open(target, limit);

const balanceOf = (party: PartyListRow) => balanceView(party.balanceMinor);

export type PartiesHub = ReturnType<typeof usePartiesHub>;

/** The Parties tab: its list, filter, totals and selection, and the functions that open the editor. */
export function usePartiesHub({ navigate }: { readonly navigate: (path: string) => void }) {
  const { companyId } = useCompanyData();
  const canManage = useCan(Perm.partiesWrite);
  const settings = usePartySettings();
  const state = usePartiesHubState();

  const tabs = partiesTabs(settings);
  // The stored tab may have been switched off in the settings. It is replaced here but not in the
  // store, so it returns with the setting.
  const tab = tabs.some(({ id }) => id === state.tab) ? state.tab : 'parties';
  // Overrides the stored filter for this render only. A group chosen before grouping was switched
  // off applies again once it is on. Spreading `false` adds nothing.
  const filter: PartiesFilter = {
    ...state.filter,
    ...(!settings.grouping && { groupId: null }),
    ...(!settings.status && { status: 'all' }),
  };
  // If the setting "Active / inactive parties" is off, `filter.status` is always "all". This must not count as a
  // filter: a shop without parties would see "nothing found" instead of the first-use page.
  const filterActive = isPartiesFilterActive(settings.status ? filter : { ...filter, status: 'active' });

  // On the other tabs the count, totals and groups get a null query, so they read nothing.
  const showsParties = tab === 'parties';
  const list = useWindowedList({
    listKey: [companyId, filter.search, filter.kind, filter.groupId ?? '*', filter.status, filter.sort].join('|'),
    windowQuery: (limit, offset) => PartyRepository.partiesQuery({ companyId, ...filter, limit, offset }),
    mapWindow: PartyRepository.mapWindow,
    countQuery: showsParties ? PartyRepository.partiesCountQuery({ companyId, ...filter }) : null,
  });
  // Takes the company alone, so no filter changes the totals.
  const totals = useRepoQuery(showsParties ? PartyRepository.totalsQuery(companyId) : null, PartyRepository.mapTotals);
  const groups = useRepoQuery(
    showsParties && settings.grouping ? PartyRepository.groupsQuery(companyId) : null,
    PartyRepository.mapGroups,
  );

  // Clears the filter of a deleted group, since its button is gone.
  const areGroupsLoaded = showsParties && !groups.isLoading && !groups.error;
  // A missing id proves a deletion only once the groups have been read; before that, a valid
  // filter would be cleared. With grouping off `filter.groupId` is null, so the stored group is
  // left alone.
  const isGroupDeleted =
    areGroupsLoaded && filter.groupId !== null && !groups.data.some(({ id }) => id === filter.groupId);
  // Writing to the store while rendering is not allowed, hence the effect. The cleared filter
  // makes the flag false again, so it does not repeat.
  useEffect(() => {
    if (isGroupDeleted) commands.setFilter({ groupId: null });
  }, [isGroupDeleted]);

  const selection = useRowSelection(state, partiesHubStore.setState, {
    ...list,
    filterActive,
    clearFilters: commands.clearFilters,
  });
  const { layout, presentation, selectedId, select } = selection;
  // Looks up the selected party separately if the loaded list does not give it, e.g. Bina while
  // the search is "kiran". It waits for the list, to avoid a needless read.
  const selectedElsewhere = useLiveParty(selection.selected || list.isLoading ? null : selectedId);
  const openInTab = useTabOpener(openTab);
  // Tabs come first, whatever the layout. Otherwise a compact layout gets a page and wider ones an
  // overlay.
  const editorPresentation = openInTab ? 'tabs' : layout === 'compact' ? 'page' : 'overlay';

  function openEditor(target: PartyEditorTarget) {
    // `openNew` and `openEdit` both pass through here, so this one check covers every target and
    // presentation.
    if (!canManage) return;
    if (openInTab) openInTab(target);
    else if (editorPresentation === 'page') navigate(partyEditorPath(target));
    else commands.openEditor(target);
  }

  // A failure in the totals or the groups counts as an error of the tab, not just one in the list.
  const { error, retry } = allReads(list, totals, groups);
  // The order of the spreads matters: `selected` comes after `...selection`, so that a party found
  // outside the list can fill the gap.
  return {
    ...list,
    error,
    retry,
    tabs,
    tab,
    setTab: commands.setTab,
    totals: {
      toReceive: balanceView(totals.data.toReceiveMinor),
      toPay: balanceView(-totals.data.toPayMinor),
      raw: totals.data,
      /** False until the totals are read. They are 0 until then. */
      known: !totals.isLoading && !totals.error,
    },
    filter,
    ...filterSetters,
    clearFilters: commands.clearFilters,
    filterActive,
    kindOptions: kindFilterOptions,
    statusOptions: statusFilterOptions(settings.status),
    sortOptions: partySortOptions,
    groups: groups.data,
    isFirstUse: list.isEmpty && !filterActive && !list.isFetching,
    balanceOf,
    ...selection,
    selected: selection.selected ?? selectedElsewhere.party,
    // Selects first in every layout, so the party is still marked in the list after a return from
    // its page.
    open(id: string) {
      select(id);
      if (presentation === 'page') navigate(paths.partyEdit(id));
    },
    editor: state.editor,
    // A kind given by the caller wins over the filter. With the supplier filter on, `{ name:
    // 'Meena' }` becomes `{ id: null, name: 'Meena', kind: 'supplier' }`. A customer filter adds
    // no kind.
    openNew(start: Omit<PartyEditorTarget, 'id'> = {}) {
      const kind = start.kind ?? (filter.kind === 'supplier' ? 'supplier' : undefined);
      openEditor({ id: null, ...start, ...(kind && { kind }) });
    },
    // Without an argument it edits the selected party, and does nothing if there is none.
    openEdit(id: string | null = selectedId) {
      if (id !== null) openEditor({ id });
    },
    closeEditor: commands.closeEditor,
    onSaved: select,
    editorPresentation,
    canManage,
    settings,
    shortcutIds: partiesHubShortcuts,
  };
}
