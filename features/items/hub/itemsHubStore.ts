import { useLayoutEffect } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { ItemEditorTarget } from '../editor/useItemForm';
import { defaultItemsFilter, type ItemsFilter, type ItemsTab } from './itemsFilter';

export interface ItemsHubState {
  /** Whose state this is. */
  readonly companyId: string | null;
  /** Null until the user has chosen one. */
  readonly tab: ItemsTab | null;
  readonly filter: ItemsFilter;
  readonly selectedId: string | null;
  /** The user has emptied the selection: the first row is not selected for them again. */
  readonly cleared: boolean;
  /** What the editor over the list shows. */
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

/** It outlives the screens, so that the list is found as it was left. */
export const itemsHubStore = createStore<ItemsHubState>(() => fresh);

/** Another company starts afresh, and not even its first drawing shows the last one's filter. */
export function useItemsHubState(companyId: string): ItemsHubState {
  const state = useStore(itemsHubStore);
  const own = state.companyId === companyId;
  useLayoutEffect(() => {
    if (itemsHubStore.getState().companyId !== companyId) itemsHubStore.setState({ ...fresh, companyId });
  }, [companyId]);
  return own ? state : fresh;
}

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
