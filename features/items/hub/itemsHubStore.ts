import { createStore } from 'zustand/vanilla';
import { useCompanyState } from '../../shared/lists/useCompanyState';
import type { RowSelection } from '../../shared/lists/useRowSelection';
import type { ItemEditorTarget } from '../editor/useItemForm';
import { defaultItemsFilter, type ItemsFilter, type ItemsTab } from './itemsFilter';

export interface ItemsHubState extends RowSelection {
  readonly companyId: string | null;
  /** Null until the user has chosen a tab. */
  readonly tab: ItemsTab | null;
  readonly filter: ItemsFilter;
  /** The item in the editor that is open over the list. Null if the editor is closed. */
  readonly editor: ItemEditorTarget | null;
}

const fresh: ItemsHubState = {
  companyId: null,
  tab: null,
  filter: defaultItemsFilter,
  selectedId: null,
  cleared: false,
  editor: null,
};

export const itemsHubStore = createStore<ItemsHubState>(() => fresh);

export const useItemsHubState = (): ItemsHubState => useCompanyState(itemsHubStore, fresh);

export const itemsHubCommands = {
  select: (id: string | null) => itemsHubStore.setState({ selectedId: id, cleared: id === null }),
  openEditor: (editor: ItemEditorTarget) => itemsHubStore.setState({ editor }),
  closeEditor: () => itemsHubStore.setState({ editor: null }),
};

export const itemsHubShortcuts = [
  'record.new',
  'search.focus',
  'record.edit',
  'record.duplicate',
  'record.delete',
  'stock.adjust',
] as const;
