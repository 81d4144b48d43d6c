import { createContext, useContext } from 'react';
import type { CoreServices } from './services';

export const CoreContext = createContext<CoreServices | null>(null);

/**
 * All services of the app at once, e.g. for the company session. Screens use the accessor of a single service, such as
 * `useApi`.
 */
export function useCoreInternal(): CoreServices {
  const core = useContext(CoreContext);
  if (!core) throw new Error('Wrap the app in <CoreProvider>');
  return core;
}
