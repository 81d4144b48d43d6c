/** Served by the app itself, so that it also starts without a network. The second one is that of the app's first versions. */
const ADDRESSES = ['/@powersync/sync.js', '/@powersync/worker.js'] as const;
const LOOK_MS = 3000;

/**
 * All tabs share one sync worker. A tab that was left open while the app was updated may have one from another address: the
 * two would wait for one lock, and one of the tabs would count as offline for as long as the other is open. So the newer tab,
 * which alone knows of both, goes over to the older one's.
 */
export function sharedSyncWorker(databaseFile: string) {
  // Null where a browser has no shared workers, and each page syncs in its turn.
  let address: (typeof ADDRESSES)[number] | null = null;

  /** A single worker that connects anew also waits for the lock, a minute and more while it puts a first download in order. */
  async function areTwo(): Promise<boolean> {
    const { held = [], pending = [] } = await navigator.locks.query();
    const concerned = [...held, ...pending].filter(({ name }) => name === `streaming-sync-sync-${databaseFile}`);
    return new Set(concerned.map(({ clientId }) => clientId)).size > 1;
  }

  return {
    open() {
      address ??= ADDRESSES[0];
      // Named as the sync client would name it.
      return new SharedWorker(address, { name: `shared-powersync-${databaseFile}`, type: 'module' });
    },

    /** Looks out for another worker for as long as the sync runs. Gives what ends that. */
    joinOlder(reconnect: () => Promise<void>): () => void {
      let looks = 0;
      const timer = setInterval(async () => {
        if (address !== ADDRESSES[0]) return;
        // The worker of a tab that was just closed may live on for a moment.
        looks = (await areTwo()) ? looks + 1 : 0;
        if (looks < 2) return;
        address = ADDRESSES[1];
        reconnect().catch(console.warn);
      }, LOOK_MS);
      return () => clearInterval(timer);
    },
  };
}

export type SharedSyncWorker = ReturnType<typeof sharedSyncWorker>;
