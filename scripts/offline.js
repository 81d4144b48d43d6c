// The browser app's service worker: with it the app starts without a network, on any page.
// The build fills in its list of files.
const files = [];
const name = 'app-BUILD';

self.addEventListener('install', (event) => {
  event.waitUntil(caches.open(name).then((cache) => cache.addAll(files)));
  self.skipWaiting();
});

self.addEventListener('activate', (event) => {
  const drop = (keys) => Promise.all(keys.filter((key) => key !== name).map((key) => caches.delete(key)));
  event.waitUntil(caches.keys().then(drop));
});

self.addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== 'GET' || origin !== location.origin || pathname.startsWith('/v1/')) return;
  const cached = caches.match(mode === 'navigate' ? '/' : event.request);
  event.respondWith(cached.then((hit) => hit ?? fetch(event.request)));
});
