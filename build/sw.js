// The build puts CACHE, the name of this version, FILES, the names of its files, and PACKAGE_PAGE before this.

const page = new URL('./', location.href)
const files = new Set(FILES.map(file => new URL(file, page).pathname))
const assets = new URL('assets/', page).pathname
const storedFiles = new URL('files/', page).pathname

self.addEventListener('install', event => {
  const requests = [...files].map(file => new Request(file, { cache: 'reload' }))
  event.waitUntil(caches.open(CACHE).then(cache => cache.addAll(requests)))
})

// A page that starts asks this version to take over. Another page that is open would miss the files of its own.
self.addEventListener('message', event => {
  const takeOver = async () => {
    // What the page asks for while the versions change may never come: it gets the time to start.
    await new Promise(resolve => setTimeout(resolve, 3000))
    const pages = await self.clients.matchAll({ includeUncontrolled: true })
    if (pages.length === 1) await self.skipWaiting()
  }
  event.waitUntil(takeOver())
})
if (!files.size) self.skipWaiting()

self.addEventListener('activate', event => {
  const cleanUp = async () => {
    // The version before stays for a page that is in use.
    const others = (await caches.keys()).filter(name => name !== CACHE)
    for (const name of others.slice(0, -1)) await caches.delete(name)
    await self.clients.claim()
  }
  event.waitUntil(cleanUp())
})

self.addEventListener('fetch', event => {
  const { method, url } = event.request
  const { origin, pathname } = new URL(url)
  if (method !== 'GET' || origin !== location.origin) return
  if (pathname.startsWith(storedFiles)) event.respondWith(storedFile(event.request, pathname.slice(storedFiles.length)))
  else if (files.has(pathname) || pathname.startsWith(assets)) event.respondWith(appFile(event.request, pathname))
  if (pathname === page.pathname) event.waitUntil(renewSettings().catch(() => {}))
})

/** The firm may have changed settings in its start page. What differs in anything else isn't the page of this version. */
async function renewSettings() {
  const cache = await caches.open(CACHE)
  const [known, fresh] = await Promise.all([cache.match(page.pathname), fetch(page, { cache: 'no-cache' })])
  const texts = [known, fresh].map(async answer => (await answer.clone().text()).replace(/<input\b[^>]*>/g, ''))
  const [before, now] = await Promise.all(texts)
  if (before === now) await cache.put(page, fresh)
}

async function appFile(request, pathname) {
  const cache = await caches.open(CACHE)
  const file =
    (await cache.match(pathname, { ignoreVary: true })) ?? (await caches.match(pathname, { ignoreVary: true }))
  return file ?? fetch(request)
}

async function storedFile(request, path) {
  const names = path.split('/').map(decodeURIComponent)
  const name = names.pop()
  let file
  try {
    let folder = await navigator.storage.getDirectory()
    for (const part of ['files', ...names]) folder = await folder.getDirectoryHandle(part)
    file = await (await folder.getFileHandle(name)).getFile()
  } catch {
    return new Response('No such file', { status: 404 })
  }
  const headers = {
    'Content-Type': file.type || 'application/octet-stream',
    'Accept-Ranges': 'bytes',
    // A downloaded page reaches neither the client's data nor any server.
    'Content-Security-Policy': "sandbox allow-scripts; default-src 'unsafe-inline' 'unsafe-eval' data: blob:",
  }
  if (/\.html?$/i.test(name)) {
    headers['Content-Type'] = 'text/html;charset=utf-8'
    return new Response(`<!doctype html><script>{${PACKAGE_PAGE}}</script>`, { headers })
  }
  // Videos are played and searched by ranges.
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(request.headers.get('range')) ?? []
  if (from === undefined) return new Response(file, { headers })
  const end = Math.min(to ? Number(to) + 1 : file.size, file.size)
  headers['Content-Range'] = `bytes ${from}-${end - 1}/${file.size}`
  return new Response(file.slice(Number(from), end), { status: 206, headers })
}
