import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { GameConstants } from '../src/core/GameConstants'
import { loadTable, type TextKey, t } from '../src/texts/texts'
import { serveApp } from './app'
import { test } from './browserTest'
import { until } from './steps'

const app = serveApp()
const [anna, ben, , david] = sampleAccounts()

async function press(page: Page, key: TextKey, locale = 'en') {
  await loadTable(locale)
  await page
    .getByRole('button', { name: t(key, {}, locale), exact: true })
    .last()
    .click()
}
/** Ben's language is German, whatever his browser's. */
const pressGerman = (page: Page, key: TextKey) => press(page, key, 'de')

const friendsOf = ({ uid }: { uid: string }) => Object.keys((app.database().read(`friends/${uid}`) ?? {}) as object)
const openProfile = (page: Page) => page.getByRole('tab').last().click()
/** Friends who play every day have their streak behind the name. */
const person = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) }).first()

test('a shared link makes two users friends at once, and opening it again changes nothing', async () => {
  const before = friendsOf(anna)
  const page = await app.openAs(anna)
  await openProfile(page)
  await press(page, 'BUTTON__SHOW_FRIENDS')
  await press(page, 'BUTTON_BADGES__CLOSE')
  await press(page, 'BUTTON__ADD_FRIEND')
  await page.getByRole('dialog', { name: 'Link copied' }).waitFor()
  await page.context().grantPermissions(['clipboard-read'])
  const shared = await page.evaluate(() => navigator.clipboard.readText())
  const link = new URL(shared.match(/https?:\S+/)?.[0] ?? '')
  await press(page, 'GLOBAL__OK')

  const other = await app.openAs(david)
  await other.goto(`/${link.search}`)
  await other.getByText(/Anna is now your .* friend\./).waitFor()
  await page.getByText('New friend!').waitFor()
  await press(page, 'BUTTON__NOT_NOW')
  await person(page, 'David').waitFor()

  await press(other, 'BUTTON__DO_NOT_INVITE')
  await other.reload()
  await openProfile(other)
  await person(other, 'Anna').waitFor()
  // Another tap shows the same.
  await other.goto(`/${link.search}`)
  await other.getByText(/Anna is now your .* friend\./).waitFor()
  assert.deepEqual([friendsOf(anna).sort(), friendsOf(david)], [[...before, david.uid].sort(), [anna.uid]])
})

test('a friend request is shown when the other user opens the app, and the new friends can play a match', async () => {
  const asking = await app.openAs(ben)
  await openProfile(asking)
  await person(asking, 'Anna').click()
  await pressGerman(asking, 'POPUP_TITLE_REMOVE_FRIEND')
  await asking.getByRole('dialog').waitFor()
  await pressGerman(asking, 'POPUP_TITLE_REMOVE_FRIEND')
  await pressGerman(asking, 'POPUP_BUTTON_REMOVE_FRIEND_CONFIRM')
  await pressGerman(asking, 'BUTTON__ACCEPT_FRIEND_REQUEST')
  await pressGerman(asking, 'GLOBAL__YES')
  await pressGerman(asking, 'ALERT__OK')
  await asking.getByText(t('TEXT__USER_ALREADY_INVITED', { friendName: 'Anna' }, 'de')).waitFor()
  assert.ok(!friendsOf(ben).includes(anna.uid))

  const asked = await app.openAs(anna)
  await asked.getByText('Ben wants to add you as a friend.').waitFor()
  await press(asked, 'BUTTON__YES_ACCEPT')
  await asking.getByText(t('ALERT_TICKER__ADDED_NEW_FRIEND_MESSAGE', { name: 'Anna' }, 'de')).waitFor()
  assert.ok(friendsOf(ben).includes(anna.uid) && friendsOf(anna).includes(ben.uid))

  await pressGerman(asking, 'ALERT_BUTTON__YES_INVITE_NOW')
  await pressGerman(asking, 'ALERT__OK')
  await press(asked, 'BUTTON__ACCEPT')
  await pressGerman(asking, 'BUTTON__LETS_GO')
  await press(asked, 'BUTTON__READY')
  await pressGerman(asking, 'BUTTON__READY')
  // Neither player answers.
  for (const page of [asked, asking]) await page.getByRole('timer').waitFor()
  await app.passTime(GameConstants.MS_TIME_TO_END_MATCH)
  await asked.getByText(t('MATCH_SUCCESS_TITLE_DRAW')).waitFor()
  // Her friends have brought Anna a set of stickers, which lies over the result.
  await asked
    .getByRole('dialog', { name: 'Sticker unlocked' })
    .getByLabel('Close')
    .click({ position: { x: 20, y: 20 } })
  await press(asked, 'BUTTON__CLOSE_MATCH')
  await pressGerman(asking, 'BUTTON__CLOSE_MATCH')
  for (const [page, friend] of [
    [asked, 'Ben'],
    [asking, 'Anna'],
  ] as const) {
    await openProfile(page)
    // Ben still has Anna's profile open there; a second tap leads back to his own.
    if (page === asking) await openProfile(page)
    await page.getByRole('button', { name: '...', exact: true }).waitFor({ state: 'hidden' })
    await person(page, friend).click()
    await page.getByRole('button', { name: 'Ben 0:0 Anna', exact: true }).waitFor()
  }
})

/** Sends Anna a friend request of a new user. */
function ask(name: string) {
  const timestamp = app.now()
  const friendData = { name, character: '114-m-1', score: 0, timePlayed: 0 }
  const event = {
    ...{ EventId: 13, Timestamp: timestamp, PairKey: name, EventValues: [name, name, '114-m-1'] },
    ...{ EventOptions: [{ mode: '1' }], OutsideTriggerValues: [{ id: 15, value: { friendId: name, friendData } }] },
  }
  app.database().write(`foreignEvents/${anna.uid}/-Qv${timestamp}`, { timestamp, event })
}

/** Whether a press would reach this button at the first moment in which it is in sight. */
const takesFirstPress = (page: Page, label: string) =>
  page.evaluate(async (label) => {
    for (;;) {
      await new Promise(requestAnimationFrame)
      const button = [...document.querySelectorAll('[role=button]')].find(({ textContent }) => textContent === label)
      const { x, y, bottom } = button?.getBoundingClientRect() ?? { x: 0, y: 0, bottom: Number.POSITIVE_INFINITY }
      if (bottom <= innerHeight) return button?.contains(document.elementFromPoint(x + 20, y + 20))
    }
  }, label)

test('a friend request during a training waits for its end, and ignores a press meant for the home', async () => {
  const page = await app.openAs(anna)
  const question = page.getByText('Finn wants to add you as a friend.')
  await press(page, 'BUTTON__REPEAT_WORDS')
  await press(page, 'BUTTON__LETS_GO_WITHOUT_EXCLAMATION_MARK')
  await page.getByText(t('BUTTON__LETS_GO_WITHOUT_EXCLAMATION_MARK'), { exact: true }).waitFor({ state: 'hidden' })
  ask('Finn')
  await page.waitForTimeout(1000)
  assert.equal(await question.count(), 0)
  await page.goBack()
  const isTaken = takesFirstPress(page, t('BUTTON__YES_ACCEPT'))
  await press(page, 'QUESTIONING_EASY')
  await question.waitFor()
  assert.equal(await isTaken, false)
  // Until she has seen it, it is there for the next start.
  assert.ok(app.database().read(`foreignEvents/${anna.uid}`))
  await press(page, 'BUTTON__NOT_NOW')
  await until(() => !app.database().read(`foreignEvents/${anna.uid}`))
})

test('a friend request that was missed offline shows later, on each device until one has answered it', async () => {
  const page = await app.openAs(anna)
  const question = page.getByText('Gina wants to add you as a friend.')
  await page.context().setOffline(true)
  await page.waitForTimeout(1000)
  ask('Gina')
  await page.waitForTimeout(1000)
  assert.equal(await question.count(), 0)
  await page.context().setOffline(false)
  await question.waitFor()

  const other = await app.openAs(anna)
  const sameQuestion = other.getByText('Gina wants to add you as a friend.')
  await sameQuestion.waitFor()
  await press(page, 'BUTTON__NOT_NOW')
  await sameQuestion.waitFor({ state: 'hidden' })
})
