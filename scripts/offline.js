// The browser app's service worker: with it the app starts without a network, on any page.
// The build fills in its list of files.
const files = [];
const name = 'version-BUILD';

/** The newest version comes first, unless it has not arrived whole: each one gets its first page last. */
async function find(wanted) {
  for (const cacheName of (await caches.keys()).reverse()) {
    const [hit, page] = await Promise.all([wanted, '/'].map((one) => caches.match(one, { cacheName })));
    if (hit && page) return { hit, cacheName };
  }
}

async function keep() {
  const former = await find('/');
  // The pages of those versions wait until the new worker has taken over.
  if (former?.cacheName.startsWith('app-')) self.skipWaiting();
  await caches.delete(name);
  const cache = await caches.open(name);
  await cache.addAll(files);
  await cache.put('/', await cache.match('/index.html'));
  // A page that is open while the app is updated, once or a few times, still asks for parts of its own version, which the
  // service no longer has. The names come in the order in which they were made.
  const names = await caches.keys();
  await Promise.all(names.slice(0, -5).map((old) => caches.delete(old)));
}

// A new worker waits until all pages are closed, and the former one starts the new version meanwhile. A browser that changes
// the worker under a page can take minutes for it, or lose what the page asks for just then, such as its database.
self.addEventListener('install', (event) => event.waitUntil(keep()));

self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

self.addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== 'GET' || origin !== location.origin || pathname.startsWith('/v1/')) return;
  const found = find(mode === 'navigate' ? '/' : event.request);
  event.respondWith(found.then((kept) => kept?.hit ?? fetch(event.request)));
});
