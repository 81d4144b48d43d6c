import { createStore } from 'zustand/vanilla';
import { useCompanyState } from '../../shared/lists/useCompanyState';
import type { RowSelection } from '../../shared/lists/useRowSelection';
import type { PartyEditorTarget } from '../editor/partyEditorTabs';
import { defaultPartiesFilter, type PartiesFilter, type PartiesTab } from './partiesFilter';

export interface PartiesHubState extends RowSelection {
  readonly companyId: string | null;
  readonly tab: PartiesTab;
  /** The filter as the user chose it, including parts that the settings have switched off since. */
  readonly filter: PartiesFilter;
  /** The party in the editor that is open over the list. Null if the editor is closed. */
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

export const partiesHubStore = createStore<PartiesHubState>(() => fresh);
const { setState } = partiesHubStore;

export const usePartiesHubState = (): PartiesHubState => useCompanyState(partiesHubStore, fresh);

const setTab = (tab: PartiesTab) => setState({ tab, selectedId: null, cleared: false });
const setFilter = (changes: Partial<PartiesFilter>) =>
  setState(({ filter }) => ({ filter: { ...filter, ...changes } }));

/**
 * Changes that other screens can make to the Parties tab. Its state is kept while the tab is closed, until another
 * company is opened.
 */
export const partiesHubCommands = {
  select: (id: string | null) => setState({ selectedId: id, cleared: id === null }),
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
