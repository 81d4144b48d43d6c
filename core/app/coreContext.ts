import { createContext, useContext } from 'react';
import type { CoreServices } from './services';

export const CoreContext = createContext<CoreServices | null>(null);

/** All services at once, for the company session. A screen takes the one that it needs by its own accessor. */
export function useCoreInternal(): CoreServices {
  const core = useContext(CoreContext);
  if (!core) throw new Error('Wrap the app in <CoreProvider>');
  return core;
}
