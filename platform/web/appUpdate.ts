import type { AppUpdater } from '@/core/device/platform';

/**
 * Resolves when the new version is completely downloaded, or when its download has failed. Reloading the page earlier
 * would start the old version again.
 */
const finished = (worker: ServiceWorker) =>
  new Promise<void>((resolve) => {
    const resolveWhenDone = () => worker.state !== 'installing' && resolve();
    worker.addEventListener('statechange', resolveWhenDone);
    resolveWhenDone();
  });

/**
 * Updates the app in a browser. The new version comes from the service, through the service worker that stores the
 * app's files.
 */
export const webUpdater: AppUpdater = {
  subscribe(listener) {
    const registered = navigator.serviceWorker?.ready;
    void registered?.then((registration) => registration.addEventListener('updatefound', listener));
    return () => void registered?.then((registration) => registration.removeEventListener('updatefound', listener));
  },
  async install() {
    const registration = await navigator.serviceWorker?.getRegistration();
    // Errors are ignored: without a network, the page just starts the old version again.
    await registration?.update().catch(() => undefined);
    const newWorker = registration?.installing ?? registration?.waiting;
    if (newWorker) await finished(newWorker);
    location.reload();
  },
};
