import type { Observable } from '@/core/platform';

type LoadPart = ((path: unknown) => Promise<void>) & { isReady?: unknown };

const RETRY_MS = 2000;

/**
 * A page's code is fetched when the page is first opened. If the network is gone just then, the router would take the
 * whole app down; so it is asked for until it arrives. Tells whether anything is being waited for in this way.
 */
export function awaitMissingParts(): Observable<boolean> {
  const bundler = globalThis as { __loadBundleAsync?: LoadPart };
  const load = bundler.__loadBundleAsync;
  const listeners = new Set<() => void>();
  let missing = 0;

  function count(change: number) {
    missing += change;
    for (const listener of listeners) listener();
  }

  async function loadPatiently(path: unknown) {
    try {
      return await load?.(path);
    } catch {
      count(1);
    }
    while (true) {
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
      try {
        await load?.(path);
        return count(-1);
      } catch {}
    }
  }

  if (load) bundler.__loadBundleAsync = Object.assign(loadPatiently, { isReady: load.isReady });
  return {
    get: () => missing > 0,
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
