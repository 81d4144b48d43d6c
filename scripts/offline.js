// The service worker of the browser app. With it, any page of the app starts without a network. The build fills in the
// list of files.
const files = [];
const name = 'version-BUILD';

/** Finds the newest copy of a file. Skips versions without a first page, since they were not completely stored. */
async function find(wanted) {
  for (const cacheName of (await caches.keys()).reverse()) {
    const [hit, page] = await Promise.all([wanted, '/'].map((one) => caches.match(one, { cacheName })));
    if (hit && page) return { hit, cacheName };
  }
}

async function storeVersion() {
  const newest = await find('/');
  // Early versions of the app named their cache "app-…". Their open pages only change to this version once this worker
  // is active, so the worker must not wait until those pages are closed.
  if (newest?.cacheName.startsWith('app-')) self.skipWaiting();
  await caches.delete(name);
  const cache = await caches.open(name);
  await cache.addAll(files);
  await cache.put('/', await cache.match('/index.html'));
  // Keeps the files of the last five versions, because pages that are still open may need them.
  const names = await caches.keys();
  await Promise.all(names.slice(0, -5).map((old) => caches.delete(old)));
}

// Normally, a new worker waits until all pages are closed, so that no open page loses its worker during a request.
// Meanwhile, the old worker already opens pages in the new version, because `find` takes the newest stored files.
self.addEventListener('install', (event) => event.waitUntil(storeVersion()));

self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

self.addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== 'GET' || origin !== location.origin || pathname.startsWith('/v1/')) return;
  const found = find(mode === 'navigate' ? '/' : event.request);
  event.respondWith(found.then((match) => match?.hit ?? fetch(event.request)));
});
