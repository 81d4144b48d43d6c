import { createContext, useContext } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

const CoveredContext = createContext<number | null>(null);

/**
 * Tells the pages inside how much of their lower end is covered, e.g. by a tab bar. Null means only the device's own
 * safe area.
 */
export const BottomRoomProvider = CoveredContext.Provider;

/** Height that a bar or notice covers at the lower end of the page. 0 if there is none. */
export const useCovered = (): number => useContext(CoveredContext) ?? 0;

/**
 * Free space that a page leaves at its lower end. Otherwise a bar or notice would cover the last line of a list, even
 * when the user has scrolled to the end.
 */
export function useBottomRoom(): number {
  const { bottom } = useSafeAreaInsets();
  return useContext(CoveredContext) ?? bottom;
}
