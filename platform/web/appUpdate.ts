import type { AppUpdater } from '@/core/device/platform';

/**
 * Resolves when the new version is completely downloaded. Reloading the page earlier would start the old version again.
 */
const finished = (worker: ServiceWorker) =>
  new Promise<void>((resolve) => {
    const look = () => worker.state !== 'installing' && resolve();
    worker.addEventListener('statechange', look);
    look();
  });

/**
 * Updates the app in a browser. The new version comes from the service, through the service worker that stores the
 * app's files.
 */
export const webUpdater: AppUpdater = {
  subscribe(listener) {
    const kept = navigator.serviceWorker?.ready;
    void kept?.then((registration) => registration.addEventListener('updatefound', listener));
    return () => void kept?.then((registration) => registration.removeEventListener('updatefound', listener));
  },
  async install() {
    const kept = await navigator.serviceWorker?.getRegistration();
    // Without a network, the page starts the old version again, which then offers the update once more.
    await kept?.update().catch(() => undefined);
    const coming = kept?.installing ?? kept?.waiting;
    if (coming) await finished(coming);
    location.reload();
  },
};
