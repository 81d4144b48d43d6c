import { useLayoutEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { PartyEditorTarget } from '../editor/partyEditorTabs';
import { defaultPartiesFilter, type PartiesFilter, type PartiesTab } from './partiesFilter';

export interface PartiesHubState {
  /** Whose parties the rest is about. */
  readonly companyId: string | null;
  readonly tab: PartiesTab;
  /** As it was chosen, also the parts that a setting has switched off since. */
  readonly filter: PartiesFilter;
  readonly selectedId: string | null;
  /** The user wants nothing selected, not even the first row. */
  readonly cleared: boolean;
  /** Whose editor lies over the list. */
  readonly editor: PartyEditorTarget | null;
}

const fresh: PartiesHubState = {
  companyId: null,
  tab: 'parties',
  filter: defaultPartiesFilter,
  selectedId: null,
  cleared: false,
  editor: null,
};

const store = createStore<PartiesHubState>(() => fresh);
const { setState } = store;

const setTab = (tab: PartiesTab) => setState({ tab, selectedId: null, cleared: false });
const setFilter = (changes: Partial<PartiesFilter>) =>
  setState(({ filter }) => ({ filter: { ...filter, ...changes } }));

/** What other screens may do to the Parties tab, which keeps its state for as long as the app runs. */
export const partiesHubCommands = {
  select: (id: string | null) => setState({ selectedId: id, cleared: id === null }),
  /** Unlike `select`, having nobody to pass the selection to is not the user's wish. */
  passSelection: (id: string | null) => setState({ selectedId: id, cleared: false }),
  openEditor: (editor: PartyEditorTarget) => setState({ editor }),
  closeEditor: () => setState({ editor: null }),
  setTab,
  setFilter,
  clearFilters: () => setState(({ filter }) => ({ filter: { ...defaultPartiesFilter, sort: filter.sort } })),
  showGroup(groupId: string) {
    setTab('parties');
    setFilter({ groupId });
  },
};

/** Another company's filter or open editor is not shown over this one's parties, not even for one drawing. */
export function usePartiesHubState(companyId: string): PartiesHubState {
  const state = useStore(store);
  useLayoutEffect(() => {
    if (store.getState().companyId !== companyId) setState({ ...fresh, companyId });
  }, [companyId]);
  return state.companyId === companyId ? state : fresh;
}
