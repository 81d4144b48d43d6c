import { type RefObject, useEffect } from 'react';

/**
 * One function for each part of a line that may still be being typed. It applies the typed value, or shows an error at
 * its field and returns false.
 */
export type Settling = RefObject<Set<() => boolean>>;

export function useSettling({ current: open }: Settling, settle: () => boolean): void {
  useEffect(() => {
    open.add(settle);
    return () => void open.delete(settle);
  });
}
