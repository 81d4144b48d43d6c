import { createContext, useContext } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

const CoveredContext = createContext<number | null>(null);

/** Tells the pages inside how far something reaches over their lower end. Null stands for the device's own edge. */
export const BottomRoomProvider = CoveredContext.Provider;

/** How far a bar or a notice that is not the page's own reaches over its lower end. */
export const useCovered = (): number => useContext(CoveredContext) ?? 0;

/** What a page keeps free at its lower end: the last line of a list would else stay under a bar or a notice for ever. */
export function useBottomRoom(): number {
  const { bottom } = useSafeAreaInsets();
  return useContext(CoveredContext) ?? bottom;
}
