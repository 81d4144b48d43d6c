/*
 * Keeps the applied filters of a list in one hook and the unsaved draft of a single column in
 * another. The draft is checked on every render and becomes a filter only in `apply`, which hands
 * it to `onApply`. A caller can pass that result on to `set`, where null removes the filter.
 */
import { useMemo, useState } from 'react';
import type { ColumnFilter, ColumnFilters } from '@/data/store/columnFilter';
import { draftError, draftOf, type FilterColumn, type FilterOp, filterOf, filterOps } from './columnFilters';

/**
 * The column filters of a list. `onChange` is called after every change, so that the list can return to its first rows.
 */
export function useColumnFilters(onChange?: () => void, initial?: ColumnFilters) {
  const [filters, setFilters] = useState<ColumnFilters>(() => ({ ...initial }));
  return useMemo(() => {
    const count = Object.values(filters).filter(Boolean).length;
    return {
      filters,
      get: (id: string): ColumnFilter | undefined => filters[id],
      active: (id: string): boolean => filters[id] !== undefined,
      anyActive: count > 0,
      count,
      set(id: string, filter: ColumnFilter | null) {
        // Removes the key instead of storing null, because `active` only compares with undefined.
        setFilters(({ [id]: _, ...others }) => (filter ? { ...others, [id]: filter } : others));
        onChange?.();
      },
      clearAll() {
        setFilters({});
        onChange?.();
      },
    };
  }, [filters, onChange]);
}

/** The filter of one column while the user edits it. */
export function useColumnFilterForm(
  column: FilterColumn,
  current: ColumnFilter | null | undefined,
  onApply: (filter: ColumnFilter | null) => void,
) {
  const { kind, label, options = [] } = column;
  // `current` is read on the first render only. A later change to it does not replace what the
  // user is editing.
  const [draft, setDraft] = useState(() => draftOf(kind, current));
  const change = (next: Partial<typeof draft>) => setDraft((last) => ({ ...last, ...next }));
  const error = draftError(kind, draft);
  return {
    kind,
    label,
    options,
    ops: filterOps(kind),
    ...draft,
    setOp: (op: FilterOp) => change({ op }),
    setValue: (value: string) => change({ value }),
    setTo: (to: string) => change({ to }),
    toggle: (id: string) =>
      setDraft((last) => {
        const others = last.values.filter((value) => value !== id);
        return { ...last, values: others.length < last.values.length ? others : [...others, id] };
      }),
    isRange: (kind === 'number' || kind === 'date') && draft.op === 'range',
    error,
    canApply: error === null,
    apply() {
      // A blank draft has no error, so applying it passes null, just as `clear` does.
      if (error === null) onApply(filterOf(kind, draft));
    },
    clear: () => onApply(null),
    active: Boolean(current),
  };
}
