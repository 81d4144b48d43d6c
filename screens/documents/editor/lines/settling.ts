import { type RefObject, useEffect } from 'react';

/**
 * Callbacks that apply the values that are still being typed into a bill line, e.g. its batch details. A callback
 * returns false if a value is invalid or incomplete, and shows an error at its field.
 */
export type Settling = RefObject<Set<() => boolean>>;

export function useSettling({ current: open }: Settling, settle: () => boolean): void {
  useEffect(() => {
    open.add(settle);
    return () => void open.delete(settle);
  });
}
