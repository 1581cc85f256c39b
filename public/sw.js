// Serves the files that the app has stored under ordinary addresses, and the app itself while there is no connection.
// src/platform/files.web.ts writes the first cache, this worker the second.
const FILES = 'files'
const APP = 'app'

self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

// A page that was loaded past this worker, as on the first visit, sends the addresses that it has loaded.
self.addEventListener('message', (event) => {
  if (event.data === 'keep the whole app') return event.waitUntil(keepWholeApp(event))
  const missed = event.data.map((address) => new URL(address, self.location.origin))
  event.waitUntil(self.clients.claim())
  event.waitUntil(fetchPage('/', event))
  for (const url of missed) if (isUnchanging(url) || isAppFile(url)) event.waitUntil(fetchAndKeep(url.href, event))
})

self.addEventListener('fetch', (event) => {
  const { request } = event
  const url = new URL(request.url)
  if (request.method !== 'GET' || url.origin !== self.location.origin) return
  if (url.pathname.startsWith('/stored/')) event.respondWith(storedFile(request, url))
  else if (request.mode === 'navigate') {
    // The app's own pages have no file ending.
    if (!/\.\w+$/.test(url.pathname)) event.respondWith(page(request, event))
  } else if (isUnchanging(url)) event.respondWith(kept(request).then((found) => found ?? fetchAndKeep(request, event)))
  else if (isAppFile(url)) event.respondWith(fetchAndKeep(request, event).catch((error) => keptOr(request, error)))
})

/** The names of these files change with their content. */
const isUnchanging = (url) => url.origin === self.location.origin && url.pathname.startsWith('/_expo/static/')
/** Not the bundles of a development server: they are large and change all the time. */
const isAppFile = (url) =>
  url.origin === self.location.origin && /^\/((assets|fonts)\/.*|[^/]+)\.(?!bundle$)\w+$/.test(url.pathname)

/** A font is asked for with other headers than by this worker, and is the same for all of them. */
const kept = (request) => caches.match(request, { cacheName: APP, ignoreVary: true })

async function keptOr(request, error) {
  const found = await kept(request)
  if (!found) throw error
  return found
}

async function fetchAndKeep(request, event) {
  const response = await fetch(request)
  if (response.status === 200) {
    const copy = response.clone()
    event.waitUntil(caches.open(APP).then((cache) => cache.put(request, copy)))
  }
  return response
}

/** One file after the other, so that whatever the learner opens meanwhile comes first. */
async function keepWholeApp(event) {
  const response = await fetch('/app-files.json')
  if (!response.ok) return
  for (const address of await response.json()) if (!(await kept(address))) await fetchAndKeep(address, event)
}

/** Every address of the app shows the same page; what else the server has to show is none of ours. */
const page = (request, event) =>
  (new URL(request.url).pathname === '/' ? fetchPage(request, event) : fetch(request)).catch((error) =>
    keptOr('/', error),
  )

async function fetchPage(request, event) {
  const response = await fetch(request)
  if (response.status === 200) event.waitUntil(keepPage(response.clone()))
  return response
}

/** A page that differs is a new version of the app: the scripts that only the old one named go. */
async function keepPage(response) {
  const text = await response.clone().text()
  const old = await kept('/')
  if (old && (await old.text()) === text) return
  const cache = await caches.open(APP)
  await cache.put('/', response)
  for (const request of await cache.keys()) {
    const url = new URL(request.url)
    if (old && isUnchanging(url) && !text.includes(url.pathname)) await cache.delete(request)
  }
}

async function storedFile(request, url) {
  const response = await caches.match(url.origin + url.pathname, { cacheName: FILES })
  if (!response) return new Response(null, { status: 404 })
  const range = /^bytes=(\d*)-(\d*)$/.exec(request.headers.get('range') ?? '')
  if (!range || !(range[1] || range[2])) return response

  // Sound and video are fetched in pieces: "5-9", "5-" or, the last five bytes, "-5".
  const whole = await response.blob()
  const start = range[1] ? Number(range[1]) : Math.max(0, whole.size - Number(range[2]))
  const end = range[1] && range[2] ? Math.min(Number(range[2]), whole.size - 1) : whole.size - 1
  if (start > end) return new Response(null, { status: 416, headers: { 'content-range': `bytes */${whole.size}` } })
  return new Response(whole.slice(start, end + 1), {
    status: 206,
    headers: {
      'content-type': response.headers.get('content-type'),
      'content-length': `${end + 1 - start}`,
      'content-range': `bytes ${start}-${end}/${whole.size}`,
    },
  })
}
