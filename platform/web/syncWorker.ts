/** Served by the app itself, so that it also starts without a network. The second one is that of the app's first versions. */
const ADDRESSES = ['/@powersync/sync.js', '/@powersync/worker.js'] as const;
const LOOK_MS = 3000;

/**
 * All tabs share one sync worker. A tab that was left open while the app was updated may have one from another address: the
 * two would wait for one lock, and one of the tabs would count as offline for as long as the other is open. So the newer tab,
 * which alone knows of both, goes over to the older one's.
 */
export function sharedSyncWorker(databaseFile: string) {
  let address: (typeof ADDRESSES)[number] = ADDRESSES[0];

  async function isLockWaitedFor(): Promise<boolean> {
    const { pending = [] } = await navigator.locks.query();
    return pending.some(({ name }) => name === `streaming-sync-sync-${databaseFile}`);
  }

  return {
    // Named as the sync client would name it.
    open: () => new SharedWorker(address, { name: `shared-powersync-${databaseFile}`, type: 'module' }),

    /** Looks out for another worker for as long as the sync runs. Gives what ends that. */
    joinOlder(reconnect: () => Promise<void>): () => void {
      let looks = 0;
      const timer = setInterval(async () => {
        // A worker that connects anew waits for itself, but not for long.
        looks = (await isLockWaitedFor()) ? looks + 1 : 0;
        if (looks < 2 || address === ADDRESSES[1]) return;
        address = ADDRESSES[1];
        await reconnect();
      }, LOOK_MS);
      return () => clearInterval(timer);
    },
  };
}

export type SharedSyncWorker = ReturnType<typeof sharedSyncWorker>;
