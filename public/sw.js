// Serves the files that the app has stored under ordinary addresses, and the app itself while offline.
// src/platform/files.web.ts writes the files into a database, this worker the app into a cache.
// Opens the app after a tap on a notification.
const APP = 'app'
/** Entries of the cache that tell which version a window runs. */
const WINDOWS = '/windows/'
/** Its entry for a notification that has opened the app, which asks for it: see src/platform/notifications.web.ts. */
const TAPPED = '/tapped'
/** How long the server may keep silent when its answer is stored already, in milliseconds. */
const PATIENCE = 3000

// A new version of this worker waits until the app's windows are closed. While it pushes the one before aside, Chromium can
// lose a page that is opened or reloaded at that moment: it would stay blank for minutes.
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))

// A page that was loaded past this worker, as on the first visit, sends the addresses that it has loaded.
self.addEventListener('message', (event) => {
  if (event.data === 'keep the whole app') return event.waitUntil(keepWholeApp())
  const missed = event.data.map((address) => new URL(address, self.location.origin))
  event.waitUntil(self.clients.claim())
  event.waitUntil(keepFirstVisit(missed.filter((url) => isScript(url) || isAppFile(url))))
})

self.addEventListener('fetch', (event) => {
  const { request } = event
  const url = new URL(request.url)
  if (request.method !== 'GET' || url.origin !== self.location.origin) return
  // Firebase's own pages, such as the one for a new password.
  if (url.pathname.startsWith('/__/')) return
  if (url.pathname.startsWith('/stored/')) event.respondWith(storedFile(request, url))
  else if (request.mode === 'navigate') {
    // The app's own pages have no file ending.
    if (!/\.\w+$/.test(url.pathname)) event.respondWith(page(request, event))
  } else if (isScript(url) || hasHash(url))
    event.respondWith(kept(request).then((found) => found ?? fetchAndKeep(request, event)))
  else if (isAppFile(url)) event.respondWith(newest(request, fetchAndKeep(request, event)))
})

self.addEventListener('notificationclick', (event) => {
  event.notification.close()
  event.waitUntil(openTapped(event.notification))
})

async function openTapped({ tag, title, body, data }) {
  const tapped = { id: tag, title, body, data }
  const windows = await self.clients.matchAll({ type: 'window' })
  // On a computer, the app sits in a frame of its window.
  const app = windows.find(({ frameType }) => frameType === 'nested') ?? windows[0]
  if (!app) {
    const cache = await caches.open(APP)
    const entry = new Response(JSON.stringify({ ...tapped, tappedAt: Date.now() }))
    await cache.put(TAPPED, entry).catch(() => {}) // on a full device, the app just opens
    return self.clients.openWindow('/')
  }
  app.postMessage(tapped)
  await app.focus()
}

/** The names of scripts change with their content, as do those with a hash. */
const isScript = (url) => url.origin === self.location.origin && url.pathname.startsWith('/_expo/static/')
const hasHash = (url) => /[.-][0-9a-f]{32}(@\dx)?\.\w+$/.test(url.pathname)
/** Not the bundles of a development server: they are large and change all the time. */
const isAppFile = (url) =>
  url.origin === self.location.origin && /^\/((assets|fonts)\/.*|[^/]+)\.(?!bundle$)\w+$/.test(url.pathname)

/** A font is asked for with other headers than by this worker, and is the same for all of them. */
const kept = (request) => caches.match(request, { cacheName: APP, ignoreVary: true })

const isPage = (response) => /^text\/html/i.test(response.headers.get('content-type') ?? '')

/**
 * Fetches what is to be kept. No file of the app is a page: where one comes, a company's or a school's filter has answered in
 * the server's place. And what was missing on the server for a moment, the browser may remember as missing for a year.
 */
async function fetchFile(request, options) {
  let response = await fetch(request, options)
  if (response.status === 404 || isPage(response)) response = await fetch(request, { cache: 'reload' })
  if (response.ok && isPage(response)) throw new TypeError(`A page has come in place of ${response.url}`)
  return response
}

/** A file that is here already belongs to the stored version of the app, and is replaced with that. */
async function fetchAndKeep(request, event) {
  const response = await fetchFile(request)
  if (response.status === 200 && !(await kept(request))) {
    const copy = response.clone()
    event.waitUntil(caches.open(APP).then((cache) => cache.put(request, copy)))
  }
  if (response.status === 404 && isScript(new URL(request.url))) event.waitUntil(giveUpVersion(event.clientId))
  return response
}

/**
 * The server has only a newer version, and what this window runs was never here as a whole: the next start waits for the
 * server's page, however long that takes.
 */
async function giveUpVersion(clientId) {
  const cache = await caches.open(APP)
  const [stored, running] = await Promise.all([cache.match('/'), cache.match(WINDOWS + clientId)])
  if (stored && running && `${scriptsOf(await stored.text())}` === (await running.text())) await cache.delete('/')
}

/** Whether the last answer timed out: then later files don't wait for theirs. */
let isSilent = false

/** The server's answer or, when it fails, tells of a failure or doesn't come in time, the one that is stored. */
async function newest(request, answer) {
  const answered = answer.then((response) => {
    isSilent = false
    return response
  })
  answered.catch(() => {}) // handled below, if it is still awaited
  const stored = await kept(request)
  if (!stored) return answered
  let timer
  const late = new Promise((resolve) => {
    timer = setTimeout(resolve, isSilent ? 0 : PATIENCE)
  }).then(() => {
    isSilent = true
    return stored
  })
  // A newer version may lack a file that this one still needs.
  const isSound = ({ status }) => status < 500 && status !== 404
  const sound = answered.then(
    (response) => (isSound(response) ? response : stored),
    () => stored,
  )
  return Promise.race([sound, late]).finally(() => clearTimeout(timer))
}

/** Every address of the app shows the same page; what else the server has to show is none of ours. */
async function page(request, event) {
  const answer = fetchWhole(request).then(bringScripts)
  event.waitUntil(answer.catch(() => {}))
  const response = await newest('/', answer)
  if (event.resultingClientId) event.waitUntil(noteWindow(event.resultingClientId, response.clone()))
  return response
}

/** A page that breaks off is none. */
async function fetchWhole(request) {
  const response = await fetch(request)
  await response.clone().arrayBuffer()
  return response
}

/** A new version's page opens when it can begin. Until then, the version before is shown. */
async function bringScripts(response) {
  if (!(await kept('/'))) return response
  const scripts = scriptsOf(await response.clone().text())
  const areHere = await Promise.all(scripts.map(kept))
  if (!areHere.every(Boolean)) await keepMissing(scripts)
  return response
}

/** The scripts of a page. They tell one version of the app from another. */
const scriptsOf = (text) => text.match(/\/_expo\/static\/[\w/.-]+\.js/g) ?? []

async function noteWindow(id, response) {
  const cache = await caches.open(APP)
  await cache.put(WINDOWS + id, new Response(`${scriptsOf(await response.text())}`))
}

/** Stores files that aren't here yet: one after the other, so that whatever the learner opens meanwhile comes first. */
async function keepMissing(addresses) {
  const cache = await caches.open(APP)
  const isHere = new Set((await cache.keys()).map(({ url }) => url))
  for (const address of addresses) {
    if (isHere.has(new URL(address, self.location).href)) continue
    const response = await fetchFile(address)
    if (!response.ok) throw new Error(`${address} could not be fetched: ${response.status}`)
    await cache.put(address, response)
  }
}

async function keepFirstVisit(urls) {
  for (const { href } of urls) await keepMissing([href]).catch(() => {}) // the page looks for what it needs
  if (!(await kept('/'))) await keepPage()
}

/**
 * Brings the server's version of the app here. The page comes last: until all is here, an offline start shows the
 * version before.
 */
async function keepWholeApp() {
  const response = await fetch('/app-files.json', { cache: 'no-cache' })
  if (!response.ok) return
  const files = await response.json()
  await keepMissing(files)
  const version = await keepPage()
  if (version) await removeOtherVersions(version, files)
}

/** Returns the version that is stored now, unless the server has got yet another one, whose scripts aren't here. */
async function keepPage() {
  const response = await fetch('/', { cache: 'no-cache' })
  const text = await response.clone().text()
  const scripts = scriptsOf(text)
  const areHere = await Promise.all(scripts.map(kept))
  if (response.status !== 200 || scripts.length === 0 || !areHere.every(Boolean)) return undefined
  const old = await kept('/')
  if (old && (await old.text()) !== text) await renewFiles()
  await (await caches.open(APP)).put('/', response)
  return `${scripts}`
}

/** Files that have the same name in every version, such as fonts. */
async function renewFiles() {
  const cache = await caches.open(APP)
  const files = (await cache.keys()).filter(({ url }) => isAppFile(new URL(url)) && !hasHash(new URL(url)))
  const answers = await Promise.all(files.map(({ url }) => fetchFile(url, { cache: 'no-cache' })))
  for (const [index, answer] of answers.entries()) if (answer.status === 200) await cache.put(files[index], answer)
}

/** Files of other versions stay as long as a window runs one of these: it still loads some. */
async function removeOtherVersions(version, files) {
  const cache = await caches.open(APP)
  const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
  const running = await Promise.all(windows.map(async ({ id }) => (await cache.match(WINDOWS + id))?.text()))
  const isAlone = running.every((each) => each === version)
  for (const request of await cache.keys()) {
    const url = new URL(request.url)
    const isOld = isAlone && (isScript(url) || hasHash(url)) && !files.includes(url.pathname)
    // One that is only just opening isn't among the windows, but has its entry.
    const isClosed =
      url.pathname.startsWith(WINDOWS) && !(await self.clients.get(url.pathname.slice(WINDOWS.length)))
    if (isOld || isClosed) await cache.delete(request)
  }
}

/** The database in which the page keeps files. */
let files
function openFiles() {
  files ??= new Promise((resolve, reject) => {
    const request = indexedDB.open('app-files')
    request.onupgradeneeded = () => request.result.createObjectStore('entries')
    request.onerror = () => reject(request.error)
    request.onsuccess = () => resolve(request.result)
  }).then((database) => Object.assign(database, { onclose: () => (files = undefined) }))
  files.catch(() => (files = undefined))
  return files
}

async function findFile(place) {
  const request = (await openFiles()).transaction('entries').objectStore('entries').get(place)
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}

async function storedFile(request, url) {
  const file = await findFile(url.pathname)
  if (!file) return new Response(null, { status: 404 })
  const whole = new Blob([file.content], { type: file.type })
  const headers = { 'content-type': file.type, 'content-length': `${whole.size}` }
  const range = /^bytes=(\d*)-(\d*)$/.exec(request.headers.get('range') ?? '')
  if (!range || !(range[1] || range[2])) return new Response(whole, { headers })

  // Sound and video are fetched in pieces: "5-9", "5-" or, the last five bytes, "-5".
  const start = range[1] ? Number(range[1]) : Math.max(0, whole.size - Number(range[2]))
  const end = range[1] && range[2] ? Math.min(Number(range[2]), whole.size - 1) : whole.size - 1
  if (start > end) return new Response(null, { status: 416, headers: { 'content-range': `bytes */${whole.size}` } })
  return new Response(whole.slice(start, end + 1), {
    status: 206,
    headers: {
      ...headers,
      'content-length': `${end + 1 - start}`,
      'content-range': `bytes ${start}-${end}/${whole.size}`,
    },
  })
}
