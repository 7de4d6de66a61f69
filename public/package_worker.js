// Serves what an installed resource package holds; everything else comes from the server as ever.
self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

self.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url)
  if (origin === location.origin && /^\/(package|assets|images)\//.test(pathname)) {
    event.respondWith(answer(event.request, pathname))
  }
})

async function answer(request, pathname) {
  const kept = await caches.match(request, { ignoreSearch: true })
  // Another tab may still run a version that has been replaced since: it goes on with the deployed pages.
  return kept ?? fetch(pathname.startsWith('/package/') ? pathname.replace(/^\/package\/[^/]+/, '') : request)
}
