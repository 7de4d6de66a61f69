/**
 * A resource package replaces the pages that were deployed with the app. Its files lie in a cache of their own,
 * from which a service worker (`public/package_worker.js`) serves them; this host page always comes from the server.
 * The name of the installed version is written last, so that an interrupted installation never runs.
 */
const INSTALLED = 'package'
const FILES_AT_ONCE = 64
const cacheOf = (version: string) => `package-${version}`

/** What this start runs. */
export const running = { version: __APP_VERSION__, pages: '/pages/' }

export async function choosePackage() {
  const version = localStorage.getItem(INSTALLED)
  if (!version || !('serviceWorker' in navigator)) return
  if (version.localeCompare(__APP_VERSION__, 'en', { numeric: true }) <= 0) {
    localStorage.removeItem(INSTALLED)
    await removePackages()
    return
  }
  // A browser may have emptied its caches, and a forced reload leaves the worker out.
  if (!navigator.serviceWorker.controller || !(await caches.has(cacheOf(version)))) return
  Object.assign(running, { version, pages: `/package/${version}/pages/` })
  void removePackages(version)
}

async function removePackages(except = '') {
  for (const name of await caches.keys())
    if (name.startsWith('package-') && name !== cacheOf(except)) await caches.delete(name)
  if (except) return
  const worker = await navigator.serviceWorker.getRegistration()
  await worker?.unregister()
}

export async function keepPackage(version: string, files: Map<string, Response>) {
  const name = cacheOf(version)
  if (localStorage.getItem(INSTALLED) === version && (await caches.has(name))) return
  await caches.delete(name)
  try {
    const cache = await caches.open(name)
    const keep = ([path, file]: [string, Response]) =>
      cache.put(path.startsWith('pages/') ? `/package/${version}/${path}` : `/${path}`, file)
    const waiting = [...files]
    while (waiting.length) await Promise.all(waiting.splice(0, FILES_AT_ONCE).map(keep))
    await navigator.serviceWorker.register('/package_worker.js')
    await navigator.serviceWorker.ready
    localStorage.setItem(INSTALLED, version)
  } catch (error) {
    await caches.delete(name)
    throw error
  }
}
