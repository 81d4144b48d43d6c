import { createContext } from 'react';

/** Hears that something is typed into a box within it, whatever box that is. */
export const TypedContext = createContext<(() => void) | null>(null);
