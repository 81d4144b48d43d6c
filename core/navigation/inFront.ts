import { createContext, useContext } from 'react';

export const InFrontContext = createContext(true);

/** False on a screen that lies under another, and on a tab that is not shown: both stay mounted. */
export const useInFront = (): boolean => useContext(InFrontContext);
