import { createContext, useContext } from 'react';

export const InFrontContext = createContext(true);

/** False on a screen that is below another one, and on a hidden tab. Both stay mounted. */
export const useInFront = (): boolean => useContext(InFrontContext);
