import type { AppUpdater } from '@/core/device/platform';

/** Until the new version lies whole on the device, the old one would start again. */
const finished = (worker: ServiceWorker) =>
  new Promise<void>((resolve) => {
    const look = () => worker.state !== 'installing' && resolve();
    worker.addEventListener('statechange', look);
    look();
  });

/** A browser gets a newer app from the service, through the worker that keeps the app's files. */
export const webUpdater: AppUpdater = {
  subscribe(listener) {
    const kept = navigator.serviceWorker?.ready;
    void kept?.then((registration) => registration.addEventListener('updatefound', listener));
    return () => void kept?.then((registration) => registration.removeEventListener('updatefound', listener));
  },
  async install() {
    const kept = await navigator.serviceWorker?.getRegistration();
    // Without a network the app starts as it is, and tells of the update again.
    await kept?.update().catch(() => undefined);
    const coming = kept?.installing ?? kept?.waiting;
    if (coming) await finished(coming);
    location.reload();
  },
};
