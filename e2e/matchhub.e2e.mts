import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { serveTestPage } from './serveTestPage'
import { signIn } from './steps'

const app = serveApp()
const developed = serveTestPage('app')
const [anna, , , david] = sampleAccounts()

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
const lobby = (page: Page) => page.getByRole('button', { name: 'Ready', exact: true })

test('who is alone gets a bot, also after a search that was cancelled', async () => {
  const page = await app.open()
  await signIn(page, anna)
  await page.getByRole('tab').nth(2).click()
  await press(page, 'Find DuzuDuver')
  await page.waitForTimeout(1000)
  await press(page, 'Cancel')
  await page.getByText('Searching for an opponent...').waitFor({ state: 'detached' })

  /** Until the learner stands in the queue, or has left it. */
  const waitForQueue = async (isThere: boolean) => {
    while (Boolean(app.database().read(`matchMakingV2/${anna.uid}`)) !== isThere) await page.waitForTimeout(50)
  }
  await waitForQueue(false)
  await Promise.all([press(page, 'Find DuzuDuver'), waitForQueue(true)])
  const begin = Date.now()
  await waitForQueue(false)
  const seconds = (Date.now() - begin) / 1000
  // Seven at the latest, on a machine with nothing else to do. Whoever was let down by a player waits for 15 or more.
  assert.ok(seconds > 4 && seconds < 14, `${seconds} s`)
  await lobby(page).waitFor()
})

declare const goTo: (route: string) => void
declare const coursesOfMatch: () => Promise<string[]>

test('the match centre finds a person or a bot for a course that is not the active one', async () => {
  const [one, other] = [await developed.open(), await developed.openElsewhere()]
  await Promise.all([signIn(one, anna), signIn(other, david)])
  for (const page of [one, other]) await page.evaluate(() => goTo('MatchCenter'))
  await press(one, 'English in pictures')
  // Nobody waits for longer than seven seconds.
  await other.getByText('Find DuzuDuver').last().waitFor()
  await Promise.all([one, other].map((page) => press(page, 'Find DuzuDuver')))
  for (const page of [one, other]) await lobby(page).waitFor()
  assert.deepEqual((await one.evaluate(() => coursesOfMatch())).sort(), ['DeutschBeginner', 'EnglishPictures'])

  await one.reload()
  await one.getByRole('tablist').waitFor()
  await one.evaluate(() => goTo('MatchCenter'))
  await press(one, 'English in pictures')
  await press(one, 'Find DuzuDuver')
  await one.waitForTimeout(1000)
  await press(one, 'Cancel')
  await one.getByText('Cancelling...').waitFor({ state: 'detached' })
  await press(one, 'Find DuzuDuver')
  await lobby(one).waitFor()
  assert.equal((await one.evaluate(() => coursesOfMatch()))[0], 'EnglishPictures')

  await one.reload()
  await one.getByRole('tablist').waitFor()
  await one.evaluate(() => goTo('MatchCenter'))
  await one.getByText('Choose course:').waitFor()
  await one.context().setOffline(true)
  await press(one, 'Find DuzuDuver')
  await one.getByText('You need a stable internet connection to play a DuzuDuver.').waitFor()
  await press(one, 'OK')
  await one.getByText('Choose course:').waitFor({ state: 'detached' })
})
