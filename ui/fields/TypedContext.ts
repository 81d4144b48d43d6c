import { createContext } from 'react';

/** Called when the user types into an `Input` inside the provider. */
export const TypedContext = createContext<(() => void) | null>(null);
