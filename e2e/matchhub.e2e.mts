import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { serveTestPage } from './serveTestPage'
import { setSearchSecond, signIn, until } from './steps'

const app = serveApp()
const developed = serveTestPage('app')
const [anna, , , david] = sampleAccounts()

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
const lobby = (page: Page) => page.getByRole('button', { name: 'Ready', exact: true })

async function leaveLobby(page: Page) {
  await press(page, 'Close')
  await press(page, 'Leave')
  await page.getByRole('tablist').waitFor()
}

/** Until the learner stands in the queue, or has left it. */
const waitForQueue = ({ uid }: { uid: string }, isThere: boolean) =>
  until(() => Boolean(app.database().read(`matchMakingV2/${uid}`)) === isThere)

test('a user who finds no opponent gets a bot, even after a cancelled search', async () => {
  const page = await app.openAs(anna)
  await page.getByRole('tab').nth(2).click()
  await setSearchSecond(page, 10_000)
  await press(page, 'Find DuzuDuver')
  await waitForQueue(anna, true)
  await press(page, 'Cancel')
  await page.getByText('Searching for an opponent...').waitFor({ state: 'detached' })
  await waitForQueue(anna, false)

  await setSearchSecond(page, 1000)
  const begin = Date.now()
  await Promise.all([press(page, 'Find DuzuDuver'), waitForQueue(anna, true)])
  await waitForQueue(anna, false)
  assert.ok(Date.now() - begin > 4900, 'A person has five seconds to come')
  await lobby(page).waitFor()
})

declare const goTo: (route: string) => void
declare const coursesOfMatch: () => Promise<string[]>

test('the match centre finds a person or a bot for a course that is not the active one', async () => {
  const [one, other] = [await developed.open(), await developed.openElsewhere()]
  await Promise.all([signIn(one, anna), signIn(other, david)])
  for (const page of [one, other]) {
    await page.evaluate(() => goTo('MatchCenter'))
    await setSearchSecond(page, 10_000)
  }
  await press(one, 'English in pictures')
  for (const page of [one, other]) await press(page, 'Find DuzuDuver')
  for (const page of [one, other]) await lobby(page).waitFor()
  assert.deepEqual((await one.evaluate(() => coursesOfMatch())).sort(), ['DeutschBeginner', 'EnglishPictures'])

  await leaveLobby(one)
  await one.evaluate(() => goTo('MatchCenter'))
  await press(one, 'English in pictures')
  await setSearchSecond(one, 10_000)
  await press(one, 'Find DuzuDuver')
  await one.waitForTimeout(1000)
  await press(one, 'Cancel')
  await one.getByText('Estimated waiting time').waitFor({ state: 'detached' })
  await setSearchSecond(one, 1000)
  await press(one, 'Find DuzuDuver')
  await lobby(one).waitFor()
  assert.equal((await one.evaluate(() => coursesOfMatch()))[0], 'EnglishPictures')

  await leaveLobby(one)
  await one.evaluate(() => goTo('MatchCenter'))
  await one.getByText('Choose course:').waitFor()
  await one.context().setOffline(true)
  await one.waitForFunction(() => !navigator.onLine)
  await press(one, 'Find DuzuDuver')
  await one.getByText('You need a stable internet connection to play a DuzuDuver.').waitFor()
  await press(one, 'OK')
  await one.getByText('Choose course:').waitFor({ state: 'detached' })
})
