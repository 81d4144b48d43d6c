import { type RefObject, useEffect } from 'react';

/**
 * One function for each part of the line that the user may still be typing into, e.g. its batch details. The function
 * applies the typed value, or shows an error at the field and returns false.
 */
export type Settling = RefObject<Set<() => boolean>>;

export function useSettling({ current: open }: Settling, settle: () => boolean): void {
  useEffect(() => {
    open.add(settle);
    return () => void open.delete(settle);
  });
}
