import { createContext, useContext, useEffect } from 'react';

/** Tells the page that its content has a button of its own. Call the returned function when that button is gone. */
export const BesideFabContext = createContext<(() => () => void) | null>(null);

/**
 * Shrinks the floating button to its icon while the page's content has a button of its own. Otherwise the floating
 * button could cover that button.
 */
export function useBesideFab(hasButton: boolean): void {
  const enter = useContext(BesideFabContext);
  useEffect(() => (hasButton ? enter?.() : undefined), [hasButton, enter]);
}
