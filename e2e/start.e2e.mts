import assert from 'node:assert/strict'
import { test } from 'node:test'
import { serveApp } from './app'

const app = serveApp()

test('a wide window shows the app in a phone-sized frame, and only there', async () => {
  const page = await app.open({ viewport: { width: 1280, height: 900 } })
  const frame = page.frameLocator('iframe.phone')
  await frame.locator('#root > *').first().waitFor()
  assert.equal(await page.locator('#root').count(), 0)
  assert.equal(await frame.locator('html').evaluate(() => window.innerWidth), 390)
})
