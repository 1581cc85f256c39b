import assert from 'node:assert/strict'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { after } from 'node:test'
import { setTimeout as pause } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { serveApp } from './app'
import { test } from './browserTest'
import { findLogin, until } from './steps'

const app = serveApp()

/** Stands between the browser and the app. A new version differs in the names of two scripts. */
async function openWay() {
  const way = {
    ...{ version: 1, isSilent: false, breaksOff: false, stalls: false, isFirstVisit: false, isSlow: false },
    ...{ isFiltered: false, fails: false, hasNewWorker: false, lacksFonts: false },
  }
  const read = async (address: string) => (await fetch(new URL(address, app.url()))).text()
  const [address = '', script = ''] = /[^"]+(index-[0-9a-f]{32})\.js/.exec(await read('/')) ?? []
  const later = /AppNavigation-[0-9a-f]{32}/.exec(await read(address))?.[0] ?? ''
  const server = createServer(async ({ url = '/' }, response) => {
    while (way.isSilent) await pause(100)
    while (way.stalls && url.startsWith('/_expo/')) await pause(100)
    if (way.isFiltered && url !== '/')
      return response.writeHead(200, { 'content-type': 'text/html' }).end('<html>Not here</html>')
    if (way.fails) return response.writeHead(503).end()
    if (way.lacksFonts && url.startsWith('/fonts/')) return response.writeHead(404).end()
    if (way.breaksOff && url.startsWith('/_expo/')) return response.destroy()
    // Slow fonts, and a visit that is too short for the rest of the app.
    if (way.isFirstVisit && url.startsWith('/fonts/')) await pause(6000)
    if (way.isFirstVisit && url === '/app-files.json') return response.destroy()
    if (way.isSlow && url === '/') await pause(4000)
    const [, name, version = way.version] = /(index|AppNavigation)-(\d+)\.js/.exec(url) ?? []
    // The server keeps no old version's files.
    if (name === 'AppNavigation' && Number(version) !== way.version) return response.writeHead(404).end()
    const file = url.replace(/index-\d+(?=\.)/, script).replace(/AppNavigation-\d+(?=\.)/, later)
    // At the end, the app is gone before its last visitor is.
    const answer = await fetch(app.url() + file).catch(() => undefined)
    if (!answer) return response.destroy()
    const type = answer.headers.get('content-type') ?? ''
    const body = Buffer.from(await answer.arrayBuffer())
    response.writeHead(answer.status, { 'content-type': type, 'cache-control': 'no-cache' })
    if (url === '/sw.js' && way.hasNewWorker) response.write('// new\n')
    const names = (text: string) =>
      text.replaceAll(script, `index-${version}`).replaceAll(later, `AppNavigation-${version}`)
    response.end(/html|json/.test(type) || name === 'index' ? names(`${body}`) : body)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  after(() => {
    server.closeAllConnections()
    server.close()
  })
  return { way, baseURL: `http://localhost:${(server.address() as AddressInfo).port}` }
}

/** After a short first visit: the first page is stored, and not what comes after it. */
async function lookIn({ way, baseURL }: Awaited<ReturnType<typeof openWay>>) {
  way.isFirstVisit = true
  const page = await app.open({ baseURL })
  await until(() => page.evaluate(async () => !!(await caches.match('/'))))
  await page.evaluate(async () => {
    const cache = await caches.open('app')
    for (const request of await cache.keys()) if (request.url.includes('AppNavigation')) await cache.delete(request)
  })
  way.isFirstVisit = false
  return page
}

/** The versions of which the browser has the page and scripts, and whether every script of the app is among them. */
const storedBy = (page: Page) =>
  page.evaluate(async () => {
    const cache = await caches.open('app')
    const names = (await cache.keys()).map(({ url }) => new URL(url).pathname)
    const files: string[] = await (await fetch('/app-files.json')).json()
    const text = (await (await cache.match('/'))?.text()) ?? ''
    return {
      page: Number(/index-(\d+)\./.exec(text)?.[1]),
      scripts: names.flatMap((name) => /index-(\d+)\./.exec(name)?.[1] ?? []).sort(),
      isWhole: files.every((file) => names.includes(file)),
    }
  })

test('the app opens without a connection once it has been visited', async () => {
  const { way, baseURL } = await openWay()
  way.isFirstVisit = true
  const page = await app.open({ baseURL })
  await (await findLogin(page)).waitFor()
  await page.evaluate(async () => {
    await document.fonts.ready
    const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
    const needed = loaded.filter((address) => /\/(_expo\/static|fonts)\//.test(address))
    const { serviceWorker } = navigator
    while (
      !serviceWorker.controller ||
      (await Promise.all(['/', ...needed].map((address) => caches.match(address, { ignoreVary: true })))).includes(
        undefined,
      )
    )
      await new Promise((resolve) => setTimeout(resolve, 50))
  })
  await page.context().setOffline(true)
  await page.goto('/')
  await page.waitForFunction(() => [...document.fonts].some(({ status }) => status === 'loaded'))
  assert.ok(await page.evaluate(() => [...document.fonts].every(({ status }) => status !== 'error')))
  // The page for a new password is the host's own, not the app's.
  await assert.rejects(page.goto('/__/auth/action'), /ERR_INTERNET_DISCONNECTED/)
})

test('a new version replaces the old one only once it is complete, and a silent server doesn’t hold up the app', async () => {
  const { way, baseURL } = await openWay()
  const page = await app.open({ baseURL })
  const introduction = page.getByRole('button', { name: "I'm new here" })
  await until(async () => (await storedBy(page)).isWhole)
  await introduction.waitFor()

  // The new version's page comes, and nothing after it.
  for (const failure of [{ stalls: true }, { stalls: false, breaksOff: true }]) {
    Object.assign(way, { version: 2, lacksFonts: true }, failure)
    await page.reload()
    await introduction.waitFor({ timeout: 10_000 })
    await page.waitForFunction(() => [...document.fonts].some(({ status }) => /^(loaded|error)$/.test(status)))
    assert.ok(await page.evaluate(() => [...document.fonts].every(({ status }) => status !== 'error')))
  }
  way.lacksFonts = false
  await page.context().setOffline(true)
  await page.reload()
  await introduction.waitFor()
  // The login's picture was never shown before.
  await (await findLogin(page)).click()
  await page.waitForFunction(() =>
    [...document.images].some(({ src, naturalWidth }) => src.includes('/login.') && naturalWidth > 0),
  )
  await page.context().setOffline(false)

  Object.assign(way, { breaksOff: false, isSilent: true })
  const begin = Date.now()
  await page.reload()
  await introduction.waitFor()
  assert.ok(Date.now() - begin < 10_000)

  // The late answers bring the new version, but leave this window the scripts that it runs.
  way.isSilent = false
  await until(async () => (await storedBy(page)).page === 2)
  assert.deepEqual(await storedBy(page), { page: 2, scripts: ['1', '2'], isWhole: true })
  await page.reload()
  await until(async () => (await storedBy(page)).scripts.join() === '2')
})

test('after a short first visit, a second try loads the newest version, even on a slow connection', async () => {
  const line = await openWay()
  const page = await lookIn(line)
  Object.assign(line.way, { version: 2, isSlow: true })
  await page.reload()
  await page.getByRole('button', { name: 'Tap to try again' }).click()
  await page.getByRole('button', { name: "I've been here before" }).click()
  await page.getByLabel('Password', { exact: true }).waitFor()
})

test('pages that a filter or a failing server has shown in place of the app are not kept', async () => {
  const line = await openWay()
  const { way } = line
  const page = await lookIn(line)
  way.isFiltered = true
  await page.reload()
  const again = page.getByRole('button', { name: 'Tap to try again' })
  await again.waitFor()
  way.isFiltered = false
  await again.click()
  await (await findLogin(page)).click()
  await page.getByLabel('Password', { exact: true }).waitFor()

  way.hasNewWorker = true
  await page.evaluate(async () => {
    await (await navigator.serviceWorker.getRegistration())?.update()
  })
  // Pushing the worker before aside could cost the page that is opened next.
  await until(() => page.evaluate(async () => !!(await navigator.serviceWorker.getRegistration())?.waiting))
  await until(async () => (await storedBy(page)).isWhole)
  way.fails = true
  await page.goto('/')
  await (await findLogin(page)).waitFor()
  await page.waitForFunction(() => [...document.fonts].some(({ status }) => status === 'loaded'))
})
