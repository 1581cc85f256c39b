import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { signIn, until } from './steps'

const app = serveApp()
const [anna, ben] = sampleAccounts()
const finn = sampleAccounts().find(({ email }) => email.startsWith('finn@'))

/** Sends Anna a message of the sponsor, with the rights of the cloud's owner. */
function write(text: string) {
  const timestamp = Date.now()
  const event = { EventId: 19, Timestamp: timestamp, EventValues: [text], PairKey: '' }
  app.database().write(`foreignEvents/${anna.uid}/-Qv${timestamp}`, { timestamp, event })
}

const feedTab = (page: Page) => page.getByRole('tab', { name: /^Notifications/ })
const openFeed = (page: Page) => feedTab(page).click()

test('a sponsor’s message comes into the open feed, counts until it is seen, and stands there once', async () => {
  const page = await app.openAs(anna)
  const sponsorsNews = (count = '') => page.getByRole('tab', { name: `FC Squirrels${count}`, exact: true })
  const message = (text: string) => page.getByText(text, { exact: true })
  await openFeed(page)
  await page.getByText(/^Welcome to your notifications/).waitFor()

  const badge = feedTab(page).getByText('1', { exact: true })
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

test('waiting popups can all be answered, and a friend is notified in their own language', async () => {
  assert.ok(finn)
  app.database().write(`users/${ben.uid}/notificationTokens`, ['Ben’s phone'])
  const page = await app.open()
  const answer = async (text: string, name: string) => {
    await page.getByText(text).waitFor()
    await page.getByRole('button', { name, exact: true }).last().click()
  }
  await signIn(page, finn)
  // On a busy machine, they may arrive in any order.
  await Promise.all([
    answer('Ben challenged you to a DuzuDuver.', 'No, not now'),
    answer('Ben wants to add you as a friend.', 'Yes, accept'),
    answer('Today we train with words for the weather.', 'OK'),
  ])

  const mailbox = await page.context().newPage()
  await mailbox.goto(`${app.url()}/outbox`)
  const push = mailbox.getByText('Finn hat deine Freundschaftsanfrage')
  await until(async () => {
    await mailbox.reload()
    return push.count()
  })
})
