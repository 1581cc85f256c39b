import assert from 'node:assert/strict'
import { test } from 'node:test'
import { serveApp } from './app'

const app = serveApp()

test('the app opens without a connection once it has been visited', async () => {
  const page = await app.open({ storageState: undefined })
  await page.getByText('Welcome to Quorvo!').waitFor()
  await page.evaluate(async () => {
    await document.fonts.ready
    const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
    const needed = loaded.filter((address) => /\/(_expo\/static|fonts)\//.test(address))
    const { serviceWorker } = navigator
    while (
      !serviceWorker.controller ||
      (await Promise.all(['/', ...needed].map((address) => caches.match(address)))).includes(undefined)
    )
      await new Promise((resolve) => setTimeout(resolve, 50))
  })
  await page.context().setOffline(true)
  await page.goto('/')
  await page.waitForFunction(() => [...document.fonts].some(({ status }) => status === 'loaded'))
  assert.ok(await page.evaluate(() => [...document.fonts].every(({ status }) => status !== 'error')))
})
