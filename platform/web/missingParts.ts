import type { MissingParts, Observable } from '@/core/device/platform';

type LoadPart = ((path: unknown) => Promise<void>) & { isReady?: unknown };

const RETRY_MS = 2000;
/** Shorter waits are not shown, since the loading indicator would only flicker. */
const SLOW_MS = 300;

/**
 * Repeats a failed download of a page's code until it succeeds: the router would otherwise crash the whole app. The
 * result tells whether the app is waiting for a download.
 */
export function awaitMissingParts(): Observable<MissingParts> {
  const bundler = globalThis as { __loadBundleAsync?: LoadPart };
  const load = bundler.__loadBundleAsync;
  const listeners = new Set<() => void>();
  const waits = new Map<object, MissingParts>();

  function tell(wait: object, state: MissingParts) {
    if (state) waits.set(wait, state);
    else if (!waits.delete(wait)) return;
    for (const listener of listeners) listener();
  }

  async function loadPatiently(path: unknown) {
    const wait = {};
    const slow = setTimeout(() => tell(wait, 'slow'), SLOW_MS);
    while (true) {
      try {
        await load?.(path);
        clearTimeout(slow);
        return tell(wait, null);
      } catch {
        clearTimeout(slow);
        tell(wait, 'unreachable');
      }
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    }
  }

  if (load) bundler.__loadBundleAsync = Object.assign(loadPatiently, { isReady: load.isReady });
  return {
    get() {
      const states = [...waits.values()];
      return states.includes('unreachable') ? 'unreachable' : (states[0] ?? null);
    },
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  };
}
