import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { signIn } from './steps'

const app = serveApp()
const [anna] = sampleAccounts()

/** What the sponsor writes to somebody, with the rights of the cloud's owner. */
function write(text: string) {
  const timestamp = Date.now()
  const event = { EventId: 19, Timestamp: timestamp, EventValues: [text], PairKey: '' }
  app.database().write(`foreignEvents/${anna.uid}/-Qv${timestamp}`, { timestamp, event })
}

const openFeed = (page: Page) => page.getByLabel(/^Timeline/).click()

test('a sponsor’s message comes into the open feed, counts until it is seen, and stands there once', async () => {
  const page = await app.open()
  const sponsorsNews = (count = '') => page.getByRole('tab', { name: `FC Squirrels${count}`, exact: true })
  const message = (text: string) => page.getByText(text, { exact: true })
  await signIn(page, anna)
  await openFeed(page)
  await page.getByText(/^Welcome to your notifications/).waitFor()

  const badge = page.getByLabel(/^Timeline/).getByText('1', { exact: true })
  write('Kick-off at three!')
  await badge.waitFor()
  await sponsorsNews(' (1)').click()
  await message('Kick-off at three!').waitFor()
  await sponsorsNews().waitFor()
  await badge.waitFor({ state: 'detached' })

  await page.goto('about:blank')
  write('Sent while the app was closed.')
  await page.goto('/')
  await page.getByRole('tablist').waitFor()
  await openFeed(page)
  await sponsorsNews(' (1)').click()
  await message('Sent while the app was closed.').waitFor()
  assert.equal(await message('Kick-off at three!').count(), 1)
  assert.equal(app.database().read(`foreignEvents/${anna.uid}`), null)
})
