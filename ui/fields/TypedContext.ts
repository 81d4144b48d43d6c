import { createContext } from 'react';

/** Called whenever the user types into any text box inside the provider. */
export const TypedContext = createContext<(() => void) | null>(null);
