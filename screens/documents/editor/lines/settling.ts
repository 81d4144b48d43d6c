import { type RefObject, useEffect } from 'react';

/** What of a line is still being typed. Each of them is taken over, or says in its field what is wrong and gives false. */
export type Settling = RefObject<Set<() => boolean>>;

export function useSettling({ current: open }: Settling, settle: () => boolean): void {
  useEffect(() => {
    open.add(settle);
    return () => void open.delete(settle);
  });
}
