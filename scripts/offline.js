// The service worker of the browser app. With it, any page of the app starts without a network. The build fills in the
// list of files.
const files = [];
const name = 'version-BUILD';

/**
 * Finds a file in the newest completely stored version of the app that contains it. The first page of a version is
 * stored last, so a version without its first page is incomplete.
 */
async function find(wanted) {
  for (const cacheName of (await caches.keys()).reverse()) {
    const [hit, page] = await Promise.all([wanted, '/'].map((one) => caches.match(one, { cacheName })));
    if (hit && page) return { hit, cacheName };
  }
}

async function storeVersion() {
  const newest = await find('/');
  // Old versions of the app named their cache "app-…". During an update, their pages wait until the new worker is
  // active. So the new worker must not wait until these pages are closed.
  if (newest?.cacheName.startsWith('app-')) self.skipWaiting();
  await caches.delete(name);
  const cache = await caches.open(name);
  await cache.addAll(files);
  await cache.put('/', await cache.match('/index.html'));
  // Keeps the files of the last five versions. A page that stays open while the app is updated still needs files of its
  // own version, which the service no longer has. The names are in the order in which the caches were made.
  const names = await caches.keys();
  await Promise.all(names.slice(0, -5).map((old) => caches.delete(old)));
}

// The worker of a new version normally takes over only once all pages are closed. In some browsers, changing the worker
// of an open page takes minutes, or loses a file that the page is just requesting. The old worker already uses the new
// version for pages that are opened meanwhile.
self.addEventListener('install', (event) => event.waitUntil(storeVersion()));

self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

self.addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== 'GET' || origin !== location.origin || pathname.startsWith('/v1/')) return;
  const found = find(mode === 'navigate' ? '/' : event.request);
  event.respondWith(found.then((match) => match?.hit ?? fetch(event.request)));
});
