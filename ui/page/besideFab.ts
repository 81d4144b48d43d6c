import { createContext, useContext, useEffect } from 'react';

/** Tells the page that a button stands in its middle, until the returned function is called. */
export const BesideFabContext = createContext<(() => () => void) | null>(null);

/** While something with a button of its own is shown, the floating one is only its sign: it would cover half of the other. */
export function useBesideFab(hasButton: boolean): void {
  const enter = useContext(BesideFabContext);
  useEffect(() => (hasButton ? enter?.() : undefined), [hasButton, enter]);
}
