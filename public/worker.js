// Serves what lies on the phone (src/runtime/browser/versions.ts); everything else comes from the server as ever.
addEventListener('install', (event) => {
  skipWaiting()
  // Where browsers can do this by themselves, a request needn't wait until the worker has started.
  event.addRoutes?.([
    { condition: { urlPattern: '/assets/*' }, source: 'cache' },
    {
      condition: {
        or: [{ requestMode: 'navigate' }, { urlPattern: '/images/*' }, { urlPattern: '/icon.svg' }],
      },
      source: 'fetch-event',
    },
    { condition: { urlPattern: new URLPattern({}) }, source: 'network' },
  ])
})
addEventListener('activate', (event) => event.waitUntil(clients.claim()))

addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  if (origin !== location.origin) return
  if (request.mode === 'navigate' && pathname === '/') event.respondWith(openApp(request))
  else if (pathname === '/frame.html') event.respondWith(openFrame())
  else if (request.cache !== 'reload' && /^\/(assets|images)\/|^\/icon\.svg$/.test(pathname))
    event.respondWith(findKept(pathname).then((kept) => kept ?? fetch(request)))
})

/** The newest first: a picture may have changed from one version to the next. */
async function findKept(path) {
  try {
    for (const cacheName of (await caches.keys()).reverse()) {
      const kept = await caches.match(path, { cacheName, ignoreVary: true })
      if (kept) return kept
    }
  } catch {
    // Where the browser's store is broken, the server has everything.
  }
}

/**
 * The server's host page is the newest; where it doesn't come, the one on the phone starts its own version. That may be
 * too old, and the app then asks for the newest.
 */
async function openApp(request) {
  const patience = request.url.includes('?newest') ? 30000 : 3000
  const kept = findKept('/')
  const answer = fetch(request)
  const useful = answer.then((answer) => (answer.status < 400 ? answer : kept))
  const late = new Promise((resolve) => setTimeout(resolve, patience, kept))
  return (await Promise.race([useful, late]).catch(() => kept)) ?? answer
}

/** An empty page, which becomes one of the app's. The host page's policy holds for it, but for who may frame that. */
async function openFrame() {
  const host = (await findKept('/')) ?? (await fetch('/', { cache: 'force-cache' }))
  const policy = host.headers.get('Content-Security-Policy') ?? ''
  return new Response('<!doctype html>', {
    headers: {
      'Content-Type': 'text/html; charset=utf-8',
      'Content-Security-Policy': policy.replace(/frame-ancestors[^;,]*/g, ''),
    },
  })
}
