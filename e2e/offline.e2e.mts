import { test } from 'node:test'
import { serveApp } from './app'

const app = serveApp()

test('the app opens without a connection once it has been visited', async () => {
  const page = await app.open()
  await page.evaluate(async () => {
    const scripts = [...document.scripts].map(({ src }) => src).filter((src) => src.includes('/_expo/static/'))
    const { serviceWorker } = navigator
    while (
      !serviceWorker.controller ||
      (await Promise.all(['/', ...scripts].map((address) => caches.match(address)))).includes(undefined)
    )
      await new Promise((resolve) => setTimeout(resolve, 50))
  })
  await page.context().setOffline(true)
  await page.goto('/')
  await page.locator('#root > *').first().waitFor()
})
