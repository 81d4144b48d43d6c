// The browser app's service worker: with it the app starts without a network, on any page.
// The build fills in its list of files.
const files = [];
const name = 'app-BUILD';

self.addEventListener('install', (event) => {
  event.waitUntil(caches.open(name).then((cache) => cache.addAll(files)));
  self.skipWaiting();
});

// A page that is open while the app is updated, once or a few times, still asks for parts of its own version, which the
// service no longer has. `keys` come in the order in which they were made.
self.addEventListener('activate', (event) => {
  const drop = (keys) => Promise.all(keys.slice(0, -5).map((key) => caches.delete(key)));
  event.waitUntil(
    caches
      .keys()
      .then(drop)
      .then(() => self.clients.claim()),
  );
});

self.addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== 'GET' || origin !== location.origin || pathname.startsWith('/v1/')) return;
  const wanted = mode === 'navigate' ? '/' : event.request;
  const cached = caches.match(wanted, { cacheName: name }).then((hit) => hit ?? caches.match(wanted));
  event.respondWith(cached.then((hit) => hit ?? fetch(event.request)));
});
