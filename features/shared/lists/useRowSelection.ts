import { useEffect } from 'react';
import { useLayoutClass } from '@/core/theme/accessors';
import { moveSelection, neighbourAfterRemoval, presentationOf } from './selection';

export interface RowSelection {
  readonly selectedId: string | null;
  /** The user has cleared the selection, so the first row must not be selected automatically. */
  readonly cleared: boolean;
}

export interface SelectableList<Row> {
  readonly rows: readonly Row[];
  readonly offset: number;
  /** Whether the first row may be selected automatically, when its record is shown beside the list. */
  readonly selectsFirst?: boolean;
  readonly filterActive: boolean;
  readonly clearFilters: () => void;
}

/**
 * The selected row of a list. If the layout shows its record beside the list, the first row is selected automatically.
 */
export function useRowSelection<Row extends { readonly id: string }>(
  { selectedId, cleared }: RowSelection,
  change: (selection: RowSelection) => void,
  { rows, offset, selectsFirst = true, filterActive, clearFilters }: SelectableList<Row>,
) {
  const layout = useLayoutClass();
  const presentation = presentationOf(layout);
  const wantsFirst = presentation === 'split' && selectsFirst && offset === 0 && !selectedId && !cleared;
  const firstId = wantsFirst ? rows[0]?.id : undefined;
  useEffect(() => {
    if (firstId) change({ selectedId: firstId, cleared: false });
  }, [firstId, change]);

  const ids = () => rows.map(({ id }) => id);
  const select = (id: string | null) => change({ selectedId: id, cleared: id === null });
  return {
    layout,
    presentation,
    selectedId,
    /** The selected row. Null if no row is selected, or if it is outside of the loaded part of the list. */
    selected: rows.find(({ id }) => id === selectedId) ?? null,
    select,
    move(step: number): string | null {
      const id = moveSelection(ids(), selectedId, step);
      if (id) select(id);
      return id;
    },
    selectNeighbourOf: (id: string) => change({ selectedId: neighbourAfterRemoval(ids(), id), cleared: false }),
    /** Clears the filters or, if there are none, the selection. Returns what it has cleared. */
    escape(): 'filters' | 'selection' | null {
      if (filterActive) clearFilters();
      else if (selectedId) select(null);
      else return null;
      return filterActive ? 'filters' : 'selection';
    },
  };
}
